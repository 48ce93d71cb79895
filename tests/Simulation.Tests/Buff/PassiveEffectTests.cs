using CSCommon.PassiveImpact.Data;
using CSCommon.UnitsAI;
using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace Ombrel.Simulation.Tests.Buff;

/// <summary>Passive effects of a hero that fights another one.</summary>
public sealed class PassiveEffectTests : IDisposable
{
    private const int Mark = 8001;
    private const int EveryThird = 1;
    private const int Immune = 2;
    private const int Cooled = 3;
    private const int AgainWhenRemoved = 4;
    private const int Chance = 5;
    private const int SameTarget = 6;
    private const int Healing = 7;
    private const int RandomBuffs = 8;
    private const int Cleansing = 9;
    private const int NoneAfterAnother = 10;
    private const int HealingAnybody = 11;

    /// <summary>Weakens, too; a second one takes the place of the first.</summary>
    private const int Stun = 8003;

    private readonly TroopField _field = new(
        ("Buff", string.Join('\n', BuffRow.Of(Mark, 900000, (38, "2"), (8, "1")), BuffRow.Of(Mark + 1, 900000),
            BuffRow.Of(Stun, 1000, (8, "1"), (31, "3"), (33, "48,-5"), (40, "3")))),
        ("PassiveImpact", string.Join('\n',
            BuffRow.Effect(EveryThird, TriggerEnum.Attack, AddMark, (5, "5,3")),
            BuffRow.Effect(Immune, TriggerEnum.AddBuff, "7000,2000"),
            BuffRow.Effect(Cooled, TriggerEnum.KillTroop, AddMark, (6, "0,3000")),
            BuffRow.Effect(AgainWhenRemoved, TriggerEnum.BuffRemoved, "26000,8001000", (2, "8001")),
            BuffRow.Effect(Chance, TriggerEnum.KillTroop, AddMark, (7, "50")),
            BuffRow.Effect(SameTarget, TriggerEnum.Attack, AddMark, (5, "8,2")),
            BuffRow.Effect(Healing, TriggerEnum.KillTroop, "2000,500,1000,9000"),
            BuffRow.Effect(HealingAnybody, TriggerEnum.BulletDestroy, "2000,500,23000,9000"),
            BuffRow.Effect(Cleansing, TriggerEnum.AddBuff, "26000,8003000", (2, "8003")),
            BuffRow.Effect(NoneAfterAnother, TriggerEnum.BuffRemoved, "26000,8003000", (2, "8003")),
            BuffRow.Effect(RandomBuffs, TriggerEnum.KillTroop, "15000,2000,9000,8001000,1000,1000,9000,8002000,1000,3000"))));

    // Buff 8001 of level 1 for the unit itself.
    private const string AddMark = "3000,9000,8001000,1000";

    private readonly TroopData _troop;
    private readonly TroopData _enemy;
    private readonly HeroData _hero;
    private readonly PassiveImpactProxy _effects;
    private readonly BuffManager _buffs;

    public PassiveEffectTests()
    {
        _troop = _field.Troop(101, 1, TroopField.At(20, 20), 2);
        _enemy = _field.Troop(102, 2, TroopField.At(21, 20), 0);
        _hero = _troop.Heroes[0];
        _troop.Target = _enemy;
        _troop.IsAttacking = true;
        _troop.IsControlByAI = _enemy.IsControlByAI = true; // nobody decides for them
        _enemy.Heroes[0].Attribute.MaxHp = 100000;
        _enemy.Heroes[0].Hp = 100000;
        _effects = _field.Game.Get<PassiveImpactProxy>();
        _buffs = _field.Game.Get<BuffProxy>().Manager;
    }

    private int Marks => _buffs.GetBuff(_hero.Id)?.Count(buff => buff.Id == Mark) ?? 0;

    public void Dispose() => _field.Dispose();

    [Theory]
    [InlineData(EveryThird, new[] { 3, 6, 9 })]
    [InlineData(SameTarget, new[] { 3, 4, 5, 6, 7, 8, 9 })]
    public void AnEffectCountsTheAttacks(int effect, int[] expected)
    {
        Register(effect);
        _hero.AttackData = SkillRow.Record(SkillRow.Attack(1, (11, "1000"), (18, "attack,1,1000"), (73, "8")));
        _field.Game.Get<UnitsAIProxy>().StartFight(_hero);

        List<int> fired = [];
        int attacks = 0;
        Limited.While(() => attacks < 9, () =>
        {
            fix last = _hero.LastAttackTime;
            int marks = Marks;
            Step();
            if (_hero.LastAttackTime != last)
                attacks++;
            if (Marks != marks)
                fired.Add(attacks);
        });

        Assert.Equal(expected, fired);
    }

