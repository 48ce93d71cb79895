namespace CSCommon.GroupAdapter.Data;

/// <summary>Where a unit stands in the role grid. The unit reports its moves, its groups and its death here.</summary>
public class GridData
{
    /// <summary>The cell the unit was last filed under; (0, 0) for one that is in no cell.</summary>
    public Vector2Int Position;

    public GridCell? Parent;
    public GridManager? Manager;

    public void UpdatePosition(RoleData role) => Manager?.UpdateInfoInGrid(role);

    public void UpdateGroup(RoleData role, GroupData? before) => Parent?.Regroup(role, before);

    /// <summary>Keeps the grid: a unit that revives is filed again with its next move.</summary>
    public void Dead(RoleData role)
    {
        Position = default;
        Parent?.Remove(role);
    }

    public void Clear(RoleData role)
    {
        Dead(role);
        Manager = null;
    }
}
