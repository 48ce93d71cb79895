/*
 * Keeps free soldiers on the field and hands them to troops. EnterFrame drives it: a timeline
 * spawns free soldiers, a test at intervals lets each living troop recruit those in its reach,
 * arrivals count down their wait, and the magnet pulls soldiers in. Both the test and the magnet
 * end in RecruitSoldiers, which removes the free soldier and gives the troop converted ones while
 * it has room. Free soldiers stay in Manager until RemoveFarmer takes them out. Start has to run
 * first; after a Clear, UpdateMapSize and SetSpawner have to prepare the next battle.
 */
using CSCommon.SoldierSpawner.Data;
using Protocol;

namespace CSCommon.SoldierSpawner;

/// <summary>
/// Soldiers without a troop stand on the field and join whoever comes near: they go, and the troop gets one of its own
/// kind. Others come to a troop from buildings, props and defeated enemies.
/// </summary>
public partial class SoldierSpawnerProxy(GameFacade facade) : Proxy(facade)
{
    private const int FarmerConfig = 1;
    private const int SpawnRadiusConfig = 2;
    private const int ArrivalSpeedConfig = 12;
    private const int VibrationConfig = 39;
    private const int LostPowerConfig = 208;
    /// <summary>
    /// Each search for a free point gives up after this many collisions, so fewer soldiers than
    /// planned may appear.
    /// </summary>
    private const int SearchTimes = 4;

    /// <summary>Room around a new soldier, to obstacles and to the border of the map.</summary>
    private static readonly fix Edge = 4;

    // Single precision converted, so that two frames make exactly one test.
    private static readonly fix CollisionTestInterval = 0.2f;

    /// <summary>
    /// SetSpawner fills it with 0 to 8, and shuffling only reorders them. Clear zeroes it, so the
    /// slices differ only after SetSpawner has run again.
    /// </summary>
    private readonly int[] _nineSlice = new int[9];
    private readonly List<int> _sliceIndex = [];
    /// <summary>
    /// A pool rather than one list, because RecruitSoldiers can be entered again while it still
    /// walks its copy.
    /// </summary>
    private readonly ListPool<SoldierData> _recruitLists = new();
    private SoldierSpawnerManager? _manager;
    private SoldierConverter _soldierConverter = null!;
    private SuckSoldierHandler? _suckSoldierHandler;
    private List<SoldierSpawnerData>? _timeline;
    /// <summary>
    /// The next step to run. It only moves forward until Clear, so a step holds back those listed
    /// after it until its own time has come.
    /// </summary>
    private int _timelineIndex;
    private fix _collisionCheckElapse;
    private int _pickupSoldiers;
    private int _farmer;
    private int[] _vibrate = [0, 0];
    private fix2 _spawnRadiusFactor;

    private EffectProxy _effectProxy = null!;
    private RoleProxy _roleProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private PassiveImpactProxy _passiveImpactProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private MapProxy _mapProxy = null!;
    private GuideProxy _guideProxy = null!;
    private StageProxy _stageProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private UnitsAIProxy _unitsAIProxy = null!;
    private PropProxy _propProxy = null!;
    private MotionProxy _motionProxy = null!;

    public SoldierSpawnerManager Manager => _manager ??= new SoldierSpawnerManager();

    /// <summary>Whether soldiers appear by a timeline.</summary>
    public bool IsEnabled => _timeline != null;

    /// <summary>Free soldiers that the player's troops have picked up in this battle.</summary>
    public int PickupSoldiers => _pickupSoldiers;

    public override void Start()
    {
        _effectProxy = RetrieveProxy<EffectProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        _guideProxy = RetrieveProxy<GuideProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _unitsAIProxy = RetrieveProxy<UnitsAIProxy>();
        _propProxy = RetrieveProxy<PropProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
        MiscConfig.Get(FarmerConfig, 0, out _farmer);
        MiscConfig.Get(ArrivalSpeedConfig, 0, out _returnSpeedFactor);
        MiscConfig.Get(SpawnRadiusConfig, out _spawnRadiusFactor);
        if (MiscConfig.Get(VibrationConfig, out int[]? vibrate) && vibrate!.Length >= 2)
            _vibrate = vibrate;
        MiscConfig.Get(LostPowerConfig, 0, out _convertSoldierFactor);
        _soldierConverter = new SoldierConverter(this);
    }

