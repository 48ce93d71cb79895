/*
 * Leads waves of monsters along way points to a main city and settles what happens when they
 * arrive. Update runs the spawner, which hands new groups to MoveToMainCity, and then moves the
 * groups on their ways. MoveEnd receives a group at the end of its way, kills it and hits the
 * leader of the city. ClanGuardianProxy owns this object, drives Update, reports dead groups
 * through RemoveGroup and asks FindNearestMonster for targets.
 */
namespace CSCommon.ClanGuardian;

/// <summary>The waves on their ways, and what they do to the main city.</summary>
public class ClanGuardianLogic
{
    private readonly ClanGuardianProxy _proxy;
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly MonsterGroupData _mainCity;
    private readonly MoveByWayPoints _moveByWayPoints;
    private readonly WaveSpawner _waveSpawner;

    /// <summary>Starts the first wave.</summary>
    public ClanGuardianLogic(
        ClanGuardianProxy proxy, MonsterGroupData mainCity, List<ClanGuardianWaveData> waves, ClanGuardianWayPointData ways)
    {
        _proxy = proxy;
        _mainCity = mainCity;
        _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
        // Made before the spawner, because the first wave may call MoveToMainCity as soon as it
        // starts.
        _moveByWayPoints = new(_groupAdapterProxy, MoveEnd);
        _waveSpawner = new(proxy, waves, ways, MoveToMainCity);
    }

    public int PassWave => _waveSpawner.CurrentWave;
    public bool IsAllMonsterDead => _waveSpawner.IsAllMonsterDead;

    public void Update(fix deltaTime)
    {
        _waveSpawner.Update(deltaTime);
        _moveByWayPoints.Update(deltaTime);
    }

    public void PauseTime(fix pauseTime) => _waveSpawner.PauseTime(pauseTime);

    public void KillAllMonster(GroupData group) => _waveSpawner.KillAllMonster(group);

    public void RemoveGroup(GroupData group) => _moveByWayPoints.Remove(group);

    private void MoveToMainCity(MonsterGroupData group, fix3[] wayPoints) => _moveByWayPoints.Add(group, wayPoints, fix.Zero);

    /// <summary>Who gets to the main city dies there by nobody's hand, which may end the battle before the damage is done.</summary>
    private void MoveEnd(GroupData moved)
    {
        if (moved is not MonsterGroupData { Damage: { } damage } group)
            return;
        Die(group.Followers);
        Die(group.Leaders);
        TakeDamage(damage);
    }

    private void Die(List<RoleData> units)
    {
        // Goes from the end and tests the index again, since a death can shorten the list: if the
        // last of five units takes two others with it, indexes 3 and 2 are skipped and 1 and 0
        // still follow.
        for (int i = units.Count - 1; i >= 0; i--)
        {
            // One death may bring others.
            if (i < units.Count)
                Die(units[i]);
        }
    }

    private void Die(RoleData unit)
    {
        unit.Hp = fix.Zero;
        // There is no attacker, so MonsterDie of the proxy gives nobody points for it.
        _groupAdapterProxy.RoleDie(unit, null);
    }

    private void TakeDamage(ClanGuardianWaveData.DamageInfo damage)
    {
        if (_mainCity.MainLeader is not { IsInvincible: false } leader)
            return;
        damage.Hit(_proxy, leader);
        _proxy.DispatchEvent(MEventType.RoleFlash, leader);
        if (leader.IsDead)
            _groupAdapterProxy.RoleDie(leader, null);
    }

    /// <summary>The monsters near the city that are the shortest way from it and from the troop.</summary>
    public GroupData? FindNearestMonster(TroopData troop)
    {
        GroupData? nearest = null;
        fix least = fix.MaxValue;
        foreach (GroupData group in _groupAdapterProxy.QueryGroups(_mainCity.Position, _proxy.Current!.ProtectionRadius) ?? [])
        {
            if (group.Camp == troop.Camp || group.IsDead)
                continue;
            // Adds the squares of both ways: 3 from the city and 4 from the troop cost 25, 1 and 5
            // cost 26, so the first is chosen. On a tie the group found earlier stays.
            fix cost = DistanceSquared(_mainCity, group) + DistanceSquared(troop, group);
            if (nearest != null && cost >= least)
                continue;
            nearest = group;
            least = cost;
        }
        return nearest;
    }

    private static fix DistanceSquared(GroupData a, GroupData b) =>
        new fix3(a.Position.x - b.Position.x, fix.Zero, a.Position.z - b.Position.z).fastLengthSquared;
}
