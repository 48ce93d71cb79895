namespace CSCommon.GroupAdapter.Data;

/// <summary>All groups of the battle: by place, by id and in the order they came. The unit grid stands beside them.</summary>
public class GroupAdapterManager
{
    private QuadTree<GroupData>? _groupTree;
    private readonly Dictionary<uint, GroupData> _groupDic = [];
    private readonly List<GroupData> _groupList = [];
    private RectFix _queryRect;
    private readonly GridManager _gridManager = new();

    public List<GroupData> GroupList => _groupList;

    public void UpdateMapSize(fix2 mapSize)
    {
        _groupTree = CreateTree(mapSize);
        _gridManager.Init(mapSize);
    }

    private QuadTree<GroupData> CreateTree(fix2 mapSize) =>
        _groupTree != null && _groupTree.Bounds.size == mapSize
            ? _groupTree
            : new QuadTree<GroupData>(new RectFix(fix2.zero, mapSize));

    public void Clear()
    {
        _groupTree = null;
        _groupDic.Clear();
        _groupList.Clear();
        _gridManager.Clear();
    }

    /// <returns>False for an id that another group has.</returns>
    public bool AddGroup(GroupData group)
    {
        if (!_groupDic.TryAdd(group.Id, group))
            return false;
        _groupList.Add(group);
        if (_groupTree == null)
            Log.Error($"The group {group.Id} stands on no map: nobody can find it");
        _groupTree?.Insert(group);
        return true;
    }

    /// <returns>False for a group that is not registered; another one may have its id.</returns>
    public bool RemoveGroup(GroupData? group)
    {
        if (group == null)
            return false;
        bool isRegistered = _groupList.Remove(group);
        if (isRegistered)
            _groupDic.Remove(group.Id);
        if (group.Parent is QuadTreeNode<GroupData> node)
            node.RemoveChild(group);
        else
            Log.Warning($"RemoveGroup: group.Parent为null, groupId: {group.Id}, bounds: {group.Bounds}");
        return isRegistered;
    }

    public void RoleAddedToGroup(RoleData role)
    {
        role.Grid ??= new GridData();
        role.Grid.Manager = _gridManager;
        _gridManager.UpdateInfoInGrid(role);
    }

    public GroupData? GetGroup(uint id) => _groupDic.GetValueOrDefault(id);

    /// <summary>The list belongs to the tree: the next query refills it.</summary>
    public List<GroupData>? QueryGroups(RectFix queryArea) => _groupTree?.Query(queryArea);

    public List<GroupData>? QueryGroups(fix3 center, fix distance) => QuerySquare(center.x - distance, center.z - distance, distance);

    /// <summary>As a query around a point, but only towards greater z.</summary>
    public List<GroupData>? SlotQueryGroups(fix3 center, fix distance) => QuerySquare(center.x - distance, center.z, distance);

    private List<GroupData>? QuerySquare(fix x, fix y, fix distance)
    {
        fix size = distance * fix.Two;
        _queryRect = new RectFix(x, y, size, size);
        return QueryGroups(_queryRect);
    }

    public GroupData? FindNearestGroup(bool isFindAlly, GroupData attacker, fix3 center, fix distance)
    {
        if (QueryGroups(center, distance) is not { Count: > 0 } groups)
            return null;
        GroupData? best = null;
        fix bestDistance = fix.MaxValue;
        foreach (GroupData group in groups)
        {
            if (group.IsDead || !GridManager.IsWanted(isFindAlly, attacker, group, false) || !IsInReach(center, distance, group, out fix sqrDistance))
                continue;
            if (best == null || sqrDistance < bestDistance)
            {
                best = group;
                bestDistance = sqrDistance;
            }
        }
        groups.Clear();
        return best;
    }

    /// <summary>With nobody near, a living target of the wanted side is found however far away it is.</summary>
    public bool FindGroups(
        bool isFindAlly, GroupData attacker, fix3 center, fix distance, List<GroupData> queryList,
        bool onlyTargetGroup, bool ignoreStealth)
    {
        queryList.Clear();
        GroupData? target = attacker.Target;
        if (QueryGroups(center, distance) is not { Count: > 0 } groups)
        {
            if (target == null || target.IsDead || !GridManager.IsWanted(isFindAlly, attacker, target, ignoreStealth))
                return false;
            queryList.Add(target);
            return true;
        }
        if (onlyTargetGroup && target != null && groups.Contains(target))
        {
            queryList.Add(target);
            return true;
        }
        foreach (GroupData group in groups)
        {
            if (!group.IsDead && GridManager.IsWanted(isFindAlly, attacker, group, ignoreStealth) && IsInReach(center, distance, group, out _))
                queryList.Add(group);
        }
        groups.Clear();
        return queryList.Count > 0;
    }

    public bool FindNearestTargets(
        bool isFindAlly, GroupData attacker, int count, fix3 center, fix distance,
        ObjectPool<FightCalculator.NearestRole> queryResult, ObjectPool<FightCalculator.NearestRole> queryResultHeroes,
        List<RoleData>? ignoreList, SkillData? skill, Func<SkillData, fix3, RoleData, bool>? filter,
        bool ignoreStealth, FindAllType findAllType)
    {
        _gridManager.FindTargetsInRange(
            isFindAlly, attacker, count, center, distance, queryResult, queryResultHeroes,
            ignoreList, skill, filter, ignoreStealth, findAllType);
        return queryResult.Count > 0 || queryResultHeroes.Count > 0;
    }

    /// <summary>Followers go before leaders. An enemy search needs a living target group.</summary>
    public RoleData? FindNearestTarget(bool isFindAlly, GroupData attacker, fix3 center, fix distance)
    {
        if (!isFindAlly && attacker.Target is not { IsDead: false })
            return null;
        return _gridManager.FindNearestTarget(isFindAlly, attacker, true, center, distance)
            ?? _gridManager.FindNearestTarget(isFindAlly, attacker, false, center, distance);
    }

    private static bool IsInReach(fix3 center, fix distance, GroupData group, out fix sqrDistance)
    {
        sqrDistance = (center - group.Position).lengthSquared;
        fix reach = distance + group.AttackRadius;
        return reach * reach >= sqrDistance;
    }
}
