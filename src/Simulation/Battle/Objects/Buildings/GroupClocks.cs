namespace CSCommon.Building.Category;

/// <summary>A clock for each group in a building.</summary>
internal sealed class GroupClocks
{
    private readonly Dictionary<GroupData, fix> _elapsed = [];

    public void Start(GroupData group) => _elapsed[group] = fix.Zero;

    public void Stop(GroupData group) => _elapsed.Remove(group);

    public void Clear() => _elapsed.Clear();

    /// <summary>True each time an interval is over.</summary>
    public bool IsDue(GroupData group, fix deltaTime, fix interval)
    {
        fix elapsed = _elapsed.GetValueOrDefault(group) + deltaTime;
        bool isDue = elapsed >= interval;
        _elapsed[group] = isDue ? elapsed - interval : elapsed;
        return isDue;
    }
}
