using CSCommon.UnitsAI;

namespace Ombrel.Simulation.Tests.Troops;

public class UnitFightTests
{
    private readonly TroopField _field = new();
    private readonly TroopData _troop;
    private readonly TroopData _enemy;
    private readonly HeroData _hero;

    public UnitFightTests()
    {
        _troop = _field.Troop(1, 1, TroopField.At(20, 20), 0);
        _enemy = _field.Troop(2, 2, TroopField.At(21, 20), 0);
        _hero = _troop.Heroes[0];
        _troop.Target = _enemy;
        _troop.IsAttacking = true;
        _troop.IsControlByAI = _enemy.IsControlByAI = true; // nobody decides for them
        _enemy.Heroes[0].Attribute.MaxHp = _enemy.Heroes[0].Hp = 100000;

        // A second of cooldown after a second of animation.
        _hero.AttackData = SkillRow.Record(SkillRow.Attack(1, (11, "1000"), (18, "attack,1,1000"), (73, "8")));
    }

    // The cooldown takes up what attack speed saves; beyond that the animation runs faster.
    [Theory]
    [InlineData(0, 1, new[] { 1, 21, 41 })]
    [InlineData(1, 1, new[] { 1, 11, 21, 31, 41 })]
    [InlineData(3, 0.5, new[] { 1, 6, 11, 16, 21, 26, 31, 36, 41 })]
    public void AttacksFollowCooldownAnimationAndAttackSpeed(int attackSpeed, double speedFactor, int[] expected)
    {
        _hero.Attribute.AttackSpeed = attackSpeed;
        _field.Game.Get<UnitsAIProxy>().StartFight(_hero);

        List<int> attacks = [];
        for (int step = 1; step <= 45; step++)
        {
            fix last = _hero.LastAttackTime;
            Step();
            if (_hero.LastAttackTime != last)
                attacks.Add(step);
        }

        Assert.Equal(expected, attacks);
        Assert.Equal((fix)speedFactor, _hero.SpeedFactor);
    }

    [Fact]
    public void AUnitWalksIntoReachAndATauntedOneFightsOnWithoutItsTroop()
    {
        _enemy.Heroes[0].Position = TroopField.At(26, 20);
        _field.Game.Get<UnitsAIProxy>().StartFight(_hero);
        Step();
        Assert.False(_hero.IsStatic);
        Limited.While(() => _hero.LastAttackTime == fix.Zero, Step);
        Assert.InRange((double)(_enemy.Heroes[0].Position - _hero.Position).length, 1, 1.5);

        _hero.IsTaunt = true;
        _hero.TauntSourceRole = _enemy.Heroes[0];
        _field.Troops.ExitFightState(_troop);
        fix before = _hero.LastAttackTime;
        for (int i = 0; i < 25; i++)
            Step();
        Assert.True(_hero.LastAttackTime > before);

        _hero.IsTaunt = false;
        before = _hero.LastAttackTime;
        for (int i = 0; i < 25; i++)
            Step();
        Assert.Null(_hero.Target);
        Assert.True(_hero.LastAttackTime - before < 3);
    }

    // Without its arguments the way to find a target can't be made.
    [Fact]
    public void ASkillThatCannotSeekTargetsIsReportedOnceAndHoldsNobodyUp()
    {
        _hero.SkillData = SkillRow.Record(SkillRow.Of(77, (6, "2")));
        TroopData last = _field.Troop(3, 3, TroopField.At(30, 20), 0);

        Step();
        Step();

        Assert.False(_hero.IsEnemyInRange);
        Assert.Single(_field.Game.Complaints, text => text.Contains("77 没有寻敌配置"));
        Assert.NotNull(last.Target);
    }

    private void Step()
    {
        _field.Stage.Time += LogicFrame.FrameIntervalF;
        _field.Game.Step();
    }
}
