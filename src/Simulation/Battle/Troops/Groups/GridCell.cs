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

    /// <summary>None when no unit of the group was ever here.</summary>
    public List<RoleData>? Of(GroupData group)
    {
        foreach ((GroupData other, List<RoleData> units) in _groups)
        {
            if (other == group)
                return units;
        }
        return null;
    }

    private List<RoleData> ListFor(GroupData group)
    {
        if (Of(group) is { } units)
            return units;
        _groups.Add((group, units = []));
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
