namespace CSCommon.GroupAdapter.Data;

// The lists that the queries return belong to the group: the next query on it refills them.
public abstract partial class GroupData
{
    protected void AddLeader(RoleData role) => _leaders.Add(role);

    protected void RemoveLeader(RoleData role)
    {
        _leaders.Remove(role);
        if (role.IsConfusion)
            _confusions.Remove(role);
    }

    protected void AddFollower(RoleData role)
    {
        if (!_followerCategory.TryGetValue(role.Career, out List<RoleData>? category))
        {
            category = _listPool.Create();
            _followerCategory.Add(role.Career, category);
        }
        category.Add(role);
        _followers.Add(role);
    }

    protected void RemoveFollower(RoleData role)
    {
        if (_followerCategory.TryGetValue(role.Career, out List<RoleData>? category))
            category.Remove(role);
        _followers.Remove(role);
        if (role.IsConfusion)
            _confusions.Remove(role);
    }

    public List<RoleData> GetConfusions() => _confusions;

    public void AddConfusions(RoleData role)
    {
        if (!_confusions.Contains(role))
            _confusions.Add(role);
    }

    public void RemoveConfusions(RoleData role) => _confusions.Remove(role);

    public List<RoleData> GetAllRoles()
    {
        _tempList.Clear();
        _tempList.AddRange(_leaders);
        _tempList.AddRange(_followers);
        return _tempList;
    }

    /// <summary>Strikes out members at random until the number is left; the others keep their order.</summary>
    public List<RoleData> GetRandomRoles(int num, FixRandom random)
    {
        List<RoleData> roles = GetAllRoles();
        for (int surplus = roles.Count - num; surplus > 0; surplus--)
            roles.RemoveAt(random.NextInt(roles.Count));
        return roles;
    }

    /// <summary>The first of equals wins, leaders before followers. The dead count too.</summary>
    public RoleData? GetLowestHpRole() => GetLowestHpRole(null);

    public List<RoleData> GetLowestHpRoles(int num)
    {
        _tempList.Clear();
        while (_tempList.Count < num && GetLowestHpRole(_tempList) is { } role)
            _tempList.Add(role);
        return _tempList;
    }

    private RoleData? GetLowestHpRole(List<RoleData>? ignoreList) =>
        LowestHp(_followers, LowestHp(_leaders, null, ignoreList), ignoreList);

    private static RoleData? LowestHp(List<RoleData> roles, RoleData? lowest, List<RoleData>? ignoreList)
    {
        foreach (RoleData role in roles)
        {
            if ((lowest == null || role.Hp < lowest.Hp) && (ignoreList == null || !ignoreList.Contains(role)))
                lowest = role;
        }
        return lowest;
    }

    /// <summary>Remembers who hurt the group lately. Only troops with teammates count: the captain's AI asks for it.</summary>
    public void RecordDamage(GroupData? attacker, fix timestamp, fix damage)
    {
        if (attacker is not TroopData { Teammate.Count: > 0 })
            return;
        if (_damageRecorder.TryGetValue(attacker, out DamageRecord last) && timestamp - last.Timestamp < _recorderKeepTime)
            damage += last.Damage;
        _damageRecorder[attacker] = new DamageRecord(timestamp, damage);
    }
}
