namespace Ombrel.Simulation.Tests.Fight;

public sealed class DamageTests : IDisposable
{
    private static readonly (string, string) Misc = ("Misc", """
        11|250,0
        49|200
        69|0
        74|500
        92|500
        96|500
        114|200
        """);

    // Thousandths that are no whole 2^-32.
    private const double Tiny = 1e-6;

    private const int SmallShield = 8001;
    private const int LargeShield = 8002;
    private const int CountShield = 8003;

    private readonly FightField _field = new(
        string.Join('\n', SkillRow.Attack(200, (1, "0"), (25, "2000"), (78, "1")), SkillRow.Attack(201, (32, "4"))),
        Misc, ("UnitCategory", "100|1000|100000,1500"),
        ("Buff", string.Join('\n',
            BuffRow.Of(SmallShield, 9000, (39, "1000,30000")),
            BuffRow.Of(LargeShield, 5000, (39, "1000,50000")),
            BuffRow.Of(CountShield, 5000, (45, "2")))));

    private readonly SoldierData _attacker;
    private readonly SoldierData _target;

    public DamageTests()
    {
        _attacker = _field.Troop(1, 20, 1).Soldiers[0];
        _target = _field.Troop(2, 40, 2).Soldiers[0];
        _attacker.Attribute.Damage = 100;
        SetHp(_target, 1000);
    }

    public void Dispose() => _field.Dispose();

    // 100 x (1 + 0.5 - 0.25) x 1.5 / (1 + 4 x 0.25)
    [Fact]
    public void IncreaseReductionCareerAndArmourCount()
    {
        _attacker.Attribute.IncDamage = fix.Half;
        _target.Attribute.DecDamage = (fix)1 / 4;
        _target.Attribute.Armor = 4;
        _field.Strike(_attacker, _target);
        Assert.Equal(906.25, (double)_target.Hp);
    }

    public static TheoryData<string, Action<RoleData, RoleData>, double> Hits => new()
    {
        { "no reduction takes more than nine tenths", (_, b) => b.Attribute.DecDamage = 5, 15 },
        { "piercing lifts armour, not more", (a, b) => (a.Attribute.ArmorPiercing, b.Attribute.Armor) = (3, 4), 150 },
        { "a sure critical hit", (a, _) => (a.Attribute.CriticalChange, a.Attribute.CriticalDamage) = (1, 2), 300 },
        { "resistance against it", (a, b) => (a.Attribute.CriticalChange, a.Attribute.CriticalDamage, b.Attribute.AntiCritical) = (1, 2, 1), 150 },
        { "a soldier's own bonus", (a, _) => a.Attribute.AttackIncDamage = 1, 300 },
        { "a skill's bonus doesn't count", (a, _) => a.Attribute.SkillIncDamage = 1, 150 },
        { "the next attack's bonus", (a, _) => a.NextAttackDamage = 1, 300 },
        { "a pending factor", (a, _) => a.AddDamageFactor = 2, 300 },
        { "a cap on the target's side", (_, b) => b.DecDamageFactor = fix.Half, 75 },
        { "a final reduction", (_, b) => b.Attribute.FinalDecDamage = fix.Half, 75 },
        { "a reduction against soldiers", (_, b) => b.Attribute.DecDamageFromSoldier = fix.Half, 75 },
        { "one against heroes doesn't count", (_, b) => b.Attribute.DecDamageFromHero = fix.Half, 150 },
        { "a folded troop", (_, b) => ((TroopData)b.Group!).FoldMode = true, 300 },
        { "nothing for the invincible", (_, b) => b.IsInvincible = true, 0 },
    };

    [Theory]
    [MemberData(nameof(Hits), DisableDiscoveryEnumeration = true)]
    public void WhatChangesAHit(string what, Action<RoleData, RoleData> change, double damage)
    {
        change(_attacker, _target);
        _field.Strike(_attacker, _target);
        Assert.True(double.Abs(1000 - damage - _target.Hp) < Tiny, $"{what}: {1000 - (double)_target.Hp}");
    }

