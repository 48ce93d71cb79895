namespace CSCommon.Troops.Data;

// The running depth counts from the front point: each row adds its half depth before and after it is placed.
public static partial class MakeFormation
{
    public static void UpdateHeroFormation(
        List<HeroData> heroes, FormationData formation, BeastData? beast, fix2 topPoint, fix2 forward, ref fix offsetH)
    {
        offsetH = fix.Zero;
        switch (heroes.Count)
        {
            case 1:
                offsetH = heroes[0].Model.Width + formation.HeroDistanceH;
                MakeOneHero(heroes[0], beast, formation, topPoint, forward, ref offsetH);
                break;
            case 2:
                offsetH = heroes[0].Model.Width + formation.HeroDistanceH;
                MakeTwoHeroes(heroes[0], heroes[1], beast, formation, topPoint, forward, ref offsetH);
                break;
            case 3:
                MakeBeast(beast, topPoint, forward, ref offsetH);
                offsetH = heroes[0].Model.Width + formation.HeroDistanceH;
                MakeHeroes(heroes, 0, 2, formation, topPoint, forward, ref offsetH);
                break;
            case 4:
                MakeOneHero(heroes[3], beast, formation, topPoint, forward, ref offsetH);
                offsetH += formation.HeroDistanceH;
                MakeHeroes(heroes, 0, 2, formation, topPoint, forward, ref offsetH);
                break;
            case 5:
                if (beast != null)
                    MakeHeroesMixBeast(heroes[3], heroes[4], beast, formation, topPoint, forward, ref offsetH);
                else
                    MakeHeroes(heroes, 3, 4, formation, topPoint, forward, ref offsetH);
                offsetH += formation.HeroDistanceH;
                MakeHeroes(heroes, 0, 2, formation, topPoint, forward, ref offsetH);
                break;
        }
    }

    /// <summary>The beast walks on the hero's left.</summary>
    public static void MakeOneHero(
        HeroData hero, BeastData? beast, FormationData formation, fix2 top, fix2 forward, ref fix offsetH)
    {
        fix halfWidth = hero.Model.HalfWidth;
        offsetH += halfWidth;
        fix2 point = top - forward * offsetH;
        Place(hero, point);
        if (beast != null)
            Place(beast, point + LeftOf(forward) * Distance(hero, beast, formation));
        offsetH += halfWidth;
    }

    /// <summary>From left to right: the first hero, the second, the beast.</summary>
    public static void MakeTwoHeroes(
        HeroData hero0, HeroData hero1, BeastData? beast, FormationData formation, fix2 topPoint, fix2 forward, ref fix offsetH)
    {
        fix halfWidth = fixMath.max(hero0.Model.HalfWidth, hero1.Model.HalfWidth);
        offsetH += halfWidth;
        fix2 left = LeftOf(forward);
        fix2 point = topPoint - forward * offsetH;
        Place(hero1, point);
        Place(hero0, point + left * Distance(hero0, hero1, formation));
        if (beast != null)
            Place(beast, point - left * Distance(beast, hero1, formation));
        offsetH += halfWidth;
    }

    /// <summary>Heroes start to end, both included, in a row from left to right.</summary>
    public static void MakeHeroes(
        List<HeroData> heroes, int start, int end, FormationData formation, fix2 topPoint, fix2 forward, ref fix offsetH)
    {
        fix span = fix.Zero;
        fix halfWidth = fix.Zero;
        for (int i = start; i <= end; i++)
        {
            ModelData model = heroes[i].Model;
            span += i == start || i == end ? model.HalfHeight : model.Height;
            halfWidth = fixMath.max(halfWidth, model.HalfWidth);
        }

        offsetH += halfWidth;
        fix2 left = LeftOf(forward);
        fix half = span * fix.Half + (end - start) * formation.HeroDistanceV * fix.Half;
        fix2 point = topPoint - forward * offsetH + left * half;
        Place(heroes[start], point);
        for (int i = start + 1; i <= end; i++)
        {
            point -= left * Distance(heroes[i - 1], heroes[i], formation);
            Place(heroes[i], point);
        }
        offsetH += halfWidth;
    }

    /// <summary>From left to right: the first hero, the beast, the second hero.</summary>
    public static void MakeHeroesMixBeast(
        HeroData hero0, HeroData hero1, BeastData beast, FormationData formation, fix2 topPoint, fix2 forward, ref fix offsetH)
    {
        fix halfWidth = fixMath.max(hero0.Model.HalfWidth, hero1.Model.HalfWidth);
        offsetH += halfWidth;
        fix2 left = LeftOf(forward);
        fix2 point = topPoint - forward * offsetH;
        Place(beast, point);
        Place(hero0, point + left * Distance(hero0, beast, formation));
        Place(hero1, point - left * Distance(beast, hero1, formation));
        offsetH += halfWidth;
    }

    public static void MakeBeast(BeastData? beast, fix2 top, fix2 forward, ref fix offsetH)
    {
        if (beast == null)
            return;
        offsetH += beast.Model.HalfWidth;
        Place(beast, top - forward * offsetH);
    }

    private static fix Distance(RoleData a, RoleData b, FormationData formation) =>
        a.Model.HalfHeight + b.Model.HalfHeight + formation.HeroDistanceV;

    private static void Place(RoleData role, fix2 point) => role.LocalPosition = new fix3(point.x, role.LocalPosition.y, point.y);
}
