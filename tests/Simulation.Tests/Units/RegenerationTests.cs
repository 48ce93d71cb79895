using CSCommon.Skill;

namespace Ombrel.Simulation.Tests.Units;

public sealed class RegenerationTests : IDisposable
{
    private readonly TestGame _game = new(("Misc", "15|5000,1000,2000\n91|2000"));
    private readonly RoleProxy _proxy;
    private readonly TroopData _troop;
    private readonly HeroData _hero;

    public RegenerationTests()
    {
        _game.Get<GameStateProxy>().IsFinished = false;
        _game.Get<MapProxy>().EnterScene(1002);
        _proxy = _game.Get<RoleProxy>();
        TroopsProxy troops = _game.Get<TroopsProxy>();
        _troop = troops.AddTroop(false, 100001, "", "", null, 1, new fix3(30, 0, 30), 0);
        _hero = troops.AddHero(_troop, 1001, 0, 1, 1, 0, 2001, 1, 0, null, 0, null, null)!;
        _hero.Attribute.MaxHp = 1000;
        _hero.Hp = 500;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void HealingWaitsForTheDelayThenForEachInterval()
    {
        Assert.Equal([(59, 520), (69, 540)], HealingSteps(75));

        _proxy.HpRegenerator.Reset(_troop);
        _hero.Attribute.EnhanceHeal = fix.Half;
        Assert.Equal([(59, 570)], HealingSteps(65));
    }

    [Fact]
    public void AngerComesBackUpToTheCostOfTheSkill()
    {
        _hero.SkillData = _game.Get<SkillProxy>().Manager.GetSkillConfig(6001);
        _hero.MaxAnger = _hero.SkillData!.CostAnger;
        _hero.Attribute.RecoverAnger = 15;
        _hero.Attribute[Properties.Property.RecoverAngerPersent] = fix.One / 4;

        foreach (int expected in new[] { 40, 80, 120, 120 })
        {
            _proxy.AngerRegenerator.Update(1);
            Assert.Equal((fix)expected, _hero.Anger);
        }
    }

    [Fact]
    public void IdleHeroesLoseAngerAndFightingOnesKeepIt()
    {
        _hero.Anger = 5;
        _proxy.AngerReleaser.Add(_hero);

        _proxy.AngerReleaser.Update(fix.Half);
        _troop.IsAttacking = true;
        _proxy.AngerReleaser.Update(5);
        Assert.Equal((fix)5, _hero.Anger);

        _troop.IsAttacking = false;
        _proxy.AngerReleaser.Update(fix.Half);
        Assert.Equal((fix)3, _hero.Anger);

        _proxy.AngerReleaser.Remove(_hero);
        _proxy.AngerReleaser.Update(5);
        Assert.Equal((fix)3, _hero.Anger);
    }

    private List<(int Step, int Hp)> HealingSteps(int steps)
    {
        var healed = new List<(int, int)>();
        for (int step = 1; step <= steps; step++)
        {
            fix before = _hero.Hp;
            _proxy.HpRegenerator.Update(LogicFrame.FrameIntervalF);
            if (_hero.Hp != before)
                healed.Add((step, _hero.HpForLua));
        }
        return healed;
    }
}