    // A chance between 1 and 99 takes one number, also when it fails.
    [Theory]
    [InlineData(Cooled, 0)]
    [InlineData(Chance, 1)]
    public void OnlyARealChanceDrawsANumber(int effect, int draws)
    {
        Register(effect);
        FixRandom random = _field.Game.Facade.LogicFrame.Random;
        random.Reinitialise(7);
        Fire();

        var expected = new FixRandom(7);
        for (int i = 0; i < draws; i++)
            expected.Next();
        Assert.Equal(expected.Next(), random.Next());
    }

    [Fact]
    public void ACooldownHoldsAnEffectBack()
    {
        Register(Cooled);
        List<int> marks = [];
        foreach (int tenths in new[] { 100, 129, 130 })
        {
            _field.Stage.Time = (fix)tenths / 10;
            Fire();
            marks.Add(Marks);
        }
        Assert.Equal([1, 1, 2], marks);
    }

    [Fact]
    public void AnEffectKeepsOffAKindOfBuff()
    {
        Register(Immune);
        Give(Mark);
        Give(Mark + 1);

        Assert.Equal(0, Marks);
        Assert.Equal(0, _troop.DeBuffCount);
        Assert.True(_buffs.IsContainBuff(_hero.Id, Mark + 1));
    }

    // The end of one removes the others, each of which tells of its end in turn.
    [Fact]
    public void ABuffEndsOnceThoughItsEndRemovesItAgain()
    {
        Register(AgainWhenRemoved);
        for (int i = 0; i < 3; i++)
            Give(Mark);
        Assert.Equal(3, _troop.DeBuffCount);

        _field.Game.Get<BuffProxy>().RemoveBuff(_buffs.GetBuff(_hero.Id)![1], true);

        Assert.Equal(0, Marks);
        Assert.Equal(0, _troop.DeBuffCount);
    }

    [Theory]
    [InlineData(Cleansing)]
    [InlineData(NoneAfterAnother)]
    public void ABuffThatIsTakenOffWhileItComesLeavesNothing(int effect)
    {
        fix damage = _hero.Attribute.Damage;
        Register(effect);
        Give(Stun);
        Give(Stun);
        Assert.Equal((false, damage, 0), (_hero.IsStun, _hero.Attribute.Damage, _troop.DeBuffCount));

        _effects.Manager.RemovePassiveImpact(_troop, _hero);
        Give(Stun);
        Assert.Equal((true, damage - 5, 1), (_hero.IsStun, _hero.Attribute.Damage, _troop.DeBuffCount));
    }

    [Fact]
    public void HealingReachesBothKindsOfUnitsThatItNames()
    {
        Register(Healing);
        foreach (RoleData role in _troop.GetAllRoles().ToList())
        {
            role.Attribute.MaxHp = 100;
            role.Attribute.Damage = 40;
            role.Hp = 10;
        }
        Fire();

        Assert.Equal([50, 30, 30], _troop.GetAllRoles().Select(role => role.HpForLua));
    }

    // The bullet's own effect: it may end when nobody of the troop lives.
    [Fact]
    public void ABulletOfAFallenTroopHealsNobody()
    {
        HeroData shooter = _enemy.Heroes[0];
        PassiveImpactData effect = _effects.Manager.GetPassiveImpactConfig(HealingAnybody)!;
        effect.Owner = shooter;
        _field.Game.Kill(_enemy);
        FixRandom random = _field.Game.Facade.LogicFrame.Random;
        random.Reinitialise(3);
        _effects.DoImpact(_enemy, shooter, null, null, null, effect);
        Assert.True(shooter.IsDead);

        var expected = new FixRandom(3);
        expected.Next();
        Assert.Equal(expected.Next(), random.Next());
    }

    [Fact]
    public void EachOfTheRandomBuffsTakesOneDraw()
    {
        Register(RandomBuffs);
        FixRandom random = _field.Game.Facade.LogicFrame.Random;
        random.Reinitialise(3);
        Fire();

        var expected = new FixRandom(3);
        int marks = Enumerable.Range(0, 2).Count(_ => expected.NextInt(0, 4) == 0);
        Assert.Equal(marks, Marks);
        Assert.Equal(2, _buffs.GetBuff(_hero.Id)!.Count);
        Assert.Equal(expected.Next(), random.Next());
    }

    private void Register(int effect) => _effects.Manager.AddPassiveImpact(_troop, _hero, [effect], null, null);

    private void Fire() => _effects.TestTrigger(_troop, _hero, null, TriggerEnum.KillTroop);

    private void Give(int buff) =>
        _field.Game.Get<BuffProxy>().AddBuff(_enemy.Heroes[0], _hero, CSCommon.Buff.Data.BuffData.TargetEnum.Target, buff, 1, 0);

    private void Step()
    {
        _field.Stage.Time += LogicFrame.FrameIntervalF;
        _field.Game.Step();
    }
}
