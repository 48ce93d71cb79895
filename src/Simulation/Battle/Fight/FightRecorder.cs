namespace CSCommon.Fight;

/// <summary>
/// Hears of every hit, heal and death of every battle. The scripts' table and the player's own sum take their part, then the
/// mode that is played.
/// </summary>
public sealed class FightRecorder(Proxy proxy)
{
    private readonly StageProxy _stageProxy = proxy.RetrieveProxy<StageProxy>();
    private readonly TroopsProxy _troopsProxy = proxy.RetrieveProxy<TroopsProxy>();

    /// <summary>By group id and serial number.</summary>
    public Dictionary<uint, Dictionary<int, FightStatistics.StatisticsData>> Statistics { get; } = [];

    private bool IsOver => proxy.GameState.IsFinished;

    /// <summary>The scripts show what every hero of this battle did.</summary>
    public bool ShouldNoticeLua() => _stageProxy.Mode is { IsEnabled: true, KeepsStatistics: true };

    public void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (IsOver)
            return;
        if (ShouldNoticeLua())
            RecordeDamageForLua(attacker, damage);
        if (attacker?.Group is { IsMine: true })
            _stageProxy.Statistics.Damage += damage;
        if (_stageProxy.Mode.IsEnabled)
            _stageProxy.Mode.TakeDamage(attacker, target, damage);
    }

    public void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
        if (IsOver)
            return;
        if (ShouldNoticeLua())
            RecordHurtForLua(target, damage);
        if (_stageProxy.Mode.IsEnabled)
            _stageProxy.Mode.TakeHurt(attacker, target, damage);
    }

    /// <summary>Healing without a healer counts for nobody.</summary>
    public void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
        if (IsOver || attacker == null)
            return;
        if (ShouldNoticeLua())
            RecordHealForLua(attacker, hp);
        if (_stageProxy.Mode.IsEnabled)
            _stageProxy.Mode.TakeHeal(attacker, target, hp);
    }

    /// <summary>Tells the scripts which hero killed which; a soldier's kill is his leader's.</summary>
    public void RoleDie(RoleData? attacker, RoleData target)
    {
        if (IsOver || _stageProxy.Mode is not { IsEnabled: true, ReportsHeroDeaths: true } || !target.IsHero || target.IsSummoned)
            return;
        if (attacker?.Group is not TroopData { Heroes.Count: > 0 } troop)
            return;
        RoleData? killer = attacker.IsLeader ? attacker : attacker.Leader;
        if (killer != null)
            HostLuaBridge.HeroDie(troop.IsMine, killer.SerialNumber, target.SerialNumber);
    }

    public void RecordeDamageForLua(RoleData? attacker, int damage)
    {
        if (GetStatistics(attacker) is { } record)
            record.Damage += damage;
    }

    public void RecordHurtForLua(RoleData? target, int damage)
    {
        if (GetStatistics(target) is { } record)
            record.Hurt += damage;
    }

    public void RecordHealForLua(RoleData? attacker, int hp)
    {
        if (GetStatistics(attacker) is { } record)
            record.Heal += hp;
    }

    /// <summary>The scripts' record that a unit's deeds count for.</summary>
    public FightStatistics.StatisticsData? GetStatistics(RoleData? role)
    {
        if (HeroRecorder.Credited(role) is not { Group: { } group } unit || unit is not (HeroData or BeastData))
            return null;
        if (!Statistics.TryGetValue(group.Id, out Dictionary<int, FightStatistics.StatisticsData>? units))
            Statistics.Add(group.Id, units = []);
        if (!units.TryGetValue(unit.SerialNumber, out FightStatistics.StatisticsData? record))
            units.Add(unit.SerialNumber, record = new());
        return record;
    }

    /// <summary>Gives the scripts a record of every living troop from the start.</summary>
    public void AddLocalRecorder()
    {
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        for (int i = 0; i < troops.Count; i++)
        {
            TroopData troop = troops[i];
            if (troop.IsDead)
                continue;
            foreach (HeroData hero in troop.Heroes)
                Describe(hero, i, troop);
            if (troop.Beast != null)
                Describe(troop.Beast, i, troop);
        }
    }

    private void Describe(RoleData unit, int index, TroopData troop)
    {
        if (GetStatistics(unit) is not { } record)
            return;
        record.Index = index;
        record.Power = troop.Power;
        record.StandardPower = troop.StandardPower;
    }
}
