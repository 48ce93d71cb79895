namespace Ombrel.Simulation.Tests.Buff;

/// <summary>Buffs in a battle of two troops that stand far from each other, looked at frame by frame.</summary>
public sealed class BuffBattleTests : IDisposable
{
    private const int Burn = 8001;
    private const int Stun = 8002;
    private const int LongStun = 8003;
    private const int Armed = 8004;
    private const int Shield = 8005;
    private const int Bound = 8006;
    private const int Slow = 8007;
    private const int Fear = 8008;
    private const int Explosive = 8009;
    private const int Health = 8010;
    private const int Ablaze = 8011;
    private const int ControlStun = 8012;
    private const int ThreeAttacks = 8013;
    private const int TwoAttacks = 8014;
    private const int Giant = 8015;
    private const int Rooted = 8016;
    private const int Spinning = 8017;
    private const int Freezing = 8018;
    private const int Plates = 8019;

    private readonly TroopField _field = new(("Buff", string.Join('\n',
        BuffRow.Of(Burn, 3000, (12, "1000"), (17, "1000,-100"), (8, "1"), (38, "1")),
        BuffRow.Of(Stun, 1000, (31, "3")),
        BuffRow.Of(LongStun, 2000, (31, "3")),
        BuffRow.Of(Armed, 1000, (33, "48,50;49,7")),
        BuffRow.Of(Shield, 1000, (39, "1000,500000"), (38, "3")),
        BuffRow.Of(Bound, 9000, (41, "1"), (33, "48,50")),
        BuffRow.Of(Slow, 1000, (6, "1"), (15, "-500")),
        BuffRow.Of(Fear, 1000, (31, "4")),
        BuffRow.Of(Explosive, 9000, (10, "30000,0")),
        BuffRow.Of(ThreeAttacks, 9000, (44, "1,1,1")),
        BuffRow.Of(TwoAttacks, 9000, (44, "1,1")),
        BuffRow.Of(Giant, 1000, (6, "1"), (18, "500")),
        BuffRow.Of(Rooted, 1000, (6, "1"), (31, "9")),
        BuffRow.Of(Ablaze, 9000, (9, "1")),
        BuffRow.Of(Plates, 1000, (6, "1306"), (45, "3"), (46, "3,1306;2,1213;1,1207")),
        BuffRow.Of(Spinning, 9000, (10, "30000,0"), (18, "500"), (19, "90000"), (43, "1")),
        BuffRow.Of(Freezing, 9000, (9, "2"), (11, "2"), (18, "500"), (19, "90000"), (37, "1000,8004000,1000"), (43, "1")),
        BuffRow.Of(ControlStun, 1000, (31, "3"), (38, "5")),
        BuffRow.Of(Health, 1000, (34, "47,1000,0,0,1")))),
        ("Misc", "78|2000,3000\n187|10000,4000\n190|1000,800,500\n192|0,0"));

    private readonly TroopData _troop;
    private readonly HeroData _giver;
    private readonly HeroData _hero;
    private readonly BuffProxy _buffs;

    public BuffBattleTests()
    {
        _troop = _field.Troop(101, 1, TroopField.At(10, 20), soldiers: 3);
        _giver = _field.Troop(102, 2, TroopField.At(50, 20), soldiers: 0).Heroes[0];
        _hero = _troop.Heroes[0];
        _hero.Attribute.MaxHp = 1000;
        _hero.Hp = 1000;
        _giver.Attribute.Damage = 200;
        _buffs = _field.Game.Get<BuffProxy>();
        _troop.IsControlByAI = ((TroopData)_giver.Group!).IsControlByAI = true; // nobody decides for them
    }

    public void Dispose() => _field.Dispose();

    [Fact]
    public void AnEffectGoesWithTheLastBuffThatShowsIt()
    {
        int removed = 0;
        _field.Game.Facade.AddEventListener(MEventType.RemoveEffect, _ => removed++, 0);
        Give(Slow);
        Give(Giant);
        _buffs.RemoveBuff(_hero, Slow);
        Assert.Equal(0, removed);
        _buffs.RemoveBuff(_hero, Giant);
        Assert.Equal(1, removed);
        // Nothing holds a hero, and nothing shows that it should.
        Give(Rooted);
        Give(Slow);
        _buffs.RemoveBuff(_hero, Slow);
        Assert.Equal(2, removed);
        // A shield that no hit has reached shows the sign of all its hits.
        Give(Plates);
        Give(Plates);
        _buffs.RemoveBuff(_buffs.Manager.GetBuff(_hero.Id)![^1], true);
        Assert.Equal(2, removed);
    }

