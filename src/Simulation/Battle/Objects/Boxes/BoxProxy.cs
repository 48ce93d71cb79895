using System.Numerics;
using Protocol;
using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.Box;

/// <summary>Treasure boxes appear by a timeline, and in storms. Whoever touches one gets what is inside.</summary>
public partial class BoxProxy(GameFacade facade) : Proxy(facade)
{
    private const int EffectConfig = 38;

    /// <summary>Room to the border of the map.</summary>
    private static readonly fix Edge = 4;

    // Single precision converted, so that two frames make exactly one test.
    private static readonly fix CollisionTestInterval = 0.2f;

    private readonly int[] _nineSlice = new int[9];
    private readonly List<int> _sliceIndex = [];
    private readonly List<BoxData> _boxWithLifeTime = [];
    private readonly MotionProxy.MotionParams _motionParams = new();
    private PropFlight _flight = new(null);
    private BoxManager? _manager;
    private List<BoxSpawnerData>? _timeline;
    private int _timelineIndex;
    private fix _collisionCheckElapse;

    private StageProxy _stageProxy = null!;
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private TroopsProxy _troopsProxy = null!;
    private PropProxy _propProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private BuildingProxy _buildingProxy = null!;
    private MotionProxy _motionProxy = null!;

    public BoxManager Manager => _manager ??= new BoxManager();

    public override void Start()
    {
        MiscConfig.Get(EffectConfig, out fix[]? flight);
        _flight = new PropFlight(flight);
        _stageProxy = RetrieveProxy<StageProxy>();
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _propProxy = RetrieveProxy<PropProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
    }

    public override void Clear()
    {
        if (_manager == null)
            return;
        _manager.Clear();
        _timeline = null;
        _timelineIndex = 0;
        _pickupTimes.Clear();
        Array.Clear(_nineSlice);
        _sliceIndex.Clear();
        _weight.Clear();
        _boxWithLifeTime.Clear();
        _collisionCheckElapse = fix.Zero;
        _motionParams.Clear();
    }

    /// <summary>The timeline by which boxes appear; 0 for none.</summary>
    public void SetSpawner(int id)
    {
        if (id == 0)
            return;
        for (int i = 0; i < _nineSlice.Length; i++)
            _nineSlice[i] = i;
        _timeline = Manager.GetSpawnerConfig(id);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        SpawnBox();
        CollisionTest(deltaTime);
        LifeTimeHandler(deltaTime);
    }

    // One step a frame, also when several are due.
    private void SpawnBox()
    {
        if (_timeline == null || _timelineIndex >= _timeline.Count || _stageProxy.Time < _timeline[_timelineIndex].Time)
            return;
        BoxSpawnerData step = _timeline[_timelineIndex++];
        if (step.SpawnPoint != null)
            SpawnAtSpecificPoint(step, step.SpawnPoint);
        else
            SpawnAtRandomPoint(step);
    }

    /// <summary>At all places, unless the row says how many of them.</summary>
    private void SpawnAtSpecificPoint(BoxSpawnerData step, fix3[] points)
    {
        if (step.Count is not [not 0 and var min, not 0 and var max] || (min == points.Length && max == points.Length))
        {
            foreach (fix3 point in points)
                SpawnBox(step, point);
            return;
        }
        if (max >= points.Length)
            return;
        _sliceIndex.Clear();
        for (int i = 0; i < points.Length; i++)
            _sliceIndex.Add(i);
        Random.Shuffle(_sliceIndex);
        int count = Random.NextInt(min, max);
        for (int i = 0; i < count; i++)
            SpawnBox(step, points[_sliceIndex[i]]);
    }

    private void SpawnAtRandomPoint(BoxSpawnerData step)
    {
        if (step.Count is not { Length: >= 2 } range)
            return;
        Random.Shuffle(_nineSlice);
        _sliceIndex.Clear();
        for (int i = 0; i < step.SliceCount; i++)
            _sliceIndex.Add(_nineSlice[i]);
        int count = AdjustByStageFeature(Random.NextInt(range[0], range[1]));
        for (int i = 0; i < count; i++)
        {
            fix3 point;
            if (step.IsBornInPoison)
                point = _safeAreaProxy.GetPointInPoison(Edge);
            else if (!_soldierSpawner.GetSpawnPoint(_sliceIndex, out point))
                continue;
            SpawnBox(step, point);
        }
    }

