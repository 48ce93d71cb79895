/*
 * Turns a target kind and one unit into units taken from that unit's group. Add answers the kinds
 * that need no more than the leader and follower lists itself and leaves the others to AddOfTroop.
 * That method asks the maps from kind to career or country one after the other, where None means
 * that the kind belongs to another map. Units are appended to the caller's list, which is neither
 * emptied first nor checked for duplicates. No state is kept between calls.
 */
namespace CSCommon.Buff;

/// <summary>The members of a unit's group that a kind of target means.</summary>
internal static class TroopUnits
{
    /// <summary>Adds them to the list; what others do to the group afterwards doesn't change it.</summary>
    public static void Add(RoleData role, BuffData.TargetEnum kind, List<RoleData> result)
    {
        // Without a group the guarded cases fail and the kind ends in the default branch, where
        // the troop test fails as well, so nothing is added. Target needs no group.
        switch (kind)
        {
            case BuffData.TargetEnum.Target:
                result.Add(role);
                break;
            case BuffData.TargetEnum.Troop when role.Group is { } group:
                result.AddRange(group.Leaders);
                result.AddRange(group.Followers);
                break;
            case BuffData.TargetEnum.AllHero when role.Group is { } group:
                result.AddRange(group.Leaders);
                break;
            case BuffData.TargetEnum.AllSoldier when role.Group is { } group:
                result.AddRange(group.Followers);
                break;
            // Careers, countries and led soldiers can be looked up in a TroopData only; in another
            // kind of group these targets add nobody.
            default:
                if (role.Group is TroopData troop)
                    AddOfTroop(troop, role, kind, result);
                break;
        }
    }

    /// <summary>The soldiers of the kind that the hero leads.</summary>
    public static void AddSoldiersOf(TroopData troop, HeroData hero, List<RoleData> result)
    {
        // Soldiers are found by the type of the hero's Mercenary. A hero without one, or a type
        // that has no entry in the troop, adds nobody.
        if (hero.Mercenary != null && troop.SoldierType.TryGetValue(hero.Mercenary.SoldierType, out List<RoleData>? soldiers))
            result.AddRange(soldiers);
    }

    /// <summary>
    /// AddOfTroop relies on None to go on to the next map, so a kind that is missing here is taken
    /// for one that isn't about soldier careers.
    /// </summary>
    public static CareerData.CareerEnum SoldierCareer(BuffData.TargetEnum kind) => kind switch
    {
        BuffData.TargetEnum.InfantrySoldier => CareerData.CareerEnum.Infantry,
        BuffData.TargetEnum.CavalrySoldier => CareerData.CareerEnum.Cavalry,
        BuffData.TargetEnum.ArcherSoldier => CareerData.CareerEnum.Archer,
        BuffData.TargetEnum.WarlockSoldier => CareerData.CareerEnum.Warlock,
        BuffData.TargetEnum.PuppetSoldier => CareerData.CareerEnum.Puppet,
        _ => CareerData.CareerEnum.None,
    };

    public static CareerData.CareerEnum HeroCareer(BuffData.TargetEnum kind) => kind switch
    {
        BuffData.TargetEnum.InfantryHero => CareerData.CareerEnum.Infantry,
        BuffData.TargetEnum.CavalryHero => CareerData.CareerEnum.Cavalry,
        BuffData.TargetEnum.ArcherHero => CareerData.CareerEnum.Archer,
        BuffData.TargetEnum.WarlockHero => CareerData.CareerEnum.Warlock,
        BuffData.TargetEnum.PuppetHero => CareerData.CareerEnum.Puppet,
        _ => CareerData.CareerEnum.None,
    };

    public static RoleData.CountryEnum HeroCountry(BuffData.TargetEnum kind) => kind switch
    {
        BuffData.TargetEnum.WeiHero => RoleData.CountryEnum.Wei,
        BuffData.TargetEnum.ShuHero => RoleData.CountryEnum.Shu,
        BuffData.TargetEnum.WuHero => RoleData.CountryEnum.Wu,
        BuffData.TargetEnum.Qun => RoleData.CountryEnum.Qun,
        _ => RoleData.CountryEnum.None,
    };

    private static void AddOfTroop(TroopData troop, RoleData role, BuffData.TargetEnum kind, List<RoleData> result)
    {
        // The first map that knows the kind decides. CavalryHero, for example, gives None as a
        // soldier career and Cavalry as a hero career, so the troop's cavalry heroes are added and
        // the country is not asked.
        if (SoldierCareer(kind) is var soldierCareer and not CareerData.CareerEnum.None)
        {
            if (troop.FollowerCategory.TryGetValue(soldierCareer, out List<RoleData>? followers))
                result.AddRange(followers);
        }
        else if (HeroCareer(kind) is var heroCareer and not CareerData.CareerEnum.None)
        {
            AddHeroes(troop.GetHeroes(heroCareer), result);
        }
        else if (HeroCountry(kind) is var country and not RoleData.CountryEnum.None)
        {
            AddHeroes(troop.GetHeroes(country), result);
        }
        else if (role is HeroData hero)
        {
            // These two kinds depend on the unit itself being a hero; for a soldier they add
            // nobody.
            if (kind == BuffData.TargetEnum.SameCountryHero)
                AddHeroes(troop.GetHeroes(hero.Country), result);
            else if (kind == BuffData.TargetEnum.HeroLeadSoldiers)
                AddSoldiersOf(troop, hero, result);
        }
    }

    private static void AddHeroes(List<HeroData> heroes, List<RoleData> result)
    {
        for (int i = 0; i < heroes.Count; i++)
            result.Add(heroes[i]);
    }
}