    [Fact]
    public void TheSignOfTheHitsThatAShieldStillTakesGoesWithIt()
    {
        List<int> shown = [];
        MEventType.EffectParamClass effect = MEventType.EffectParam;
        _field.Game.Facade.AddEventListener(MEventType.AddEffect, _ => shown.Add(effect.EffectId), 0);
        _field.Game.Facade.AddEventListener(MEventType.RemoveEffect, _ => shown.Remove(effect.EffectId), 0);
        Give(Plates);
        Give(Burn);
        _buffs.RemoveBuff(_hero, Burn);
        Assert.Contains(1213, shown);
        Step(10);
        Assert.DoesNotContain(1213, shown);
    }

    [Fact]
    public void DamageOverTimeHitsAtOnceAndAtEachIntervalButNotWhenItEnds()
    {
        Give(Burn);

        List<(int Step, int Lost)> losses = [(0, 1000 - _hero.HpForLua)];
        for (int step = 1; step <= 35; step++)
        {
            int before = _hero.HpForLua;
            Step();
            if (_hero.HpForLua != before)
                losses.Add((step, before - _hero.HpForLua));
            Assert.Equal(step < 30, _buffs.Manager.IsContainBuff(_hero.Id, Burn));
        }

        Assert.Equal([(0, 20), (10, 20), (20, 20)], losses);
        Assert.Equal(0, _troop.DeBuffCount);
    }

    [Fact]
    public void AUnitIsFreeWhenTheLastStunHasEnded()
    {
        Give(Stun);
        Give(LongStun);

        Assert.Equal(20, Limited.While(() => _hero.IsStun, () => Step()));
        Assert.Null(_buffs.Manager.GetBuff(_hero.Id));
    }

    [Fact]
    public void AttributesComeBackAndHealthKeepsItsShare()
    {
        fix damage = _hero.Attribute.Damage;
        Give(Armed);
        Give(Armed);
        Assert.Equal(damage + 100, _hero.Attribute.Damage);

        _hero.Hp = 500;
        Give(Health);
        Assert.Equal((1100, 550), (_hero.MaxHpForLua, _hero.HpForLua));

        Step(10);
        Assert.Equal(damage, _hero.Attribute.Damage);
        Assert.Equal(fix.Zero, _hero.Attribute.Armor);
        Assert.Equal((1000, 500), (_hero.MaxHpForLua, _hero.HpForLua));
    }

    // The bound buff would last longer.
    [Fact]
    public void AShieldTakesTheDamageAndWhatIsBoundToItGoesWithIt()
    {
        fix damage = _hero.Attribute.Damage;
        Give(Shield);
        Give(Bound);
        Assert.Equal(500, _hero.ShieldForLua);

        Give(Burn);
        Assert.Equal(1000, _hero.HpForLua);
        Assert.Equal(damage + 50, _hero.Attribute.Damage);

        Step(10);
        Assert.Equal(0, _hero.ShieldForLua);
        Assert.Equal(damage, _hero.Attribute.Damage);
        Assert.False(_buffs.Manager.IsContainBuff(_hero.Id, Bound));
    }

    /// <summary>The second buff may have fewer attacks than the first one has reached.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 0)]
    public void OtherAttacksGoOnWhereTheLastOnesWere(int reached, int next)
    {
        Give(ThreeAttacks);
        _hero.OverrideAttackIndex = reached;
        _field.Game.Get<CSCommon.UnitsAI.UnitsAIProxy>().StartFight(_hero);
        Give(TwoAttacks);
        Assert.Equal((2, next), (_hero.OverrideAttack!.Length, _hero.OverrideAttackIndex));
    }

    [Fact]
    public void ViewsHearTheSizeThatAUnitHas()
    {
        List<float> sizes = [];
        _field.Game.Facade.AddEventListener(MEventType.SyncRoleScale, _ => sizes.Add(MEventType.SyncScaleClassParam.Scale), 0);
        Give(Giant);
        Step(10);
        Assert.Equal([1.5f, 1f], sizes);
    }

    [Fact]
    public void ATroopIsSlowedOnceHoweverManyOfItsUnitsAre()
    {
        fix speed = _troop.Speed;
        Give(Slow, BuffData.TargetEnum.Troop);

        Assert.All(_troop.GetAllRoles(), role => Assert.True(_buffs.Manager.IsContainBuff(role.Id, Slow)));
        Assert.Equal(speed / 2, _troop.Speed);

        Step(10);
        Assert.Equal(speed, _troop.Speed);
    }

