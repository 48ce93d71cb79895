namespace CSCommon.GroupAdapter.Data;

/// <summary>
/// The units of all groups by cell. Searches walk square rings of cells outwards from the centre, each ring row by
/// row and each cell in the order its units came: that order decides who is found first.
/// </summary>
public class GridManager
{
    public const int GridSize = 4;

    // Rows by z, cells of a row by x.
    private Dictionary<int, Dictionary<int, GridCell>>? _grid;
    private Vector2Int _mapSizeInGrid;
    private readonly ObjectPool<FightCalculator.NearestRole> _tempQueryList = new();

    public void Init(fix2 mapSize)
    {
        _mapSizeInGrid = new Vector2Int(fix.FloorToInt(mapSize.x) / GridSize, fix.FloorToInt(mapSize.y) / GridSize);
        _grid = [];
    }

    public void Clear()
    {
        _grid = null;
        _tempQueryList.Clear();
    }

    /// <summary>
    /// A unit that has never been filed counts as filed in cell (0, 0): one that joins there stays unseen until it
    /// enters another cell.
    /// </summary>
    public void UpdateInfoInGrid(RoleData role)
    {
        GridData data = role.Grid!;
        Vector2Int cell = CellOf(role.Position);
        if (cell == data.Position || _grid == null)
            return;

        data.Parent?.Remove(role);
        data.Position = cell;
        if (!_grid.TryGetValue(cell.y, out Dictionary<int, GridCell>? row))
            _grid.Add(cell.y, row = []);
        if (!row.TryGetValue(cell.x, out GridCell? units))
            row.Add(cell.x, units = new());
        units.Add(role);
        data.Parent = units;
    }

    /// <summary>
    /// The nearest unit of the first ring that has one; the centre cell and the ring around it count as one.
    /// The distance only bounds the number of rings.
    /// </summary>
    public RoleData? FindNearestTarget(bool isFindAlly, GroupData attacker, bool onlyFollower, fix3 center, fix distance)
    {
        GroupData? target = isFindAlly ? null : attacker.Target;
        RoleData? best = null;
        fix bestDistance = fix.MaxValue;
        var ring = new RingWalk(this, center, distance);
        while (ring.NextRing())
        {
            while (ring.NextCell() is { } cell)
            {
                // In a melee most units of a cell may be the attacker's own.
                if ((target == null ? cell.Units : cell.Of(target)) is not { } roles)
                    continue;
                foreach (RoleData role in roles)
                {
                    if ((onlyFollower && role.IsLeader) || role.IsDead || role.IsWaitingBorn || role.Group is not { } group)
                        continue;
                    if (target == null && !IsWanted(isFindAlly, attacker, group, false))
                        continue;
                    fix sqrDistance = SquaredDistance(center, role);
                    if (sqrDistance < bestDistance)
                    {
                        best = role;
                        bestDistance = sqrDistance;
                    }
                }
            }
            if (ring.Index >= 1 && best != null)
                return best;
        }
        return best;
    }

