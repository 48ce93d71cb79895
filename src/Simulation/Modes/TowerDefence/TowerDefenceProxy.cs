using CSCommon.GroupAdapter.Data;
using CSCommon.TowerDefence.Data;
using CSCommon.WildMonster.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefence;

public class TowerDefenceProxy(GameFacade facade, string name = nameof(TowerDefenceProxy)) : Proxy(facade, name)
{
    /// <summary>The stage is entered: the battle starts as soon as it stands.</summary>
    public bool NeedStartBattle { get; set; }

    /// <summary>Leaves the map of the day.</summary>
    public void DayToNight()
    {
    }

    public void UpdateAutoSkill()
    {
    }

    /// <summary>The way points of a monster group; false when it has none.</summary>
    public bool GetMoveInfo(MonsterGroupData group, out MoveByWayPoints.MovementInfo? info)
    {
        info = null;
        return false;
    }

    /// <summary>Sends the group along its way from the start.</summary>
    public void ResetWaypointIndex(MonsterGroupData group)
    {
    }

    /// <summary>What the waves attack.</summary>
    public GroupData? MainCity => null;

    public void RemoveRole(RoleData role)
    {
    }

    /// <summary>Hero skills are cast without the player.</summary>
    public bool IsAutoSkill { get; set; }

    /// <summary>The heroes that may be hired for the current stage; none outside it.</summary>
    public int[]? TempHeroIds => null;

    public bool IsEnabled => false;

    /// <summary>The attack that a hero of the day's design uses; 0 for its own.</summary>
    public int GetAttackId(int heroSerialNumber) => 0;

    public void AddTDFlair(Protocol.CsPworldPlayerExtendInfo info, int heroSerialNumber, CSCommon.Troops.Data.TroopData troop, RoleData hero, bool isCreate)
    {
    }

    /// <summary>Where a hero has to stand; false for anywhere.</summary>
    public bool GetForceSpawnPointPos(int heroSerialNumber, out int index, out fix3 point)
    {
        index = 0;
        point = default;
        return false;
    }

    public bool WayHaveMonster(int index) => false;

    /// <summary>Nobody moves, for instance while a stage is shown.</summary>
    public bool DisableMove => false;

    public void RoleHurt(RoleData role)
    {
    }

    /// <summary>The wave of the current round.</summary>
    public TowerDefenceMonsterGroupDef? GetCurTowerDefenceMonsterGroupDef() => null;

    public TowerDefenceManager Manager { get; } = new();

    /// <summary>What the units of each slot have dealt, by slot id.</summary>
    public Dictionary<int, long> Statistics { get; } = [];

    /// <summary>Ends the round as won.</summary>
    public void TestPassWin()
    {
    }

    /// <summary>Back to the day, and the round from its start.</summary>
    public void ReviveResetRound()
    {
    }

    /// <summary>Makes the day's battle from what is known of the room.</summary>
    public void PrepareGameData(uint uid, int defId)
    {
    }

    /// <summary>Heroes with their ways, as x and y.</summary>
    public void SetEmBattleHeroPointData(List<fix2> points)
    {
    }

    public void PickUpProp(int itemId, int count)
    {
    }

    public override void Clear()
    {
    }
}
