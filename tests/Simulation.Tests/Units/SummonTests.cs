/*
 * Tests how summoned heroes land, expire, are purged and count as kills. xUnit builds a new
 * instance for each test, so the constructor gives each one its own game with a caster at (20, 0,
 * 20), and Dispose ends that game. Time comes from two sources: Update receives the step that
 * brings a pending summon down, while life times run against the stage's Time, which the test sets
 * itself. Tests that need units already on the field register them through Summoned and skip the
 * flight.
 */
using CSCommon.GroupAdapter;

namespace Ombrel.Simulation.Tests.Units;

public sealed class SummonTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly RoleProxy _proxy;
    private readonly SummonedHeroManager _summons;
    private readonly StageProxy _stage;
    private readonly HeroData _caster;

    public SummonTests()
    {
        _proxy = _game.Get<RoleProxy>();
        _summons = _proxy.summonedHeroManager;
        _stage = _game.Get<StageProxy>();
        _game.Get<GameStateProxy>().IsFinished = false;
        _game.Get<MapProxy>().EnterScene(1002);
        _game.Get<GroupAdapterProxy>().UpdateMapSize(new fix2(60, 60));
        _caster = AddHero(new fix3(20, 0, 20));
        _caster.Attribute.MaxHp = 1000;
        _caster.Attribute.Damage = 100;
        _caster.Hp = 1000;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ASummonLandsAfterDelayAndFlightWithItsShareOfStrength()
    {
        _summons.Summon(new SummonedHeroManager.PendingSummon(new fix3(22, 0, 20), _caster, 1003)
        {
            Delay = 1,
            RemainingTime = 2,
            LifeTime = 10,
            InheritDamage = fix.Half,
            InheritSummonerAttributes = true,
        });

        // The steps add up to 2, which is RemainingTime alone: Delay lies within it and is not
        // added on top. One epsilon short of 2 the hero must still be missing.
        _summons.Update(1);
        _summons.Update(1 - fix.Epsilon);
        Assert.Null(_proxy.Manager.GetRoleBySerialNumber(1003));

        _summons.Update(fix.Epsilon);
        var summoned = (HeroData)_proxy.Manager.GetRoleBySerialNumber(1003)!;
        // Damage is 100 * 0.5 = 50, while health comes over undivided.
        Assert.Equal(((fix)50, (fix)1000, (fix)1000), (summoned.Attribute.Damage, summoned.MaxHp, summoned.Hp));
        Assert.Equal((true, _caster.Id, _caster.Group!.Camp), (summoned.IsSummoned, summoned.SummonerId, summoned.Group!.Camp));
        Assert.Equal([(TroopData)summoned.Group], ((TroopData)_caster.Group).ChildTroopData);

        // Enemies find it where it landed.
        TroopData enemy = _game.Get<TroopsProxy>().AddTroop(false, _stage.AllocMemoryId(), "", "", null, 2, new fix3(24, 0, 20), 0);
        // The summon at x 22 is 1 away from the searched point, the caster at x 20 is 3 away.
        Assert.Equal(summoned.Group, _game.Get<GroupAdapterProxy>().FindNearestGroup(false, enemy, new fix3(23, 0, 20), 2));

        // Life ends at 10 + 5 = 15 on the stage's clock. Update(0) passes no time, so the stage's
        // Time decides.
        _summons.SetLifeTime(summoned, 5, isAdditive: true);
        _stage.Time = 15 - fix.Epsilon;
        _summons.Update(0);
        Assert.False(summoned.IsDead);
        _stage.Time = 15;
        _summons.Update(0);
        Assert.True(summoned.IsDead);
        Assert.False(_summons.IsSummonedUnit(summoned));
    }

    [Fact]
    public void EachPurgeKillsOneAndStopsCountingAnother()
    {
        HeroData[] units = Enumerable.Range(0, 5).Select(_ => Summoned(lifeTime: 10)).ToArray();

        _summons.PurgeOldUnitsSummonedBy(_caster, 2);

        // With five units and a limit of 2, indexes 0 and 2 die; 1, 3 and 4 live on and stay
        // registered, so three are left.
        Assert.Equal([true, false, true, false, false], units.Select(unit => unit.IsDead));
        Assert.Equal([false, true, false, true, true], units.Select(_summons.IsSummonedUnit));

        // A dead summoner takes the remaining units along at the next update.
        _caster.Hp = 0;
        _summons.Update(0);
        Assert.All(units, unit => Assert.True(unit.IsDead));
    }

    [Fact]
    public void WhoFellInCombatDiesOnlyOnce()
    {
        int deaths = 0;
        _game.Facade.AddEventListener(MEventType.RoleDie, _ => deaths++, 0);
        HeroData[] fallen = [Summoned(lifeTime: 10), Summoned(lifeTime: 10)];
        foreach (HeroData unit in fallen)
            _summons.Kill(unit);

        // Neither the purge nor the update may raise RoleDie again for units that Kill has already
        // finished.
        _summons.PurgeOldUnitsSummonedBy(_caster, 1);
        _summons.Update(0);
        Assert.Equal(2, deaths);
        Assert.DoesNotContain(fallen, _summons.IsSummonedUnit);
    }

    [Fact]
    public void WhoKillsASummonedHeroHasKilledATroop()
    {
        HeroData unit = Summoned(lifeTime: 10);
        unit.IsSummoned = true;
        HeroData killer = AddHero(new fix3(24, 0, 25));
        var troop = (TroopData)killer.Group!;
        // KillCount accumulates, so the summoned unit brings it to 1 and the caster then to 2.
        Assert.Equal([1, 2], new[] { unit, _caster }.Select(Kill));

        int Kill(HeroData hero)
        {
            _game.Get<FightProxy>().Calculator.TakeDamage(
                hero, fix.MaxValue, killer, FightCalculator.DamageType.Skill, false, true, OtherDamageType.None, 0, null, false);
            Assert.True(hero.IsDead);
            return troop.KillCount;
        }
    }

    [Fact]
    public void NothingOfABattleOutlivesIt()
    {
        HeroData unit = Summoned(lifeTime: 10);
        _summons.Summon(new SummonedHeroManager.PendingSummon(fix3.one, _caster, 1003));

        _summons.Clear();
        // After Clear even a limit of 0 finds nobody to kill, and the waiting summon does not
        // land.
        _summons.PurgeOldUnitsSummonedBy(_caster, 0);
        _summons.Update(1);

        Assert.False(unit.IsDead);
        Assert.Null(_proxy.Manager.GetRoleBySerialNumber(1003));
    }

    private HeroData Summoned(fix lifeTime)
    {
        HeroData hero = AddHero(new fix3(25, 0, 25));
        hero.Hp = 1;
        _summons.AddSummonedUnit(hero, lifeTime, _caster);
        return hero;
    }

    private HeroData AddHero(fix3 position)
    {
        // Each hero gets a troop of its own, so the killer's KillCount starts apart from the
        // caster's troop.
        TroopsProxy troops = _game.Get<TroopsProxy>();
        TroopData troop = troops.AddTroop(false, _stage.AllocMemoryId(), "", "", null, 1, position, 0);
        return troops.AddHero(troop, 1001, 0, 1, 1, 0, 2001, 1, 0, null, 0, position, null)!;
    }
}