    // 100 x 2 of the hero, and half of what its one soldier deals.
    [Fact]
    public void AHerosSkillGrowsWithItsSoldiers()
    {
        var troop = (TroopData)_attacker.Group!;
        HeroData hero = troop.Heroes[0];
        hero.Attribute.Damage = 100;
        _field.Strike(hero, _target, 200);
        Assert.Equal(1000 - 250 * 1.5, (double)_target.Hp);
    }

    [Fact]
    public void LifeStealAndReflectionFollowTheHit()
    {
        SetHp(_attacker, 1000);
        _attacker.Hp = 500;
        _attacker.Attribute.VampireValue = fix.Half;
        _target.Attribute.ReverseDamageFactor = (fix)1 / 4;
        _field.Strike(_attacker, _target);
        Assert.Equal((850, 500 + 75 - 37.5), ((double)_target.Hp, (double)_attacker.Hp));
    }

    // The shield that ends first is used first.
    [Fact]
    public void ShieldsTakeDamageBeforeHitPointsDo()
    {
        Give(SmallShield);
        Give(LargeShield);
        Take(_target, 60);
        BuffData left = Assert.Single(_field.Game.Get<BuffProxy>().Manager.GetShield(_target.Id)!);
        Assert.Equal((SmallShield, 20.0, 1000.0), (left.Id, (double)left.Shield, (double)_target.Hp));

        Give(LargeShield);
        Take(_target, 90);
        Assert.Equal(980, _target.Hp);
        Assert.Null(_field.Game.Get<BuffProxy>().Manager.GetShield(_target.Id));
    }

    [Fact]
    public void ACountingShieldTakesWholeHits()
    {
        Give(CountShield);
        Take(_target, 900);
        Take(_target, 1);
        Assert.Equal(1000, _target.Hp);
        Take(_target, 10);
        Assert.Equal(990, _target.Hp);
    }

    // A lone hero with soldiers stops at a fifth of its hit points.
    [Fact]
    public void TheLastHeroOfATroopIsKept()
    {
        HeroData hero = ((TroopData)_target.Group!).Heroes[0];
        SetHp(hero, 1000);
        hero.Hp = 300;
        Take(hero, 500);
        Assert.Equal(200, hero.Hp, Tiny);
        Take(hero, 500);
        Assert.Equal(200, hero.Hp, Tiny);
        _attacker.IsTaunt = true;
        Take(hero, 150);
        Assert.Equal(50, hero.Hp, Tiny);
    }

    [Fact]
    public void ASumIsTakenFromTheLastOnToTheFirst()
    {
        List<RoleData> units = _field.Troop(3, 50, 5).Followers;
        int[] hp = [100, 50, 20, 80, 60];
        for (int i = 0; i < hp.Length; i++)
            units[i].Hp = hp[i];

        fix rest = _field.Calculator.TakeDamageToRoleList(_attacker, [.. units[1..]], 30, 100, out bool isAllDead);
        Assert.Equal((-10, false), ((int)(long)rest, isAllDead));
        Assert.Equal([100, 20, 50, 30], units.Select(unit => (int)(long)unit.Hp));
    }

    [Fact]
    public void AHealCountsWhatBothSidesAdd()
    {
        _target.Hp = 100;
        _attacker.Attribute.CureInc = fix.Half;
        _target.Attribute.BeCureInc = fix.Half;
        _target.Attribute.BeCureDec = fix.Half;
        _field.Calculator.TakeHeal(_target, 100, _attacker, false);
        Assert.Equal(200, _target.Hp);
    }

    private void Give(int buff) => Assert.NotNull(_field.Game.Get<BuffProxy>().AddBuff(_target, _target, buff, 1));

    private void Take(RoleData target, fix damage) =>
        _field.Calculator.TakeDamage(FightCalculator.TakeDamageParams.CreateDamage(target, damage, _attacker));

    private static void SetHp(RoleData role, fix hp)
    {
        role.Attribute.MaxHp = hp;
        role.Hp = hp;
    }
}
