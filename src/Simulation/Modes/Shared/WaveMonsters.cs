namespace CSCommon.Stage;

/// <summary>All that the waves of a battle have brought: it can be held for a time, or wiped out.</summary>
public sealed class WaveMonsters(Proxy proxy, Predicate<MonsterGroupData> isOfWave)
{
    private readonly WildMonsterProxy _wildMonsterProxy = proxy.RetrieveProxy<WildMonsterProxy>();
    private readonly FightProxy _fightProxy = proxy.RetrieveProxy<FightProxy>();
    private fix _pauseTime;
    private bool _isPause;

    private List<MonsterGroupData> Groups => _wildMonsterProxy.Manager.Groups;

    /// <summary>Pauses add up; a negative time shortens them.</summary>
    public void PauseTime(fix pauseTime)
    {
        _pauseTime += pauseTime;
        if (!_isPause)
            SetPause(true);
    }

    /// <summary>Counts a frame. The one in which a pause runs out is played.</summary>
    public bool IsPause(fix deltaTime)
    {
        if (!_isPause)
            return false;
        _pauseTime -= deltaTime;
        if (_pauseTime <= fix.Zero)
        {
            _pauseTime = fix.Zero;
            SetPause(false);
        }
        return _isPause;
    }

    private void SetPause(bool isPause)
    {
        _isPause = isPause;
        foreach (MonsterGroupData group in Groups)
        {
            if (!isOfWave(group))
                continue;
            group.Pause = isPause;
            PauseUnits(group, group.Leaders);
            PauseUnits(group, group.Followers);
        }
    }

    private void PauseUnits(MonsterGroupData group, List<RoleData> units)
    {
        foreach (RoleData unit in units)
        {
            unit.Speed = _isPause ? fix.Zero : group.Speed;
            MEventType.PauseParam.Role = unit;
            MEventType.PauseParam.Pause = _isPause;
            proxy.DispatchEvent(MEventType.PauseAnimation, MEventType.PauseParam);
        }
    }

    /// <summary>Bosses stay.</summary>
    public void KillAllMonster(GroupData? attacker) =>
        KillWhere(unit => unit is not MonsterData { Category: MonsterData.MonsterEnum.Boss }, attacker?.MainLeader);

    public void KillMonster(RoleData role) => KillWhere(unit => unit == role, null);

    private void KillWhere(Predicate<RoleData> isMeant, RoleData? killer)
    {
        for (int i = Groups.Count - 1; i >= 0; i--)
        {
            // One death may bring others.
            if (i >= Groups.Count || !isOfWave(Groups[i]))
                continue;
            MonsterGroupData group = Groups[i];
            Kill(group.Leaders, isMeant, killer);
            Kill(group.Followers, isMeant, killer);
        }
    }

    private void Kill(List<RoleData> units, Predicate<RoleData> isMeant, RoleData? killer)
    {
        for (int i = units.Count - 1; i >= 0; i--)
        {
            if (i < units.Count && isMeant(units[i]))
            {
                _fightProxy.Calculator.TakeDamage(
                    units[i], fix.MaxValue, killer, FightCalculator.DamageType.Skill, true, true, OtherDamageType.None, 0, null, false);
            }
        }
    }

    public bool IsAllDead()
    {
        foreach (MonsterGroupData group in Groups)
        {
            if (isOfWave(group) && !group.IsDead)
                return false;
        }
        return true;
    }
}
