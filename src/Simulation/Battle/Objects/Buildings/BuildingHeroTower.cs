using CSCommon.Building.Data;

namespace CSCommon.Building.Category;

/// <summary>Makes copies of a hero's soldier for the troop that owns the tower.</summary>
public class BuildingHeroTower : BuildingBase
{
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;
    private fix _batchElapse;
    private GroupData? _owner;
    private HeroData? _heroData;

    public override int ParamCount => 4;

    private fix Interval => Data.Params[0];

    private int CountPerInterval => fix.FloorToInt(Data.Params[1]);

    public GroupData? Owner => _owner;

    /// <summary>The build slot that the tower belongs to; 0 for none.</summary>
    public int BelongSlotId { get; set; }

    public override void Init(BuildingProxy proxy, BuildingGroupData groupData, BuildingData data)
    {
        base.Init(proxy, groupData, data);
        _soldierSpawnerProxy = proxy.RetrieveProxy<SoldierSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _owner = null;
        _heroData = null;
        _batchElapse = fix.Zero;
        BelongSlotId = 0;
    }

    /// <summary>Without a hero the tower stands idle.</summary>
    public void SetSpawnSoldierEnable(HeroData hero) => _heroData = hero;

    public override bool EnterFrame(fix deltaTime)
    {
        if (base.EnterFrame(deltaTime))
            return true;
        if (_heroData == null)
            return false;
        _owner ??= GroupAdapter.GetGroup(OwnerId);
        if (IsDue(ref _batchElapse, deltaTime, Interval) && _owner is TroopData troop)
            SpawnSoldiers(troop, _heroData);
        return false;
    }

    private void SpawnSoldiers(TroopData troop, HeroData hero)
    {
        fix rotation = troop.Rotation;
        var offset = new fix3(fixMath.cos(rotation) * Data.Params[2], fix.Zero, fixMath.sin(rotation) * Data.Params[3]);
        fix3 point = Position + offset;
        int batch = CountPerInterval * int.Max(1, troop.BarracksTimes);
        for (int i = 0; i < batch; i++)
        {
            SoldierData? soldier = _soldierSpawnerProxy.HeroTowerSpawnSoldier(troop, hero, point);
            if (soldier == null)
                return;
            _soldierSpawnerProxy.DispatchEvent(MEventType.RoleFlash, soldier);
        }
    }
}
