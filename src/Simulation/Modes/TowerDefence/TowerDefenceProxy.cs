using CSCommon.GroupAdapter.Data;
using CSCommon.TowerDefence.Data;
using CSCommon.WildMonster.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.TowerDefence;

public class TowerDefenceProxy(GameFacade facade) : Proxy(facade, nameof(TowerDefenceProxy))
{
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
    public bool IsAutoSkill => false;

    /// <summary>The heroes that may be hired for the current stage; none outside it.</summary>
    public int[]? TempHeroIds => null;

    public void RoleHurt(RoleData role)
    {
    }

    /// <summary>The wave of the current round.</summary>
    public TowerDefenceMonsterGroupDef? GetCurTowerDefenceMonsterGroupDef() => null;

    public override void Clear()
    {
    }
}
