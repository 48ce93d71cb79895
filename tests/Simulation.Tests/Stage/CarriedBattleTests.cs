namespace Ombrel.Simulation.Tests.Stage;

/// <summary>Fights that begin with what earlier ones left, and report what they leave.</summary>
public sealed class CarriedBattleTests : IDisposable
{
    private readonly TestGame _game = new(
        ("SandTableProperty", "7|1500|2000|500\n8|1000|1000|1000"),
        ("ClanBrawlProperty", "7|1500|2000\n8|1000|1000"),
        ("ClanBrawlRound", "2|250|2"),
        ("Misc", "259|6000\n100|6000"));

    private readonly BattleDriver _driver;

    public CarriedBattleTests() => _driver = new BattleDriver(_game.Facade);

    public void Dispose() => _game.Dispose();

    private List<TroopData> Troops => _game.Get<TroopsProxy>().Manager.Troops;

    private void Enter(string sample, Action<CsPworldEnterRes> change)
    {
        CsPworldEnterRes response = BattleDriver.Sample(sample);
        change(response);
        _driver.Enter(response);
    }

    /// <summary>A hero of each side, 5000 hit points and 350 damage without its side's strength.</summary>
    [Theory]
    [InlineData("sand-table", 7, 8, 7500, 700, 5000)]
    [InlineData("sand-table", 8, 7, 5000, 350, 7500)]
    [InlineData("clan-brawl", 7, 7, 7500, 700, 5000)]
    public void SidesFightWithTheStrengthTheServerSent(string sample, int attack, int defence, int health, int damage, int enemyHealth)
    {
        Enter(sample, response =>
        {
            if (response.Smash != null)
                response.Smash = new() { AtkEnergy = attack };
            else
                response.Sandbox = new() { AtkEnergy = attack, DefEnergy = defence };
            response.Players[0].Info.HeroInfo.Clear();
        });
        HeroData mine = Troops[0].Heroes[0], enemy = Troops[2].Heroes[0];
        Assert.Equal((health, damage), (fix.FloorToInt(mine.BaseAttribute.MaxHp), fix.FloorToInt(mine.BaseAttribute.Damage)));
        Assert.Equal(enemyHealth, fix.FloorToInt(enemy.BaseAttribute.MaxHp));

        _game.Kill(Troops[0]);
        CsPworldClanCityHero fallen = Attackers()[0];
        Assert.Equal((0, 5000), (fallen.HeroHp, fallen.HeroOriginalMaxHp));
    }

    private IList<CsPworldClanCityHero> Attackers()
    {
        _game.Get<StageProxy>().TimeUp();
        return _driver.Result.Sandbox is { } sandbox ? sandbox.AtkHeroInfo : _driver.Result.ClanSmash.AtkHeroInfo;
    }

    [Theory]
    [InlineData("sand-table", 8, 500, 3, 3)]
    [InlineData("clan-brawl", 8, 2000, 3, 5)]
    [InlineData("clan-brawl", 8, 2000, 5, 6)]
    public void HeroesBringTheirWounds(string sample, int strength, int health, int soldiers, int soldiersNow)
    {
        Enter(sample, response =>
        {
            response.Players[0].Info.HeroInfo.Clear();
            response.Players[0].Info.HeroInfo.Add(new CsPworldClanCityHero { HeroId = 1001, HeroHp = health, SoldierNum = soldiers });
            if (response.Smash != null)
                response.Smash = new() { AtkEnergy = strength, Rounds = 1 };
            else
                response.Sandbox = new() { AtkEnergy = strength, DefEnergy = strength };
        });
        HeroData hero = Troops[0].Heroes[0];
        int expected = sample == "sand-table" ? fix.FloorToInt(hero.MaxHp / 2) : 2000 + fix.FloorToInt(hero.MaxHp / 4);
        Assert.Equal(expected, hero.HpForLua);
        Assert.Equal(soldiersNow, CarriedHeroes.CountSoldiers(Troops[0], hero));
        Assert.Equal(Troops[0].Heroes[1].MaxHp, Troops[0].Heroes[1].Hp);
    }

    [Theory]
    [InlineData("sand-table", true)]
    [InlineData("clan-brawl", false)]
    public void EveryUnitOfASideHasItsBuffs(string sample, bool defenderToo)
    {
        Enter(sample, response =>
        {
            if (response.Smash != null)
                response.Smash = new() { AtkEnergy = 8, AtkBuffs = { 100801 } };
            else
                response.Sandbox = new() { AtkEnergy = 8, DefEnergy = 8, AtkBuffs = { 100801 }, DefBuffs = { 100801 } };
        });
        foreach (TroopData troop in Troops)
        {
            bool expected = troop.Camp == Config.BlueCamp || defenderToo;
            Assert.All(troop.GetAllRoles(), role => Assert.Equal(expected, _game.Get<BuffProxy>().Manager.IsContainBuff(role.Id, 1008)));
        }
    }

    [Fact]
    public void TheResultCountsWhatTheCityCost()
    {
        Enter("sand-table", response => response.Sandbox = new() { AtkEnergy = 8, DefEnergy = 8 });
        _game.Kill(Troops[0]);
        _game.Kill(Troops[2]);
        Assert.False(_driver.IsFinished);
        _game.Kill(Troops[3]);
        CsPworldLeaveSandbox result = _driver.Result.Sandbox;
        Assert.Equal((100001u, 100001u), (result.WinUin, result.Rounds[0].WinUin));
        Assert.Equal((2, 12), (result.AtkDiedHeros, result.AtkDiedSoliders));
        Assert.Equal((4, 24), (result.DefDiedHeros, result.DefDiedSoliders));
        Assert.Equal([(0, 0), (0, 0), (1000, 6), (1000, 6)], result.AtkHeroInfo.Select(hero => (hero.HeroHp, hero.SoldierNum)));
        Assert.Equal(0, result.AtkStates.CurrentFightings[0]);
        Assert.Equal(result.AtkStates.TotalFightings[1], result.AtkStates.CurrentFightings[1]);
    }

    [Fact]
    public void NobodyWinsByTime()
    {
        Enter("clan-brawl", _ => { });
        _game.Get<StageProxy>().TimeUp();
        Assert.Equal(0u, _driver.Result.ClanSmash.WinUin);
        Assert.Equal(4, _driver.Result.ClanSmash.AtkHeroInfo.Count);
    }

    [Fact]
    public void ALineupsFirstMeasurementIsItsFullStrength()
    {
        var state = new CsPworldClanSmashPworldState { TotalFightings = { 5000, 1 }, CurrentFightings = { 4500 } };
        LineupStrength.Reserve(state, 3);
        Assert.Equal([5000, 1, 1], state.TotalFightings);
        Assert.Equal([4500, 1, 1], state.CurrentFightings);
        long[] measured = [4000, 3000, 2000];
        for (int i = 0; i < measured.Length; i++)
            LineupStrength.Record(state, i, measured[i]);
        Assert.Equal([5000, 3000, 2000], state.TotalFightings);
        Assert.Equal([4000, 3000, 2000], state.CurrentFightings);
        LineupStrength.Record(state, 0, 6000);
        LineupStrength.Record(state, 1, 500);
        Assert.Equal([5000, 500, 2000], state.CurrentFightings);
    }
}