    /// <summary>
    /// Keeps the manager object but empties it and drops its map, so UpdateMapSize has to run again
    /// before free soldiers can be found. The magnet is made anew when next used.
    /// </summary>
    public override void Clear()
    {
        _manager?.Clear();
        _collisionCheckElapse = fix.Zero;
        _defeatedSoldierList.Clear();
        _timeline = null;
        _timelineIndex = 0;
        Array.Clear(_nineSlice);
        _sliceIndex.Clear();
        _shareWeight.Clear();
        _suckSoldierHandler = null;
        _pickupSoldiers = 0;
    }

    /// <summary>The timeline by which soldiers appear; 0 for none.</summary>
    public void SetSpawner(int id)
    {
        for (int i = 0; i < _nineSlice.Length; i++)
            _nineSlice[i] = i;
        _timeline = Manager.GetSpawnerConfig(id);
    }

    /// <summary>Comes before the first free soldier of a battle.</summary>
    public void UpdateMapSize(fix2 mapSize) => Manager.UpdateContainer(mapSize);

    /// <summary>Soldiers that a troop may have where that depends on the number of troops.</summary>
    public int MaxSoldiersByTroops => _soldierConverter.MaxByTroops;

    /// <summary>
    /// The order counts: soldiers from the timeline can be picked up in the same frame, and
    /// arrivals from that pickup lose their first deltaTime at once. Arrivals that the magnet's
    /// update causes start their countdown in the next frame.
    /// </summary>
    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        SpawnSoldierByTimeline();
        CollisionTest(deltaTime);
        WaitDefeatedSoldierBorn(deltaTime);
        _suckSoldierHandler?.Update();
    }

    // One step a frame, also when several are due.
    private void SpawnSoldierByTimeline()
    {
        if (GameState.IsFinished || _timeline == null || _timelineIndex >= _timeline.Count)
            return;
        SoldierSpawnerData step = _timeline[_timelineIndex];
        if (_stageProxy.Time < step.Time)
            return;
        _timelineIndex++;
        int count = Random.NextInt(step.Count.Min, step.Count.Max);
        // Rounds up: 3 soldiers at 0.5 times become 2. A factor of 0 leaves the count as drawn.
        if (_stageProxy.Mode.StageFeature is { } feature && feature.SpawnSoldierTimes != fix.Zero)
            count = fixMath.ceilToInt(count * feature.SpawnSoldierTimes);
        if (step.DistanceToSafeArea <= fix.Zero)
        {
            SpawnSoldierAtNineSlice(step.SliceCount, count);
            return;
        }
        for (int i = 0; i < count; i++)
        {
            if (GetSpawnPoint(step.DistanceToSafeArea, out fix3 point))
                SpawnSoldier(point);
        }
    }

    private void SpawnSoldierAtNineSlice(int sliceCount, int count)
    {
        // Taking the first entries after a shuffle gives different slices: from 7, 2, 5, 0 and so
        // on, a sliceCount of 3 takes 7, 2 and 5. It mustn't exceed the nine entries.
        Random.Shuffle(_nineSlice);
        _sliceIndex.Clear();
        for (int i = 0; i < sliceCount; i++)
            _sliceIndex.Add(_nineSlice[i]);
        for (int i = 0; i < count; i++)
        {
            if (GetSpawnPoint(_sliceIndex, out fix3 point))
                SpawnSoldier(point);
        }
    }

    /// <summary>A free point in one of the given ninths of the safe area; false when none was found.</summary>
    public bool GetSpawnPoint(List<int> nineSliceArray, out fix3 position)
    {
        position = default;
        for (int i = 0; i < SearchTimes; i++)
        {
            position = _safeAreaProxy.GetPointInSafeArea9Slice(Edge, nineSliceArray);
            if (!_motionProxy.CollisionHandler.IsCollision(position, Edge))
                return true;
        }
        // The position still holds the last point that collided, so callers have to check the
        // result.
        return false;
    }

    /// <summary>A free point in the poison around the safe area.</summary>
    public bool GetSpawnPoint(fix distanceToSafeArea, out fix3 position)
    {
        position = default;
        for (int i = 0; i < SearchTimes; i++)
        {
            position = _safeAreaProxy.GetPointInPoison(distanceToSafeArea, Edge);
            if (!_motionProxy.CollisionHandler.IsCollision(position, Edge))
                return true;
        }
        return false;
    }

    /// <summary>
    /// The two factors turn one radius into an inner and an outer one: with 0.5 and 1, a radius of
    /// 6 gives a ring from 3 to 6.
    /// </summary>
    public fix3 GetRandomSpawnPoint(fix3 center, fix radius) =>
        _mapProxy.GetRandomPoint(center, radius * _spawnRadiusFactor.x, radius * _spawnRadiusFactor.y, Edge);

    public RoleData? SpawnSoldier(fix3 position)
    {
        SoldierData? soldier = AddFarmer(position, Random.NextFix(fix.Zero, fix.PiTimes2));
        if (soldier != null)
            _effectProxy.AddEffect(soldier, Config.EffectSpawnSoldier);
        return soldier;
    }

    public RoleData? SpawnSoldier(fix3 center, fix radius) => SpawnSoldier(GetRandomSpawnPoint(center, radius));

    /// <summary>
    /// Takes the radii as they are, without _spawnRadiusFactor.
    /// </summary>
    public RoleData? SpawnSoldier(fix3 center, fix innerRadius, fix outerRadius) =>
        SpawnSoldier(_mapProxy.GetRandomPoint(center, innerRadius, outerRadius, Edge));

    /// <summary>Between two rectangles.</summary>
    public RoleData? SpawnSoldier(fix3 center, fix2 innerSize, fix2 outerSize) =>
        SpawnSoldier(_mapProxy.GetRandomPoint(center, innerSize, outerSize, Edge));

    /// <summary>Draws nothing and shows no effect.</summary>
    public void SpawnSoldier(fix x, fix z, fix rotation) => AddFarmer(new fix3(x, fix.Zero, z), rotation);

    /// <summary>
    /// Free soldiers are made here, so that they are registered with Manager as well as with
    /// RoleProxy; otherwise CollisionTest and the magnet couldn't find them.
    /// </summary>
    private SoldierData? AddFarmer(fix3 position, fix rotation)
    {
        SoldierData? soldier = _roleProxy.AddSoldier(_farmer, false, 0, position, rotation, 1);
        if (soldier != null)
            Manager.AddSoldier(soldier);
        return soldier;
    }

    // The last troop of the list gets what several touch.
    private void CollisionTest(fix deltaTime)
    {
        if (GameState.IsFinished || _manager is not { Soldiers.Count: > 0 })
            return;
        _collisionCheckElapse += deltaTime;
        if (_collisionCheckElapse < CollisionTestInterval)
            return;
        // Carries the rest over instead of starting from zero: 0.25 elapsed leaves 0.05. A long
        // frame still gets a single test.
        _collisionCheckElapse -= CollisionTestInterval;
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        // RecruitSoldiers removes what it takes at once, so the troops visited later don't find
        // it.
        for (int i = troops.Count - 1; i >= 0; i--)
        {
            TroopData troop = troops[i];
            if (troop.IsDead)
                continue;
            fix radius = troop.PickUpRadius;
            fix3 position = troop.Position;
            // QuerySoldiers measures the reach from the center of this square, so PickUpWidth has
            // to be twice PickUpRadius to put the troop there.
            var area = new RectFix(position.x - radius, position.z - radius, troop.PickUpWidth, troop.PickUpWidth);
            if (_manager.QuerySoldiers(area, troop) is { } soldiers)
                RecruitSoldiers(troop, soldiers);
        }
    }

    /// <summary>
    /// Serves both free soldiers, whose Group is null, and drawn ones, whose Group is the troop.
    /// </summary>
    internal void RecruitSoldiers(TroopData troop, List<SoldierData> soldiers)
    {
        if (soldiers.Count == 0)
            return;
        if (troop.IsMine)
            _pickupSoldiers += soldiers.Count;
        if (troop.IsObserved)
            _effectProxy.Vibrate(_vibrate[0], _vibrate[1]);
        // What the first one triggers may ask for soldiers too, or draw the others to a troop: those join when they arrive.
        List<SoldierData> recruits = _recruitLists.Create();
        // A copy, because the query's list is refilled by the next query, which may come from
        // inside the loop.
        recruits.AddRange(soldiers);
        GroupData? owner = soldiers[0].Group;
        foreach (SoldierData soldier in recruits)
        {
            if (soldier.Group == owner)
                RecruitSoldier(troop, soldier);
        }
        _recruitLists.Release(recruits);
    }

    private void RecruitSoldier(TroopData troop, SoldierData soldier)
    {
        RemoveFarmer(soldier);
        SoldierData? converted = null;
        // Where the poison multiplies, Launch has already supplied the soldiers and converted
        // stays null, so nothing is added twice and no join effect plays.
        if (!PickupSoldierTimes(troop, soldier.Position))
        {
            converted = _soldierConverter.Convert(troop, soldier.Position, soldier.Rotation);
            if (converted != null)
                _troopsProxy.RecruitSoldier(troop, converted);
        }
        // Fires for each soldier picked up, even if the troop was full and gained nobody.
        _passiveImpactProxy.TestTrigger(troop, null, null, PassiveImpactData.TriggerEnum.RecruitSoldier);
        if (!troop.IsObserved)
            return;
        _guideProxy.RecruitSoldiers(troop);
        MEventType.SoundParam.Owner = troop;
        MEventType.SoundParam.SoundId = Config.PickupSound;
        DispatchEvent(MEventType.PlaySound, MEventType.SoundParam);
        if (converted != null)
            _effectProxy.AddEffect(converted, Config.EffectSoldierJoinToGroup);
    }

    /// <summary>
    /// Also removes soldiers that are being drawn, since they stay in Manager until they are
    /// recruited.
    /// </summary>
    internal void RemoveFarmer(SoldierData soldier)
    {
        Manager.RemoveSoldier(soldier);
        _roleProxy.RemoveRole(soldier);
        _buildingProxy.RemoveSoldier(soldier);
    }

    /// <summary>Twice as many soldiers for everybody.</summary>
    public void DoubleSoldier()
    {
        // The count is read once, before the first new soldier, so the loop doesn't chase its own
        // growth. With 7 free soldiers, up to 7 more appear.
        SpawnSoldierAtNineSlice(_nineSlice.Length, Manager.Soldiers.Count);
        foreach (TroopData troop in _troopsProxy.Manager.Troops)
        {
            if (troop.IsDead)
                continue;
            SpawnSoldier(troop, troop.Soldiers.Count, 0);
            if (!troop.IsObserved)
                continue;
            _effectProxy.AddEffect(troop, Config.EffectBless);
            HostLuaBridge.Bless();
        }
    }

    /// <summary>
    /// Made on first use. EnterFrame and TroopDie ask the field instead, so a battle without
    /// drawing has no handler.
    /// </summary>
    private SuckSoldierHandler Magnet => _suckSoldierHandler ??= new SuckSoldierHandler(this);

    public void SuckSoldier(TroopData troop, fix radius, int maxCount) => Magnet.Suck(troop, radius, maxCount);

    /// <summary>Draws free soldiers in the troop's view. Returns for how many they count.</summary>
    public int SuckSoldier(TroopData troop, int maxCount) => Magnet.Suck(troop, maxCount);
}
