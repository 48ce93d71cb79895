using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Heals who stands in it.</summary>
public class BuildingSpringWater : BuildingBase
{
    private readonly GroupClocks _groups = new();
    private FightProxy _fightProxy = null!;

    public override int ParamCount => 2;

    private fix HealInterval => Data.Params[0];

    /// <summary>A share of the hit points.</summary>
    private fix HealHp => Data.Params[1];

    /// <summary>The camp that is healed; 0 for everybody.</summary>
    private int OnlyCamp => Data.Params.Length > 2 ? fix.FloorToInt(Data.Params[2]) : 0;

    private bool Heals(GroupData group) => OnlyCamp == 0 || OnlyCamp == group.Camp;

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _fightProxy = proxy.RetrieveProxy<FightProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _groups.Clear();
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        foreach (GroupData group in NearbyGroup)
        {
            if (Heals(group) && _groups.IsDue(group, deltaTime, HealInterval))
                TakeHeal(group);
        }
        return false;
    }

    private void TakeHeal(GroupData group)
    {
        TakeHeal(group.Leaders);
        TakeHeal(group.Followers);
        GroupAdapter.UpdateGroupPower(group, false);
    }

    private void TakeHeal(List<RoleData> roles)
    {
        foreach (RoleData role in roles)
        {
            if (!role.IsDead)
                _fightProxy.Calculator.TakeHeal(role, role.MaxHp * HealHp, null, false);
        }
    }

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        _groups.Start(group);
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        _groups.Stop(group);
    }
}