    /// <summary>
    /// Fills the lists of followers and leaders in range, until a whole ring has been walked and there are as many
    /// followers as asked for: there may be more.
    /// </summary>
    public void FindTargetsInRange(
        bool isFindAlly, GroupData attacker, int count, fix3 center, fix distance,
        ObjectPool<FightCalculator.NearestRole> queryList, ObjectPool<FightCalculator.NearestRole> queryResultLeader,
        List<RoleData>? ignoreList, SkillData? skill, Func<SkillData, fix3, RoleData, bool>? filter,
        bool ignoreStealth, FindAllType findAllType)
    {
        GroupData? target = attacker.Target;
        bool onlyTargetGroup = target is { IsDead: false } && !isFindAlly
            && skill is { TargetType: SkillData.TargetEnum.TargetGroup };
        bool targetGroupFirst = skill is { TargetType: SkillData.TargetEnum.PriorityTargetTroop };
        bool hasFilter = filter != null && skill != null && skill.RangeType != SkillData.AttackRangeEnum.None;

        queryList.Clear();
        queryResultLeader.Clear();
        var ring = new RingWalk(this, center, distance);
        while (ring.NextRing())
        {
            while (ring.NextCell() is { } cell)
            {
                foreach (RoleData role in cell.Units)
                {
                    if (role.IsDead || role.IsWaitingBorn || role.Group is not { } group)
                        continue;
                    if (onlyTargetGroup ? group != target : !IsWanted(isFindAlly, attacker, group, ignoreStealth))
                        continue;
                    if (ignoreList != null && ignoreList.Contains(role))
                        continue;
                    if (findAllType == FindAllType.Solider ? role is not SoldierData
                        : findAllType == FindAllType.Hero && role is not HeroData)
                    {
                        continue;
                    }
                    if (hasFilter && !filter!(skill!, center, role))
                        continue;
                    fix sqrDistance = SquaredDistance(center, role);
                    fix reach = fix.FastAdd(role.Radius, distance);
                    if (sqrDistance > fix.FastMul(reach, reach))
                        continue;

                    bool isLater = targetGroupFirst && group != target;
                    File(isLater ? _tempQueryList : role.IsLeader ? queryResultLeader : queryList, role, sqrDistance);
                }
            }
            if (queryList.Count >= count)
                break;
        }

        if (!targetGroupFirst)
            return;
        for (int i = 0; i < _tempQueryList.Count && queryList.Count < count; i++)
        {
            FightCalculator.NearestRole other = _tempQueryList[i];
            File(other.Role!.IsLeader ? queryResultLeader : queryList, other.Role, other.Distance);
        }
        _tempQueryList.Clear();
    }

    private static void File(ObjectPool<FightCalculator.NearestRole> list, RoleData role, fix sqrDistance)
    {
        FightCalculator.NearestRole entry = list.Add();
        entry.Role = role;
        entry.Distance = sqrDistance;
    }

    /// <summary>An enemy search passes by groups that hide.</summary>
    internal static bool IsWanted(bool isFindAlly, GroupData attacker, GroupData group, bool ignoreStealth) =>
        isFindAlly
            ? group.Camp == attacker.Camp
            : group.Camp != attacker.Camp && (ignoreStealth || !group.IsStealth);

    private static fix SquaredDistance(fix3 center, RoleData role) =>
        fix3.FastSub(center, role.Position).fastLengthSquared;

    // Cuts towards zero: -0.5 lies in cell 0 too.
    private static Vector2Int CellOf(fix3 position) =>
        new(fix.FloorToInt(position.x) / GridSize, fix.FloorToInt(position.z) / GridSize);

    private struct RingWalk
    {
        private readonly Dictionary<int, Dictionary<int, GridCell>>? _grid;
        private readonly Vector2Int _center;
        private readonly int _lastRing;
        private Dictionary<int, GridCell>? _row;
        private int _z;
        private int _x;

        public RingWalk(GridManager manager, fix3 center, fix distance)
        {
            _grid = manager._grid;
            _center = CellOf(center);
            _lastRing = int.Min(manager._mapSizeInGrid.y, fix.FloorToInt(distance) / GridSize + 2);
            Index = -1;
        }

        public int Index { get; private set; }

        public bool NextRing()
        {
            if (_grid == null || Index >= _lastRing)
                return false;
            Index++;
            _z = _center.y - Index - 1;
            _x = _center.x + Index;
            return true;
        }

        /// <summary>The next cell of the ring that ever held a unit.</summary>
        public GridCell? NextCell()
        {
            while (true)
            {
                if (_x >= _center.x + Index)
                {
                    do
                    {
                        if (++_z > _center.y + Index)
                            return null;
                    }
                    while (!_grid!.TryGetValue(_z, out _row));
                    _x = _center.x - Index;
                }
                else
                {
                    // Between the top and bottom rows a ring has but its two ends.
                    _x = _z == _center.y - Index || _z == _center.y + Index ? _x + 1 : _center.x + Index;
                }
                if (_row!.TryGetValue(_x, out GridCell? cell))
                    return cell;
            }
        }
    }
}
