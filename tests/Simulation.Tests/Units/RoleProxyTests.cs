namespace Ombrel.Simulation.Tests.Units;

public sealed class RoleProxyTests : IDisposable
{
    private const string HeroRow = "9001|test|1|300|1000,1000|500|1.5|1000|100|1|0|0|9101|10000|0|0|0|0|0|";
    private const string SoldierRow = "9101|100|test|1|0|300|800,800|400|1.2|1000|0|0|0|10000|0||1000|0";

    private readonly TestGame _game = new(
        ("HeroItemDef", HeroRow), ("SoliderItemDef", SoldierRow), ("SoliderLevelDef", "9101001|||0|0"),
        ("HeroStepDef", "900101|20|100|3||||"), ("PropertyDef", "10|0|1|"),
        ("Misc", "3|10000000,0\n4|10000000,0\n251|2000,0,0,10000000,10000000\n15|5000,1000,2000"));

    private readonly RoleProxy _proxy;

    public RoleProxyTests()
    {
        _proxy = _game.Get<RoleProxy>();
        _game.Get<GameStateProxy>().IsFinished = false;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ServerAttributesReachHeroAndMercenary()
    {
        int heroAttributes = _proxy.Manager.SaveCsAttribute([Atom(47, 1000), Atom(48, 100), Atom(10, 2500)]);
        int soldierAttributes = _proxy.Manager.SaveCsAttribute([Atom(10, 2500), Atom(47, 200), Atom(48, 20)]);

        HeroData hero = AddHero(heroAttributes, soldierAttributes)!;

        Assert.Equal((1, 2), (heroAttributes, soldierAttributes));
        Assert.Equal(((fix)1000, (fix)100, fix.One / 4), Strength(hero.BaseAttribute));
        Assert.Equal(((fix)200, (fix)20, fix.One / 4), Strength(hero.Mercenary!.Attribute));
        Assert.Equal((fix)200, hero.Mercenary.Hp);
        Assert.Equal(fix.Zero, hero.Attribute.MaxHp); // the passive-skill module adds the base later
        Assert.Equal((20, 3), (hero.SoldierUpLimit, hero.InitialSoldier));
    }

    [Fact]
    public void WithoutMercenaryThereIsNoHero()
    {
        Assert.Null(_proxy.AddHero(9001, false, 0, 1, 1, 123, 0, 1, null, true, 0));

        Assert.Equal(0, _proxy.Manager.RoleDic.Count);
        Assert.Null(_proxy.Manager.MyRole);
        Assert.Equal("Error 无法获取小兵数据， 请求的id: 123", Assert.Single(_game.Complaints));
    }

    [Fact]
    public void FreedPlacesAreTakenAgainTheLatestFirst()
    {
        RoleData[] units = [AddSoldier(), AddSoldier(), AddSoldier()];
        _proxy.Manager.RemoveRole(units[1]);
        AddSoldier();
        Assert.Equal([1u, 4u, 3u], WalkIds());

        _proxy.Manager.RemoveRole(_proxy.Manager.GetRole(1)!);
        _proxy.Manager.RemoveRole(_proxy.Manager.GetRole(3)!);
        AddSoldier();
        AddSoldier();
        Assert.Equal([6u, 4u, 5u], WalkIds());
    }

    /// <summary>Every client computes it so.</summary>
    [Fact]
    public void WhoTakesAPlaceStillCrossesTheBorderThatTheLastOneDid()
    {
        RoleData walker = AddSoldier();
        walker.IgnoreMapLimit = true;
        RoleData other = AddSoldier();
        _proxy.Manager.RemoveRole(walker);
        _proxy.Manager.RemoveRole(other);
        Assert.Equal([true, false, false], new[] { AddSoldier(), AddSoldier(), AddSoldier() }.Select(unit => unit.IgnoreMapLimit));
    }

    [Fact]
    public void TheDeadLieForASecondAndHeroesStayRegistered()
    {
        var events = new List<(int, object?)>();
        _game.Facade.AddEventListener(MEventType.RoleDie, args => events.Add((MEventType.RoleDie, args.Data)), 0);
        _game.Facade.AddEventListener(MEventType.RemoveRoleFromMap, args => events.Add((MEventType.RemoveRoleFromMap, args.Data)), 0);
        StageProxy stage = _game.Get<StageProxy>();
        SoldierData soldier = AddSoldier();
        HeroData hero = AddHero(0, 0)!;
        hero.IsLeader = true;

        stage.Time = 5;
        _proxy.RoleDie(soldier, false);
        _proxy.RoleDie(hero, false);
        Assert.Equal([(MEventType.RoleDie, soldier), (MEventType.RoleDie, hero)], events);

        stage.Time = 5 + fix.One - fix.Epsilon;
        _proxy.RemoveBody();
        Assert.Equal(2, events.Count);

        stage.Time = 6;
        _proxy.RemoveBody();
        Assert.Equal([(MEventType.RemoveRoleFromMap, hero), (MEventType.RemoveRoleFromMap, soldier)], events.Skip(2));
        Assert.Null(_proxy.Manager.GetRole(soldier.Id));
        Assert.Same(hero, _proxy.Manager.GetRole(hero.Id));
    }

    [Fact]
    public void ABodyThatIsCarriedOffIsNotMissedLater()
    {
        SoldierData body = AddSoldier();
        _proxy.RoleDie(body, false);
        _proxy.RemoveRole(body);
        _game.Get<StageProxy>().Time = 2;
        _proxy.RemoveBody();
        Assert.Empty(_game.Complaints);
    }

    [Fact]
    public void PowerFollowsTheCurveAndNeverFails()
    {
        SoldierData soldier = AddSoldier();

        // 2^(ln(x)^0) = 2, whatever x is; a strength below 1 has no positive logarithm
        foreach (fix maxHp in new fix[] { 500, fix.One, fix.Half })
        {
            soldier.BaseAttribute.MaxHp = maxHp;
            _proxy.UpdatePower(soldier);
            Assert.Equal(2f, soldier.PowerFormula.TotalPower, 0.0001f);
        }
        soldier.BaseAttribute.MaxHp = 0;
        _proxy.UpdatePower(soldier);
        Assert.Equal(fix.Zero, soldier.PowerFormula.TotalPower);
    }

    [Fact]
    public void MonstersGetTheirShareOfThePower()
    {
        using var game = new TestGame(
            ("Monster", MonsterRow(9201, "350,1280", "0,0") + "\n" + MonsterRow(9202, "350,1280", "500000,8000000")),
            ("PropertyScaling", "91|1500|2000|49,50|0"));
        RoleManager manager = game.Get<RoleProxy>().Manager;

        MonsterData scaled = manager.AddMonsterData(1, 9201, 1_000_000, 91)!;
        Assert.Equal(((fix)1200, (fix)300, (fix)50), (scaled.Hp, scaled.Attribute.Damage, scaled.Attribute.Armor));
        MonsterData fixedStrength = manager.AddMonsterData(2, 9202, 1_000_000, 91)!;
        Assert.Equal(((fix)8000, (fix)500, fix.Zero), (fixedStrength.Hp, fixedStrength.Attribute.Damage, fixedStrength.Attribute.Armor));

        scaled.Attribute.DecDamage = fix.Half;
        manager.AddMonsterPropertyScaling(scaled, 91);
        Assert.Equal(((fix)1800, (fix)600, fix.Zero), (scaled.Hp, scaled.Attribute.Damage, scaled.Attribute.DecDamage));
        Assert.Equal((fix)1200, scaled.BaseAttribute.MaxHp);
    }

    [Fact]
    public void DressesGiveHeroesTheirSkin()
    {
        using var game = new TestGame(("DressItemDef", "91|icon|9001|golden"));
        RoleManager manager = game.Get<RoleProxy>().Manager;

        Assert.Equal("golden", manager.GetSkin(9001, [5000, 91]));
        Assert.Null(manager.GetSkin(9002, [91]));
        Assert.Null(manager.GetSkin(9001, null));
    }

    [Fact]
    public void StuckUnitsTryOneWayPointAfterTheOther()
    {
        SoldierData soldier = AddSoldier();
        fix3[] points = [new(10, 0, 0), new(4, 0, 0), fix3.zero, new(-4, 0, 0)];

        Assert.Equal(1, _proxy.FindNearestWayPointIndex(soldier, points, true));
        Assert.False(_proxy.CheckAndUpdateStuckStatus(soldier, points));
        _game.Get<StageProxy>().Time = 1;
        Assert.True(_proxy.CheckAndUpdateStuckStatus(soldier, points));
        soldier.Position = new fix3(2, 0, 0);
        _game.Get<StageProxy>().Time = 2;
        Assert.False(_proxy.CheckAndUpdateStuckStatus(soldier, points));
    }

    private HeroData? AddHero(int attributes, int soldierAttributes) =>
        _proxy.AddHero(9001, false, attributes, 1, 1, 9101, soldierAttributes, 1, null, true, 0);

    private SoldierData AddSoldier() => _proxy.AddSoldier(9101, false, 0, fix3.zero, 0, 1)!;

    private List<uint> WalkIds()
    {
        var ids = new List<uint>();
        foreach (RoleData role in _proxy.Manager.RoleDic.Values)
            ids.Add(role.Id);
        return ids;
    }

    private static (fix, fix, fix) Strength(Properties attribute) => (attribute.MaxHp, attribute.Damage, attribute.CriticalChange);

    private static CsAttrAtom Atom(int id, long value) => new() { Id = id, Value = value };

    private static string MonsterRow(int id, string rates, string fixedStrength) =>
        $"{id}|0|test|0|400|1000,900|500|400|1.1|1000|1000|200|0|0|0|0||||{rates}|{fixedStrength}|||5||0||0|10000|0||||||0|0|0";
}
