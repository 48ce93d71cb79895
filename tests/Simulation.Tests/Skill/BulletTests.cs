using CSCommon.Bullet.Data;
using CSCommon.PassiveSkill.Data;

namespace Ombrel.Simulation.Tests.Skill;

/// <summary>The target stands 5 away, and every bullet makes 10 a second: one a step.</summary>
public class BulletTests
{
    private const string OneShot = "0|1|1000|1|0|900||0";

    // A bullet is over in the step in which it arrives, and gone in the next.
    [Theory]
    [InlineData("1|||1000|0|0|0|0|0|||||10000|500|0|0|0|||0", 10)]
    [InlineData("2|||1000|0|0|0|0|0|||||10000|500|0|0|0|||0", 10)]
    [InlineData("4|0,1000,500,2000||1000|0|0|0|0|0|||||10000|500|0|0|0|||0", 10)]
    [InlineData("2|||1000|0|0|2500|0|0|||||10000|500|0|0|0|||0", 25)]
    [InlineData("2|||1000|0|0|500|47|0|||||10000|500|0|0|0|||0", 50)]
    public void ABulletHitsWhereItsWayEnds(string bullet, int damage)
    {
        using var field = new BulletField(OneShot, bullet);
        field.Shoot();
        field.Step();
        BulletBase shot = Assert.Single(field.Shot);
        var hp = new List<int>();
        var places = new List<double>();
        for (int i = 0; i < 5; i++)
        {
            hp.Add((int)(long)fix.Round(field.Target.Hp));
            places.Add(System.Math.Round((double)shot.Data.Position.x, 4));
            field.Step();
        }
        Assert.Equal([21, 22, 23, 24, 25], places);
        Assert.Equal([100, 100, 100, 100, 100 - damage], hp);
    }

    [Fact]
    public void AFollowingBulletTurnsWithItsTargetAndEndsWhereThatDied()
    {
        using var field = new BulletField(OneShot, "2|||1000|0|0|0|0|0|||||10000|500|0|0|0|||0");
        field.Shoot();
        field.Step(2);
        field.Target.Position = TroopField.At(22, 23);
        field.Step();
        BulletData bullet = field.Shot[0].Data;
        TroopField.Near(22, 21, bullet.Position);
        field.Target.Hp = 0;
        field.Target.State = StateEnum.Death;
        field.Step();
        field.Target.Position = TroopField.At(40, 20);
        field.Step();
        TroopField.Near(22, 23, bullet.Position);
        Assert.True(bullet.IsDie);
    }

    [Fact]
    public void AFollowingBulletIsLostWhenTheNextSoldierReplacesItsTarget()
    {
        using var field = new BulletField(OneShot, "2|||1000|0|0|0|0|0|||||10000|500|0|0|0|||0");
        TroopsProxy troops = field.Game.Get<CSCommon.Troops.TroopsProxy>();
        field.Shoot();
        field.Step(2);
        field.Target.Hp = 0;
        troops.RoleDie(field.Target, false, true);
        field.Step();
        Assert.False(field.Shot[0].Data.IsDie);
        troops.AddSoldier(field.Enemy, 0, 9101, 1, field.Enemy.Position, fix.Zero);
        field.Step();
        Assert.True(field.Shot[0].Data.IsDie);
    }

    // The third arrival is the second at the first soldier.
    [Fact]
    public void AJumpingBulletWeakensWhereItComesBack()
    {
        using var field = new BulletField(OneShot, "3|||1000|0|0|0|0|0|||||100000|500|1|0|0|3000,400,2000||0", enemies: 2);
        field.Shoot();
        field.Step(8);
        Assert.Equal([84, 90], field.Enemy.Soldiers.Select(soldier => (int)(long)fix.Round(soldier.Hp)));
        Assert.Equal(3, field.Shot[0].HitCount);
        Assert.True(field.Shot[0].Data.IsDie);
    }

    // Half a second from hit to hit, for one second and a half.
    [Fact]
    public void ABulletThatStaysHitsAgainAndAgainUntilItsTimeIsOver()
    {
        using var field = new BulletField("0|1|1000|1|0|900||3", "0|||1000|0|0|0|0|0|||||0|2500|1|500|1500|||0", enemies: 2, skill: [(33, "5")]);
        field.Shoot();
        var hp = new List<int>();
        for (int i = 0; i < 20; i++)
        {
            field.Step();
            hp.Add((int)(long)field.Enemy.Soldiers[1].Hp);
        }
        Assert.Equal([.. Enumerable.Repeat(90, 5), .. Enumerable.Repeat(80, 5), .. Enumerable.Repeat(70, 10)], hp);
    }

