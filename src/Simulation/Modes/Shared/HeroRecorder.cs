using Protocol;

namespace CSCommon.Stage;

/// <summary>What every hero and beast of a battle did, kept in the very records that the result carries.</summary>
public sealed class HeroRecorder
{
    private readonly OrderedDictionary<RoleData, CsArenaRecordHeros> _records = [];

    /// <summary>Heroes and beasts fight for themselves, all others for their leader.</summary>
    public static RoleData? Credited(RoleData? unit) => unit is HeroData or BeastData ? unit : unit?.Leader;

    public void Add(TroopData troop, int teamTag = 0, long teamFight = 0)
    {
        foreach (HeroData hero in troop.Heroes)
            Add(hero, RecordHeroType.RhtHero);
        if (troop.Beast != null)
            Add(troop.Beast, RecordHeroType.RhtPet);

        void Add(RoleData unit, RecordHeroType type) => _records[unit] = new()
        {
            HeroId = unit.SerialNumber,
            HeroType = type,
            HeroHP = fix.FloorToInt(unit.MaxHp),
            TeamTag = teamTag,
            TeamFight = teamFight,
        };
    }

    /// <summary>The result grows with the battle from here on.</summary>
    public void FillProtocol(Predicate<RoleData> isOwn, RepeatedField<CsArenaRecordHeros> self, RepeatedField<CsArenaRecordHeros> enemy)
    {
        foreach ((RoleData unit, CsArenaRecordHeros record) in _records)
            (isOwn(unit) ? self : enemy).Add(record);
    }

    /// <summary>The same for the chosen units alone.</summary>
    public void FillReport(Predicate<RoleData> isWanted, RepeatedField<CsArenaRecordHeros> report)
    {
        foreach ((RoleData unit, CsArenaRecordHeros record) in _records)
        {
            if (isWanted(unit))
                report.Add(record);
        }
    }

    public void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (RecordOf(Credited(attacker)) is { } record)
            record.Damage += damage;
        if (RecordOf(target) is { } hit)
            hit.HeroHP = fix.FloorToInt(target.Hp);
    }

    public void TakeHurt(RoleData target, int damage)
    {
        if (RecordOf(Credited(target)) is { } record)
            record.DamageTaken += damage;
    }

    public void TakeHeal(RoleData? attacker, int hp)
    {
        if (RecordOf(Credited(attacker)) is { } record)
            record.HpRecovery += hp;
    }

    public void Clear() => _records.Clear();

    private CsArenaRecordHeros? RecordOf(RoleData? unit) =>
        unit != null && _records.TryGetValue(unit, out CsArenaRecordHeros? record) ? record : null;
}