    private int AdjustByStageFeature(int count) =>
        _stageProxy.Mode.StageFeature is { } feature && feature.SpawnBoxTimes != fix.Zero
            ? fixMath.ceilToInt(count * feature.SpawnBoxTimes)
            : count;

    private BoxData? SpawnBox(BoxSpawnerData step, fix3 position)
    {
        if (Manager.AddBox(step.GetBox(Random.NextInt(0, 100))) is not { } box)
            return null;
        box.Position = position;
        if (step.LifeTime > fix.Zero)
        {
            box.LifeTime = step.LifeTime;
            _boxWithLifeTime.Add(box);
        }
        box.TipsId = step.TipsId;
        DispatchEvent(MEventType.AddBox, box);
        if (box.TipsId != 0)
            HostLuaBridge.AddTreasureBox(box.Id, box.TipsId, (Vector3)position);
        return box;
    }

    /// <summary>A single box, by the first row of a timeline.</summary>
    public BoxData? AddBox(int spawnerId, fix3 position, bool useBornAnimation)
    {
        if (Manager.GetSpawnerConfig(spawnerId) is not { Count: > 0 } timeline)
            return null;
        BoxData? box = SpawnBox(timeline[0], position);
        if (box != null && useBornAnimation)
            PopupBox(box);
        return box;
    }

    private void PopupBox(BoxData box)
    {
        _flight.Popup(this, _motionParams, box);
        _motionProxy.Move(_motionParams);
        DispatchEvent(MEventType.MoveBox, _motionParams);
    }

    private void CollisionTest(fix deltaTime)
    {
        if (_manager is not { Boxes.Count: > 0 })
            return;
        _collisionCheckElapse += deltaTime;
        if (_collisionCheckElapse < CollisionTestInterval)
            return;
        _collisionCheckElapse -= CollisionTestInterval;
        if (_stageProxy.Mode.Holes is { } holes)
            CollisionTestForBlackHole(holes);
        else
            CollisionTestForTroop();
    }

    // The last troop of the list gets what several touch.
    private void CollisionTestForTroop()
    {
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        for (int i = troops.Count - 1; i >= 0; i--)
        {
            TroopData troop = troops[i];
            if (troop.IsDead)
                continue;
            for (int k = Manager.Boxes.Count - 1; k >= 0; k--)
            {
                fix3 way = Manager.Boxes[k].Position - troop.Position;
                if (way.x * way.x / troop.A2 + way.z * way.z / troop.B2 <= fix.One)
                    TakeBox(troop, Manager.Boxes[k]);
            }
        }
    }

    private void CollisionTestForBlackHole(IReadOnlyList<GroupData> holes)
    {
        for (int i = holes.Count - 1; i >= 0; i--)
        {
            GroupData hole = holes[i];
            if (hole.IsDead)
                continue;
            for (int k = Manager.Boxes.Count - 1; k >= 0; k--)
            {
                if (hole.PickUpRadiusSq >= (Manager.Boxes[k].Position - hole.Position).lengthSquared)
                    TakeBox(hole, Manager.Boxes[k]);
            }
        }
    }

    private void TakeBox(GroupData group, BoxData box)
    {
        OpenBox(group, box);
        RemoveBox(box);
    }

    private void LifeTimeHandler(fix deltaTime)
    {
        for (int i = _boxWithLifeTime.Count - 1; i >= 0; i--)
        {
            BoxData box = _boxWithLifeTime[i];
            box.LifeTime -= deltaTime;
            if (box.LifeTime <= fix.Zero)
                RemoveBox(box);
        }
    }

    public void RemoveBox(BoxData? box)
    {
        if (box == null)
            return;
        DispatchEvent(MEventType.RemoveBox, box);
        if (box.TipsId != 0)
            HostLuaBridge.RemoveTreasureBox(box.Id);
        _motionProxy.Stop(box);
        _buildingProxy.RemoveBox(box);
        Manager.RemoveBox(box);
        _boxWithLifeTime.Remove(box);
    }

    /// <summary>The boxes in an area; the next query refills the list. None in battles without boxes.</summary>
    public List<BoxData>? QueryBoxes(RectFix area) => _manager?.QueryBoxes(area);
}