    [Fact]
    public void TheBulletsOfANormalAttackMaySplitOnce()
    {
        using var field = new BulletField(OneShot, "2|||1000|0|0|0|0|0|||||100000|500|0|0|0|||0");
        field.Game.Get<PassiveSkillProxy>().Manager.AddSplitBullet(field.Hero, new PassiveSkillData.SplitBulletInfo { Count = 3, Reduction = fix.Half });
        field.Shoot();
        field.Step();
        Assert.Single(field.Shot);
        field.Hero.AttackData = field.Shot[0].Data.Skill;
        field.Shoot();
        field.Step(3);
        BulletBase[] parts = field.Shot.Where(bullet => bullet.Data.IsSplit).Distinct().ToArray();
        Assert.Equal(3, parts.Length);
        Assert.All(parts, part => Assert.Equal(fix.Half, part.Data.Reduction));
        Assert.Equal([0, 2 * Math.PI / 3, 4 * Math.PI / 3], parts.Select(part => (double)part.Data.Rotation), (a, b) => Math.Abs(a - b) < 1e-5);
    }

    /// <summary>Bullets move and hit in the order of their ids.</summary>
    [Fact]
    public void ABulletGetsTheIdOfTheOneThatWentFirst()
    {
        using var field = new BulletField(OneShot, "2|||1000|0|0|0|0|0|||||100000|500|0|0|0|||0");
        field.Game.Get<PassiveSkillProxy>().Manager.AddSplitBullet(field.Hero, new PassiveSkillData.SplitBulletInfo { Count = 3, Reduction = fix.Half });
        field.Shoot();
        field.Step();
        field.Hero.AttackData = field.Shot[0].Data.Skill;
        field.Shoot();
        List<int> ids = [];
        field.Game.Facade.AddEventListener(MEventType.AddSkillBullet, args => ids.Add(args.GetData<BulletData>().Id), 0);
        field.Step(4);
        Assert.Equal([1001, 1000, 1002, 1003], ids);
    }

    /// <summary>
    /// Two leave another one where they end. Between the two ends one of that kind, whose id the second gets, also when the hit
    /// of the first stops them all.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ABulletGetsTheIdOfOneThatWasStoppedBefore(bool isStoppedByAHit)
    {
        using var field = new BulletField(
            OneShot, "2|||1000|0|0|0|0|0|||||10000|500|0|0|0||7701|0\n901|0|||1000|0|0|0|0|0|||||0|0|0|0|1000|||0", 1, null,
            ("PassiveImpact", "7701|37||0|0|||100|3|21000,901000"));
        CSCommon.Fight.FightProxy fights = field.Game.Get<CSCommon.Fight.FightProxy>();
        field.Shoot();
        field.Step(6);
        field.Shoot();
        field.Step();
        field.Shoot();
        field.Step();
        List<int> ids = [];
        field.Game.Facade.AddEventListener(MEventType.AddSkillBullet, args => ids.Add(args.GetData<BulletData>().Id), 0);
        if (isStoppedByAHit)
        {
            field.Game.Facade.AddEventListener(MEventType.BulletHitPlaySound, _ => fights.StopFight(null), 0);
            field.Step(5);
        }
        else
        {
            fights.StopFight(null);
        }
        Assert.Equal([1003, 1001], ids);
    }

    /// <summary>Two that end together leave one each: there is something to pass on only for the second.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AJumpingBulletKnowsWhomTheOneThatWentFirstHitLast(bool isStopped)
    {
        const string Jumping = "3|||1000|0|0|0|0|0|||||10000|500|0|0|0|1000,400,2000";
        using var field = new BulletField(
            "0|1|1000|2|0|900||0", $"{Jumping}|7701|0\n901|{Jumping}||0", 1, null, ("PassiveImpact", "7701|37||0|0|||100|3|21000,901000"));
        field.Shoot();
        field.Step();
        List<RoleData?> known = [];
        field.Game.Facade.AddEventListener(MEventType.AfterInitSkillBullet, args => known.Add(((BulletTransfer)args.Sender!).LastAttackTarget), 0);
        field.Step(4);
        Assert.Empty(known);
        if (isStopped)
            field.Game.Get<CSCommon.Fight.FightProxy>().StopFight(null);
        else
            field.Step();
        Assert.Equal([null, field.Target], known);
    }

    [Fact]
    public void AfterAHitThatStoppedAllTheNextBulletFlies()
    {
        using var field = new BulletField(OneShot);
        CSCommon.Fight.FightProxy fights = field.Game.Get<CSCommon.Fight.FightProxy>();
        field.Game.Facade.AddEventListener(MEventType.BulletHitPlaySound, _ => fights.StopFight(null), 0);
        field.Shoot();
        field.Step(5);
        Assert.Equal(90, (int)(long)field.Target.Hp);
        field.Shoot();
        field.Step(6);
        Assert.Equal(80, (int)(long)field.Target.Hp);
    }

