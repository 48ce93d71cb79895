using Protocol;

namespace CSCommon.Stage;

/// <summary>What heroes take from one fight of a series into the next, and what they were before their side's strength scaled them.</summary>
/// <param name="healthInThousandths">Health as a share of the maximum, not in points.</param>
public sealed class CarriedHeroes(SkillProxy skillProxy, bool healthInThousandths)
{
    private readonly Dictionary<uint, fix> _originalMaxHp = [];

    public void Clear() => _originalMaxHp.Clear();

    /// <summary>Gives a new unit its side's strength, once. A side without a row fights as it is.</summary>
    public void Scale(RoleData role, SideStrengthData? strength)
    {
        Properties attribute = role.BaseAttribute;
        if (!_originalMaxHp.TryAdd(role.Id, attribute.MaxHp) || strength == null)
            return;
        attribute.MaxHp *= strength.MaxHp;
        attribute.Damage *= strength.Damage;
    }

    public CsPworldClanCityHero Fallen(HeroData hero) => new()
    {
        HeroId = hero.SerialNumber,
        HeroMaxHp = fix.FloorToInt(hero.MaxHp),
        HeroOriginalMaxHp = fix.FloorToInt(_originalMaxHp.GetValueOrDefault(hero.Id, hero.BaseAttribute.MaxHp)),
    };

    /// <summary>Adds the heroes that are left of the troops. Their buffs must be gone.</summary>
    public void FillHeroInfo(List<TroopData> troops, RepeatedField<CsPworldClanCityHero> heroes)
    {
        foreach (TroopData troop in troops)
        {
            foreach (HeroData hero in troop.Heroes)
            {
                CsPworldClanCityHero record = Fallen(hero);
                record.HeroHp = healthInThousandths ? MathUtils.Thousandths(hero.Hp / hero.MaxHp) : fix.FloorToInt(hero.Hp);
                record.SoldierNum = CountSoldiers(troop, hero) ?? 0;
                record.Rage = MathUtils.Thousandths(hero.Anger / (skillProxy.Manager.GetSkill(troop, hero.SkillSlotIndex)?.CostAnger ?? fix.Zero));
                heroes.Add(record);
            }
        }
    }

    /// <summary>The soldiers that a hero leads; none for a hero whose kind of soldier the troop doesn't know.</summary>
    public static int? CountSoldiers(TroopData troop, HeroData hero) =>
        hero.Mercenary != null && troop.SoldierType.TryGetValue(hero.Mercenary.SoldierType, out List<RoleData>? soldiers)
            ? soldiers.Count
            : null;
}
