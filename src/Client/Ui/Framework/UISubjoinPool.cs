namespace ClientOnly.UI;

/// <summary>Keeps the pieces of interface that nobody uses for a while.</summary>
public sealed class UISubjoinPool
{
    private readonly List<UISubjoin> _idle = [];
    private float _lastRelease;

    /// <summary>Seconds between two looks for pieces that lie here too long.</summary>
    public float AutoReleaseInterval { get; set; }

    /// <summary>Seconds that a piece may lie here.</summary>
    public float ExpireTime { get; set; }

    /// <summary>With more pieces than these, used ones too, the oldest idle ones go early.</summary>
    public int Capacity { get; set; }

    public int IdleCount => _idle.Count;

    public int UsedCount { get; private set; }

    /// <summary>An idle piece of that asset, in use from now on.</summary>
    public UISubjoin? Spawn(string assetName)
    {
        for (int i = _idle.Count - 1; i >= 0; i--)
        {
            UISubjoin piece = _idle[i];
            if (piece.AssetName != assetName)
                continue;
            _idle.RemoveAt(i);
            if (piece.Instance.Alive())
            {
                UsedCount++;
                piece.OnSpawn();
                return piece;
            }
            // It went with the panel on which it hung.
            piece.Release(isShutdown: false);
        }
        return null;
    }

    /// <summary>A new piece, in use.</summary>
    public void Register(UISubjoin piece)
    {
        UsedCount++;
        piece.OnSpawn();
        ReleaseSurplus();
    }

    public void Unspawn(UISubjoin piece)
    {
        UsedCount--;
        piece.OnUnspawn();
        _idle.Add(piece);
        ReleaseSurplus();
    }

    public void ReleaseAllUnused()
    {
        while (_idle.Count > 0)
            ReleaseOldest();
    }

    public void Update()
    {
        if (Clock.Time - _lastRelease < AutoReleaseInterval)
            return;
        _lastRelease = Clock.Time;
        while (_idle.Count > 0 && Clock.Time - _idle[0].IdleSince >= ExpireTime)
            ReleaseOldest();
    }

    private void ReleaseSurplus()
    {
        while (_idle.Count > 0 && _idle.Count + UsedCount > Capacity)
            ReleaseOldest();
    }

    private void ReleaseOldest()
    {
        UISubjoin piece = _idle[0];
        _idle.RemoveAt(0);
        piece.Release(isShutdown: false);
    }
}