    [Theory]
    [InlineData("3|||1000|0|0|0|0|0|||||10000|500|0|0|0|||0", "Error Bullet: the row 900 can't be read: 子弹：900 没有配置 ExtParams")]
    [InlineData("4|1000,1||1000|0|0|0|0|0|||||10000|500|0|0|0|||0", "Error Bullet: the row 900 can't be read: an arc needs 7 numbers")]
    public void AFightGoesOnWithoutABulletThatCannotFly(string bullet, string complaint)
    {
        using var field = new BulletField("0|3|100|1|0|900||0", bullet);
        field.Shoot();
        field.Step(10);
        Assert.Empty(field.Shot);
        Assert.Equal([complaint], field.Game.Complaints);
        Assert.False(field.Game.Get<CSCommon.Fight.FightProxy>().FindFightBase(field.Hero, out _));
    }

    // The effect of the bullet shoots another bullet where it hits.
    [Fact]
    public void PassiveEffectsRideOnBullets()
    {
        using var field = new BulletField(
            OneShot, "2|||1000|0|0|0|0|0|||||100000|500|0|0|0||7701|0\n901|0|||1000|0|0|0|0|0|||||0|0|0|0|1000|||0", 1, null,
            ("PassiveImpact", "7701|38||0|0|||100|1|21000,901000"));
        field.Shoot();
        field.Step(3);
        Assert.Equal([], field.Game.Complaints);
        Assert.Equal(2, field.Shot.Count);
    }

    /// <summary>The victim falls with its last skill, after a second. Only a bullet that is still there then has an effect for it.</summary>
    [Theory]
    [InlineData(3000, 2)]
    [InlineData(600, 1)]
    public void ABulletKillsWhoFallsWhileItFlies(int lifeTime, int shots)
    {
        using var field = new BulletField(
            "0|1|1000|1|0|900||3", $"0|||1000|0|0|0|0|0|||||0|2500|1|500|{lifeTime}||7701|0\n901|0|||1000|0|0|0|0|0|||||0|0|0|0|1000|||0", 1, null,
            ("PassiveImpact", "7701|45||0|0|||100|1|21000,901000"));
        RoleData victim = field.Target;
        victim.Hp = 5;
        field.Game.Get<CSCommon.Fight.FightProxy>().StartDeathSkill(victim, SkillRow.Record(SkillRow.Attack(200, (1, "0"), (29, "1000,1000"))));
        field.Shoot();
        field.Step(5);
        Assert.True(victim is { IsDead: true, DoDieSkillEndCall: not null });
        field.Step(15);
        Assert.Null(victim.DoDieSkillEndCall);
        Assert.Equal(shots, field.Shot.Count);
    }

    [Fact]
    public void WhenFightingStopsAllBulletsAreGone()
    {
        using var field = new BulletField("0|1|1000|5|60000|900||0");
        int removed = 0;
        field.Game.Facade.AddEventListener(MEventType.RemoveSkillBullet, _ => removed++, 0);
        field.Shoot();
        field.Step(2);
        field.Game.Get<CSCommon.Fight.FightProxy>().StopFight(null);
        Assert.Equal(5, removed);
        field.Step(5);
        Assert.Equal((5, 100), (removed, (int)(long)field.Target.Hp));
    }

    /// <summary>The ends of the bullet and of the attack's buff bring soldiers, but there is no place for them any more.</summary>
    [Fact]
    public void NothingComesOfWhatEndsWithItsBattle()
    {
        using var field = new BulletField(
            OneShot, "1|||1000|0|0|0|0|0|||||10000|500|0|0|0||7701|0", 1, [(37, "1,8001")],
            ("Buff", Buff.BuffRow.Of(8001, 9000)),
            ("PassiveImpact", "7701|37||0|0|||100|3|5000,3000,0\n7702|43||1|0|||100|3|5000,3000,0"));
        field.Game.Get<CSCommon.PassiveImpact.PassiveImpactProxy>().Manager.AddPassiveImpact(field.Hero.Group!, field.Hero, [7702], null, null);
        field.Game.Get<CSCommon.Buff.BuffProxy>().AddBuff(field.Hero, field.Hero, 8001, 1);
        field.Shoot();
        field.Step();
        field.Game.Complaints.Clear();
        field.Game.Facade.ClearProxy();
        Assert.Empty(field.Game.Complaints);
    }
}
