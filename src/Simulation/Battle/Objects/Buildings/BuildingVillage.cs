using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Keeps a number of free soldiers around it that anybody may take.</summary>
public class BuildingVillage : BuildingBase
{
    private readonly List<RoleData> _soldierList = [];
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;
    private fix _batchElapse;

    public override int ParamCount => 3;

    private fix Interval => Data.Params[0];

    private int CountPerInterval => fix.FloorToInt(Data.Params[1]);

    /// <summary>With so many soldiers it makes no more.</summary>
    private int MaxCount => fix.FloorToInt(Data.Params[2]);

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _soldierSpawnerProxy = proxy.RetrieveProxy<SoldierSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _soldierList.Clear();
        _batchElapse = fix.Zero;
    }

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        if (_soldierList.Count >= MaxCount || !IsDue(ref _batchElapse, deltaTime, Interval))
            return false;
        for (int i = 0; i < CountPerInterval; i++)
        {
            if (SpawnSoldier() is { } soldier)
                _soldierList.Add(soldier);
        }
        return false;
    }

    private RoleData? SpawnSoldier() => Data.Shape switch
    {
        BuildingData.ShapeEnum.Circle => _soldierSpawnerProxy.SpawnSoldier(Position, Data.InnerRadius),
        BuildingData.ShapeEnum.Annulus => _soldierSpawnerProxy.SpawnSoldier(Position, Data.InnerRadius, Data.OuterRadius),
        BuildingData.ShapeEnum.DoubleRectangle => _soldierSpawnerProxy.SpawnSoldier(Position, Data.InnerSize, Data.OuterSize),
        _ => null,
    };

    /// <summary>Forgets a soldier that was taken; false when it came from elsewhere.</summary>
    public bool RemoveSoldier(RoleData soldier) => _soldierList.Remove(soldier);
}