    [Fact]
    public void FearMakesAUnitRunUntilItEnds()
    {
        Give(Fear);
        fix3 start = _hero.Position;
        Step(8);
        Assert.NotEqual(start, _hero.Position);
        Assert.True(_hero.IsFear);

        Step(3);
        Assert.False(_hero.IsFear);
        Assert.True(_hero.IsStatic || !_hero.IsMoving);
    }

    [Fact]
    public void WhoIsRootedStaysBehindHisTroopUntilItEnds()
    {
        SoldierData soldier = _troop.Soldiers[0];
        fix3 start = soldier.Position;
        _buffs.AddBuff(_giver, soldier, BuffData.TargetEnum.Target, Rooted, 1, 0);
        _field.Troops.Move(_troop, fix.Zero);
        Step(8);
        Assert.Equal(start, soldier.Position);
        Step(5);
        Assert.NotEqual(start, soldier.Position);
    }

    [Fact]
    public void ABurnSetsOffAnExplosionOnce()
    {
        _field.Game.Complaints.Clear();
        Give(Explosive);
        Assert.Equal(1000, _hero.HpForLua);
        _buffs.AddBuff(_giver, _hero, BuffData.TargetEnum.Target, Ablaze, 1, 0);
        Assert.Equal(970, _hero.HpForLua);
        Assert.False(_buffs.Manager.IsContainBuff(_hero.Id, Explosive));

        _buffs.AddBuff(_giver, _hero, BuffData.TargetEnum.Target, Ablaze, 1, 0);
        Assert.Equal(970, _hero.HpForLua);
        Assert.Equal(2, _hero.BurnBuffCount);
    }

    // Set off by the burn that is there, or by the first of two that freeze.
    [Theory]
    [InlineData(Ablaze, Spinning, 1)]
    [InlineData(Freezing, Freezing, 2)]
    public void ABuffThatIsUsedUpAtOnceLeavesOnlyItsPlace(int first, int last, int places)
    {
        Give(first);
        Give(last);
        Assert.False(_buffs.Manager.IsContainBuff(_hero.Id, last));
        Assert.Equal((false, fix.Zero), (_hero.NotSelectable, _hero.Model.AddScale));
        Assert.Equal(new BuffData?[places], _hero.Group!.BuffDataList);
    }

    [Fact]
    public void TheDeadHaveNoBuffs()
    {
        SoldierData soldier = _troop.Soldiers[0];
        soldier.Hp = 5;
        foreach (int buff in new[] { Armed, Stun, Shield, Bound })
            _buffs.AddBuff(_giver, soldier, BuffData.TargetEnum.Target, buff, 1, 0);
        _buffs.ClearShieldBuffs(soldier.Id);
        _buffs.RemoveBuff(soldier, Shield);

        Give(Burn, BuffData.TargetEnum.AllSoldier);

        Assert.True(soldier.IsDead);
        Assert.Null(_buffs.Manager.GetBuff(soldier.Id));
        Step(40);
        Assert.DoesNotContain(_field.Game.Complaints, text => text.Contains("exception"));
    }

    // The fourth one comes when the first is too old to count.
    [Fact]
    public void RepeatedStunsWearOff()
    {
        List<int> lengths = [];
        foreach (int second in new[] { 1, 6, 9, 12 })
        {
            while (_field.Stage.Time < second)
                Step();
            Give(ControlStun);
            lengths.Add(fix.FloorToInt(_buffs.Manager.GetBuff(_hero.Id)![0].LifeTime * 10));
        }

        Assert.Equal([10, 8, 5, 5], lengths);
    }

    [Fact]
    public void NothingIsAllocatedOnceABattleRuns()
    {
        for (int i = 0; i < 50; i++)
            RunBuffs();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 50; i++)
            RunBuffs();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private void RunBuffs()
    {
        _hero.Hp = 1000;
        for (int buff = Burn; buff <= ControlStun; buff++)
            Give(buff, BuffData.TargetEnum.Troop);
        for (int i = 0; i < 35; i++)
        {
            _field.Stage.Time += LogicFrame.FrameIntervalF;
            _buffs.EnterFrame(LogicFrame.FrameIntervalF, null!);
        }
        foreach (SoldierData soldier in _troop.Soldiers)
            soldier.Hp = 100;
    }

    private void Give(int buff, BuffData.TargetEnum target = BuffData.TargetEnum.Target) =>
        _buffs.AddBuff(_giver, _hero, target, buff, 1, 0);

    private void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            _field.Stage.Time += LogicFrame.FrameIntervalF;
            _field.Game.Step();
        }
    }
}
