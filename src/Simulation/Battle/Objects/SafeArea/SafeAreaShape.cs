namespace CSCommon.SafeArea;

/// <summary>What circle and rectangle share: the way from one area to the next, and the border of the map.</summary>
public abstract class SafeAreaShape(SafeAreaProxy safeAreaProxy, Action reachedNextSafeArea)
{
    private readonly SafeAreaProxy _safeAreaProxy = safeAreaProxy;
    private readonly MapProxy _mapProxy = safeAreaProxy.RetrieveProxy<MapProxy>();
    private bool _isReached = true;
    private fix _scaleTime;
    protected fix3 _center;

    public fix3 Center => _center;

    /// <summary>Battles count how often they ask for it: ask once a draw.</summary>
    protected FixRandom Random => _safeAreaProxy.Random;

    protected MapData Map => _mapProxy.Manager.Current;

    protected fix3 MapCenter => new(Map.Size.x * fix.Half, fix.Zero, Map.Size.y * fix.Half);

    protected void BeginTransition()
    {
        _isReached = false;
        _scaleTime = fix.Zero;
    }

    public void Update(fix deltaTime)
    {
        if (_isReached)
            return;
        _scaleTime += deltaTime;
        fix share = _scaleTime / _safeAreaProxy.Current!.ScaleTime;
        if (share >= fix.One)
        {
            _isReached = true;
            share = fix.One;
        }
        Change(share);
        if (_isReached)
            reachedNextSafeArea();
    }

    /// <summary>Sets the area to a share of the way to the next one.</summary>
    protected abstract void Change(fix share);

    protected bool IsInMap(fix3 point, fix radius, bool ignoreMapSize) => ignoreMapSize || Map.IsInMap(point, radius);

    protected static fix Share(fix outside, fix radius) => fixMath.min(outside / (radius * fix.Two), fix.One);
}
