namespace CSCommon.GroupAdapter.Data;

/// <summary>The units in one cell of the grid in the order they came: all of them, and those of each group by themselves.</summary>
public sealed class GridCell
{
    private readonly List<(GroupData Group, List<RoleData> Units)> _groups = [];

    public List<RoleData> Units { get; } = [];

    public void Add(RoleData role)
    {
        Units.Add(role);
        if (role.Group is { } group)
            ListFor(group).Add(role);
    }

    public void Remove(RoleData role)
    {
        if (Units.Remove(role) && role.Group is { } group)
            Of(group)?.Remove(role);
    }

    /// <summary>None, or empty, when no unit of the group is here.</summary>
    public List<RoleData>? Of(GroupData group)
    {
        foreach ((GroupData other, List<RoleData> units) in _groups)
        {
            if (other == group)
                return units;
        }
        return null;
    }

    // A list that a group has left serves the next one: in a long battle many pass through a cell.
    private List<RoleData> ListFor(GroupData group)
    {
        if (Of(group) is { } units)
            return units;
        int left = _groups.FindIndex(static entry => entry.Units.Count == 0);
        if (left < 0)
            _groups.Add((group, units = []));
        else
            _groups[left] = (group, units = _groups[left].Units);
        return units;
    }

    /// <summary>A unit here has passed from one group to another.</summary>
    public void Regroup(RoleData role, GroupData? before)
    {
        if (!Units.Contains(role))
            return;
        if (before != null)
            Of(before)?.Remove(role);
        if (role.Group is not { } group)
            return;
        List<RoleData> units = ListFor(group);
        units.Clear();
        units.AddRange(Units.Where(unit => unit.Group == group));
    }
}
