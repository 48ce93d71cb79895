using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Puts a buff on who stands in it, once a second.</summary>
public class BuildingMagma : HazardBuilding
{
    private BuffProxy _buffProxy = null!;
    private fix _interval;

    public override int ParamCount => 5;

    protected override int DropPlace => 2;

    private int BuffId => fix.FloorToInt(Data.Params[0]);

    private int Level => fix.FloorToInt(Data.Params[1]);

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _buffProxy = proxy.RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _interval = fix.Zero;
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        _interval -= deltaTime;
        if (_interval > fix.Zero)
            return false;
        _interval = fix.One;
        for (int i = NearbyGroup.Count - 1; i >= 0; i--)
        {
            RoleData? leader = NearbyGroup[i].MainLeader;
            _buffProxy.AddBuff(leader, leader, BuffData.TargetEnum.Troop, BuffId, Level, 0);
        }
        return false;
    }

    protected override bool PrepareGroupEnter(GroupData group) => group is not MonsterGroupData;

    protected override void GroupEnter(GroupData group)
    {
        base.GroupEnter(group);
        group.IsStayMagma = true;
    }

    protected override void GroupExit(GroupData group)
    {
        base.GroupExit(group);
        group.IsStayMagma = false;
    }
}
