namespace Ombrel.Simulation.Tests.Skill;

public class VolleyTests
{
    private const double Quarter = Math.PI / 2;

    [Fact]
    public void VolleysLeaveAtTheirTimesAndTheirDamageDeclines()
    {
        using var field = new BulletField("500|3|300|1|0|900|1000,500|0", "2|||1000|0|0|0|0|0|||||500000|500|0|0|0|||0");
        field.Shoot();
        var volleys = new List<(int Step, int Hp)>();
        for (int step = 1; step <= 15; step++)
        {
            int before = field.Shot.Count;
            field.Step();
            if (field.Shot.Count > before)
                volleys.Add((step, (int)(long)fix.Round(field.Target.Hp)));
        }
        Assert.Equal([(5, 90), (8, 85), (11, 80)], volleys);
        Assert.False(field.Game.Get<CSCommon.Fight.FightProxy>().FindFightBase(field.Hero, out _));
    }

    // Pattern; bullets; spread; then the rotation and place of each bullet.
    [Theory]
    [InlineData(0, 3, 90000, new[] { Quarter / 2, 0, -Quarter / 2 }, new[] { 20d, 20, 20 })]
    [InlineData(0, 4, 360000, new[] { 2 * Quarter, Quarter, 0, -Quarter }, new[] { 20d, 20, 20, 20 })]
    [InlineData(1, 4, 1000, new[] { 0d, 0, 0, 0 }, new[] { 19d, 20, 21, 22 })]
    public void BulletsOfAVolleySpread(int pattern, int bullets, int spread, double[] rotations, double[] places)
    {
        using var field = new BulletField($"0|1|1000|{bullets}|{spread}|900||{pattern}");
        field.Shoot();
        field.Step();
        Assert.Equal(bullets, field.Shot.Count);
        for (int i = 0; i < bullets; i++)
        {
            Assert.Equal(rotations[i], (double)field.Shot[i].Data.Rotation, 1e-5);
            fix3 start = field.Starts[i];
            TroopField.Near(20, places[i], start);
        }
    }

    [Fact]
    public void ARandomVolleyDrawsOnceForEachBulletAndHasNoTarget()
    {
        using var field = new BulletField("0|1|1000|3|60000|900||2");
        field.Shoot();
        int draws = field.Game.Facade.LogicFrame.CallRandomTimes;
        field.Step();
        Assert.Equal(3, field.Game.Facade.LogicFrame.CallRandomTimes - draws);
        Assert.All(field.Shot, bullet => Assert.InRange((double)bullet.Data.Rotation, -Math.PI / 6, Math.PI / 6));
        Assert.All(field.Shot, bullet => Assert.Null(bullet.Data.Target));
        Assert.Equal(3, field.Shot.Select(bullet => bullet.Data.Rotation).Distinct().Count());
    }

    [Fact]
    public void ASalvoSeeksATargetForEachBullet()
    {
        using var field = new BulletField("0|1|1000|5|0|900||4", enemies: 3);
        field.Shoot();
        field.Step();
        Assert.Equal(3, field.Shot.Select(bullet => bullet.Data.Target).Distinct().Count());
        Assert.All(field.Shot, bullet => Assert.IsType<SoldierData>(bullet.Data.Target));
        Assert.Equal(3, field.Shot.Count);
    }

    [Fact]
    public void BulletsMayStartAtTheTarget()
    {
        using var field = new BulletField("0|1|1000|1|0|900||3");
        field.Shoot();
        field.Step();
        Assert.Equal(field.Target.Position, Assert.Single(field.Starts));
    }

    [Fact]
    public void AbilitiesAddVolleysAndBulletsToARunningEmitter()
    {
        using var field = new BulletField("0|2|400|1|10000|900||0");
        field.Shoot();
        field.Game.Get<CSCommon.Fight.FightProxy>().FindFightBase(field.Hero, out List<FightBase>? fights);
        CSCommon.Fight.BulletEmitter emitter = fights![0].BulletEmitter!;
        emitter.TimesAdd = 1;
        emitter.EmmitCountAdd = 1;
        emitter.CdDecMul = fix.Half;
        var steps = new List<int>();
        for (int step = 1; step <= 10; step++)
        {
            int before = field.Shot.Count;
            field.Step();
            steps.AddRange(Enumerable.Repeat(step, field.Shot.Count - before));
        }
        Assert.Equal([1, 1, 3, 3, 5, 5], steps);
    }
}
