using Protocol;

namespace CSCommon.SafeArea;

/// <summary>
/// The part of the battlefield that shrinks while the battle goes on. A battle without one answers every question by
/// the whole map.
/// </summary>
public class SafeAreaProxy(GameFacade facade) : Proxy(facade)
{
    /// <summary>How far from a rectangle's border the band begins that became poison last.</summary>
    private static readonly fix2 BorderGap = new(4);

    private readonly SafeAreaFactory _factory = new();
    private List<SafeAreaData>? _timeline;

    /// <summary>The phase to enter next.</summary>
    private int _timelineIndex;

    private SafeAreaData? _current;
    private PoisonHandler _poisonHandler = null!;
    private ISafeAreaShape? _safeAreaShape;
    private MapProxy _mapProxy = null!;
    private StageProxy _stageProxy = null!;

    /// <summary>The phase entered last.</summary>
    public SafeAreaData? Current => _current;

    public ISafeAreaShape? SafeAreaShape => _safeAreaShape;

    public bool IsSafeAreaDisabled => _timeline == null;

    /// <summary>Whether the last phase has begun.</summary>
    public bool IsFinals => _timeline != null && _timelineIndex >= _timeline.Count;

    public override void Start()
    {
        _mapProxy = RetrieveProxy<MapProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _poisonHandler = new PoisonHandler(this);
    }

    public override void Clear()
    {
        _timelineIndex = 0;
        _timeline = null;
        _current = null;
        _poisonHandler.Clear();
        _safeAreaShape = null;
    }

    /// <summary>Modes call this before they create troops: the poison watches only those that come after it.</summary>
    public void SetPoisonInfo(StageStyleData.PoisonInfo info)
    {
        if (info.Id == 0)
            return;
        _timeline = _factory.GetSafeAreaConfig(info.Id);
        if (_timeline == null)
            return;
        _poisonHandler.SetPoisonInfo(info);
        _current = _timeline[_timelineIndex++];
        _safeAreaShape = info.IsCircular
            ? new SafeAreaCircle(this, ReachedNextSafeArea)
            : new SafeAreaRectangle(this, ReachedNextSafeArea);
        _safeAreaShape.InitSafeArea(_current);
        DispatchEvent(MEventType.SetSafeArea, _current);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (_timeline == null || GameState.IsFinished)
            return;
        if (_timelineIndex < _timeline.Count && GetPassTime() >= _timeline[_timelineIndex].Time)
            SetCurrentSafeArea(_timeline[_timelineIndex++]);
        _safeAreaShape!.Update(deltaTime);
        _poisonHandler.Update(deltaTime);
    }

    /// <summary>The zone's clock.</summary>
    public fix GetPassTime() => fixMath.max(_stageProxy.Time, _stageProxy.Mode.SafeAreaProgress * _stageProxy.TotalTime);

    public void SetCurrentSafeArea(SafeAreaData data)
    {
        _current = data;
        _safeAreaShape?.EnterNextSafeArea(data);
    }

    /// <summary>Begins the next phase now; it begins once more when its time has come.</summary>
    public void ForceNextSafeArea()
    {
        if (_timeline == null)
            return;
        if (_timelineIndex < _timeline.Count)
            SetCurrentSafeArea(_timeline[_timelineIndex]);
        else
            Log.Error($"强制进入下个毒圈错误，毒圈配置长度：{_timeline.Count} 请求进入索引：{_timelineIndex}");
    }

    /// <summary>Called when an area has reached its size. Nothing depends on it.</summary>
    private static void ReachedNextSafeArea()
    {
    }

    public void AddGroup(GroupData group) => _poisonHandler.AddTroop(group);

    public void RemoveGroup(GroupData group) => _poisonHandler.RemoveTroop(group);

    public bool IsInSafeArea(fix3 point, fix radius, bool ignoreMapSize) =>
        _safeAreaShape?.IsInSafeArea(point, radius, ignoreMapSize) ?? _mapProxy.Manager.Current.IsInMap(point, radius);

    /// <summary>The share of a disc that sticks out, from 0 to 1.</summary>
    public fix Intersect(fix3 point, fix radius) => _safeAreaShape?.Intersect(point, radius) ?? fix.Zero;

    public bool IsIntersect(RectFix area) => _safeAreaShape?.IsIntersect(area) ?? false;

    public bool OutOfSafeArea(fix3 point, fix radius, out fix3 direction)
    {
        direction = default;
        return _safeAreaShape != null && _safeAreaShape.OutOfSafeArea(point, radius, out direction);
    }

    public fix GetMinDistance(fix3 point) => _safeAreaShape?.GetMinDistance(point) ?? fix.Zero;

    public fix3 GetDirectionToSafeArea(fix3 point) => _safeAreaShape?.GetDirectionToSafeArea(point) ?? fix3.zero;

    public fix3 GetPointInSafeArea(fix edge) => _safeAreaShape?.GetPointInSafeArea(edge) ?? _mapProxy.GetPointInMap(edge);

    public bool GetPointInSafeArea(fix edge, fix minRange, out fix3 result) =>
        _safeAreaShape?.GetPointInSafeArea(edge, minRange, out result) ?? _mapProxy.GetPointInMap(edge, minRange, out result);

    /// <summary>A random point in one of the given ninths of the area: 0 to 8 from the smallest x and z, row by row.</summary>
    public fix3 GetPointInSafeArea9Slice(fix edge, List<int> slices) =>
        _safeAreaShape == null
            ? _mapProxy.GetPointInMap(edge)
            : GetPointInSafeArea9Slice(_safeAreaShape.Center, _safeAreaShape.Size, edge, slices);

    public fix3 GetPointInSafeArea9Slice(fix3 center, fix2 size, fix edge, List<int> slices)
    {
        fix width = size.x / fix.Three;
        fix depth = size.y / fix.Three;
        int slice = slices[Random.NextInt(0, slices.Count)];
        fix left = slice % 3 * width;
        fix near = slice / 3 * depth;
        fix x = Random.NextFix(left, left + width);
        fix z = Random.NextFix(near, near + depth);
        var point = new fix3(
            center.x - width - width * fix.Half + x,
            fix.Zero,
            center.z - depth - depth * fix.Half + z);
        return _mapProxy.Manager.Current.Clamp(point, edge);
    }

    /// <summary>A random point in the band that became poison in the current phase.</summary>
    public fix3 GetPointInPoison(fix edge) => _safeAreaShape switch
    {
        SafeAreaCircle circle => _mapProxy.GetRandomPoint(circle.Center, circle.Radius, circle.LastRadius, edge),
        SafeAreaRectangle area => _mapProxy.GetRandomPoint(area.Center, area.Size + BorderGap, area.LastSize, edge),
        _ => fix3.zero,
    };

    /// <summary>A random point just outside the area.</summary>
    public fix3 GetPointInPoison(fix distanceToSafeArea, fix edge) => _safeAreaShape switch
    {
        SafeAreaCircle circle =>
            _mapProxy.GetRandomPoint(circle.Center, circle.Radius, circle.Radius + distanceToSafeArea, edge),
        SafeAreaRectangle area =>
            _mapProxy.GetRandomPoint(area.Center, area.Size, area.Size + new fix2(distanceToSafeArea), edge),
        _ => fix3.zero,
    };
}
