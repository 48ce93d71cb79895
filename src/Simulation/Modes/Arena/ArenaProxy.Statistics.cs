namespace CSCommon.Arena;

// Every hit, heal and death of every battle comes by here: the scripts' table and the player's own sum take their part,
// then the mode that is played.
public partial class ArenaProxy
{
    private IFightRecorder? Mode => StageProxy.Current is IFightRecorder { IsEnabled: true } mode ? mode : null;

    /// <summary>The scripts show what every hero of this battle did.</summary>
    public bool ShouldNoticeLua() => Mode is { KeepsStatistics: true };

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (GameState.IsFinished)
            return;
        if (ShouldNoticeLua())
            RecordeDamageForLua(attacker, damage);
        if (attacker?.Group is { IsMine: true })
            StageProxy.Statistics.Damage += damage;
        if (IsEnabled)
            _recorder.TakeDamage(attacker, target, damage);
        else
            Mode?.TakeDamage(attacker, target, damage);
    }

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
        if (GameState.IsFinished)
            return;
        if (ShouldNoticeLua())
            RecordHurtForLua(target, damage);
        if (IsEnabled)
            _recorder.TakeHurt(target, damage);
        else
            Mode?.TakeHurt(attacker, target, damage);
    }

    /// <summary>Healing without a healer counts for nobody.</summary>
    public override void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
        if (GameState.IsFinished || attacker == null)
            return;
        if (ShouldNoticeLua())
            RecordHealForLua(attacker, hp);
        if (IsEnabled)
            _recorder.TakeHeal(attacker, hp);
        else
            Mode?.TakeHeal(attacker, target, hp);
    }

    /// <summary>Tells the scripts which hero killed which; a soldier's kill is his leader's.</summary>
    public void RoleDie(RoleData? attacker, RoleData target)
    {
        if (GameState.IsFinished || Mode is not { ReportsHeroDeaths: true } || !target.IsHero || target.IsSummoned)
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
        if (!FightStatistics.Statistics.TryGetValue(group.Id, out Dictionary<int, FightStatistics.StatisticsData>? units))
            FightStatistics.Statistics.Add(group.Id, units = []);
        if (!units.TryGetValue(unit.SerialNumber, out FightStatistics.StatisticsData? record))
            units.Add(unit.SerialNumber, record = new());
        return record;
    }

    /// <summary>Gives the scripts a record of every living troop from the start.</summary>
    public void AddLocalRecorder()
    {
        List<TroopData> troops = TroopsProxy.Manager.Troops;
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
