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

    public void RemoveRole(RoleData role)
    {
    }

    /// <summary>Hero skills are cast without the player.</summary>
    public bool IsAutoSkill { get; set; }

    /// <summary>The heroes that may be hired for the current stage; none outside it.</summary>
    public int[]? TempHeroIds => null;

    public override void Clear()
    {
    }
}
