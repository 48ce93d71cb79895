using static Ombrel.Simulation.Tests.Monster.MonsterField;

namespace Ombrel.Simulation.Tests.Monster;

public class MonsterGroupTableTests
{
    private const int Id = 900;

    [Fact]
    public void ARowTellsWhoComesAndWhereTheyWalk()
    {
        using var game = new TestGame(("MonsterGroup", string.Join('\n',
            Row(Id, (2, "1000,30000,1000"), (3, "5000,6000"), (10, "12000,90000,0,1500;12000,90000,0"), (17, "1000,2000,3000,4000"), (18, "2000,3000")),
            Row(Id, (2, ""), (4, "1000,2000,3000"), (17, "1000,2000,3000,4000"), (18, "2000")))));
        var factory = new WildMonsterFactory();
        List<MonsterGroupConfig> rows = factory.GetMonsterGroupConfig(Id)!;
        Assert.Same(rows, factory.GetMonsterGroupConfig(Id));

        MonsterGroupConfig first = rows[0];
        Assert.Equal(MonsterGroupConfig.SpawnCondition.Interval, first.SpawnInfo!.Condition);
        Assert.Equal([30, 1], first.SpawnInfo.Params!);
        Assert.Equal(12, first.Leaders![0]!.Id);
        Assert.Equal(Math.PI / 2, (double)first.Leaders[0]!.Rotation, 1e-6);
        Assert.Equal(new fix3(0, 0, (fix)3 / 2), first.Leaders[0]!.LocalPosition);
        Assert.Null(first.Leaders[1]);
        Assert.Equal([new(1, 0, 2), new(3, 0, 4), new(5, 0, 6)], first.PatrolWay!);
        Assert.Equal([2, 3, 0], first.PatrolHoldTime!);

        Assert.Equal((null, null, null), (rows[1].SpawnInfo, rows[1].RandomSpawnPoint, rows[1].PatrolHoldTime));
        Assert.Null(factory.GetMonsterGroupConfig(-1));
        Assert.Equal(
            [
                $"Error 怪物组首领或喽啰参数配置错误 怪物组id：{Id} 配置：12000,90000,0",
                "Error 怪物组随机坐标配置错误 ",
                $"Error 巡逻路点个数个路点停留个数不一致： 怪物组id：{Id}",
                "Error 找不到怪物组配置 -1",
            ], game.Complaints);
    }
}
