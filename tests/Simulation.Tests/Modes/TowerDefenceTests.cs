using CSCommon.TowerDefence.Data;
using CSCommon.TowerDefenceRoom;
using static Ombrel.Simulation.Tests.Modes.TowerDefenceField;

namespace Ombrel.Simulation.Tests.Modes;

public class TowerDefenceTests
{
    /// <summary>The night begins with frame 1, and frames are a tenth of a second.</summary>
    [Fact]
    public void WavesComeByTheClockAndAfterEachOther()
    {
        using var field = new TowerDefenceField(string.Join('\n', Wave(1, 0, "91"), Wave(1, 5000, "91"), Wave(2, 0, "91", dies: 0)));
        field.Play(45);
        Assert.Equal([1], field.SpawnFrames);
        Assert.Equal(18, fix.FloorToInt(field.Runners.Single().Position.x));
        field.Play(20);
        Assert.Equal([1, 50], field.SpawnFrames);
        // The second runner needs five seconds, and lies for a while where it fell.
        field.Play(100);
        Assert.Equal(3, field.SpawnFrames.Count);
        Assert.InRange(field.SpawnFrames[2], 100, 130);
        Assert.Equal(["WaveStart 1 0 0", "WaveStart 2 0 0"], field.Scripts.Heard.Where(call => call.StartsWith("WaveStart")));
    }

    [Fact]
    public void EachWaveHasAClockOfItsOwn()
    {
        using var field = new TowerDefenceField(string.Join('\n', Wave(1, 0, "91"), Wave(2, 3000, "91")));
        for (int i = 0; i < 200 && !field.Scripts.Heard.Contains("WaveStart 2 0 0"); i++)
            field.Play(1);
        Assert.Single(field.SpawnFrames);
        field.Play(25);
        Assert.Single(field.SpawnFrames);
        field.Play(10);
        Assert.Equal(2, field.SpawnFrames.Count);
    }

    /// <summary>A building that lives must not keep the next wave away.</summary>
    [Fact]
    public void TowersDontHoldTheNextWaveUp()
    {
        using var field = new TowerDefenceField(string.Join('\n', Wave(1, 0, "91"), Wave(2, 0, "91")));
        WildMonsterProxy monsters = field.Game.Get<CSCommon.WildMonster.WildMonsterProxy>();
        monsters.AddMonsterGroup(monsters.Manager.GetMonsterGroupConfig(90)![0], new(30, 0, 30), 0, 0);
        field.Play(100);
        Assert.Equal(2, field.SpawnFrames.Count);
    }

    [Fact]
    public void TwentyRunnersTakeTheCityFivePercentEach()
    {
        using var field = new TowerDefenceField(
            Wave(1, 0, string.Join(',', Enumerable.Repeat(91, 19)), "1000,50") + "\n" + Wave(1, 20000, "91,91", "1000,50"));
        field.Play(190);
        Assert.Equal(49, field.City.MainLeader!.HpForLua);
        Assert.DoesNotContain(field.Scripts.Heard, call => call.StartsWith("SetTDResultState"));
        field.Play(100);
        Assert.Contains("SetTDResultState 0", field.Scripts.Heard);
        Assert.False(field.Driver.IsFinished);
        Assert.False(field.Game.Get<StageProxy>().IsNight);
        CsPworldLeaveRoom result = field.Driver.Result.RoomLeave;
        Assert.Equal((false, 0), (result.Win, result.Builds.Count));
        Assert.Equal([91], result.MonsterIds);
        Assert.Empty(field.Game.Complaints);
    }

    [Fact]
    public void NothingOfALostNightStandsOnTheFieldByDay()
    {
        using var field = new TowerDefenceField(Wave(1, 0, "91"), rounds: "90|1|90|90|0|0|\n90|2|90|90|0|0|");
        WildMonsterProxy monsters = field.Game.Get<CSCommon.WildMonster.WildMonsterProxy>();
        MonsterGroupData pack = monsters.AddMonsterGroup(monsters.Manager.GetMonsterGroupConfig(91)![0], new(40, 0, 40), 0, 0)!;
        monsters.SpawnMonster(pack, 91, 2);
        RoleData[] members = [.. pack.GetAllRoles()];
        int gone = 0;
        field.Game.Facade.AddEventListener(MEventType.RemoveRoleFromMap, args => gone += members.Contains(args.GetData<RoleData>()) ? 1 : 0, 0);
        field.Mode.RoundGameOver(false);
        field.Play(60);
        Assert.Equal((3, 3), (members.Length, gone));
        Assert.All(members, member => Assert.Null(field.Game.Get<RoleProxy>().Manager.GetRole(member.Id)));
    }

    [Fact]
    public void ARoundWonLeadsToTheNextDayAndTheLastOneEndsTheBattle()
    {
        using var field = new TowerDefenceField(Wave(1, 0, "91"), rounds: "90|1|90|90|0|0|\n90|2|90|90|0|0|");
        field.Play(80);
        Assert.Contains("SetTDResultState 1", field.Scripts.Heard);
        Assert.Equal("UpdateWave 2 2 0", field.Scripts.Heard.Last(call => call.StartsWith("UpdateWave")));
        Assert.True(field.Driver.Result.RoomLeave.Win);
        Assert.False(field.Driver.IsFinished);

        // The scripts' button for developers: the second night is won at once.
        field.Mode.TestPassWin();
        Assert.Contains("SetTDResultState 2", field.Scripts.Heard);
        Assert.True(field.Driver.IsFinished);
    }

    [Fact]
    public void AfterALostNightTheHeroIsBackWhereItBegan()
    {
        using var field = new TowerDefenceField(Wave(1, 0, "91", "1000,1000"));
        RoleData hero = field.Game.Get<TroopsProxy>().Manager.MyTroop!.MainLeader!;
        hero.Position = new(30, 0, 30);
        field.Play(80);
        Assert.Contains("SetTDResultState 0", field.Scripts.Heard);
        field.Mode.ReviveResetRound();
        field.Play(8);
        Assert.Equal(new fix3(30, 0, 30), hero.Position);
        field.Play(1);
        Assert.Equal((new fix3(50, 0, 8), false), (hero.Position, field.Driver.IsFinished));
    }

    [Fact]
    public void APauseHoldsWavesAndBossesOutliveTheSweep()
    {
        using var field = new TowerDefenceField(Wave(1, 0, "91,92", dies: 0));
        field.Play(3);
        var spawner = new TowerDefenceSpawner(field.Mode, (_, _, _) => { });
        spawner.PauseTime(1);
        Assert.All(field.Runners, runner => Assert.Equal(fix.Zero, runner.MainLeader!.Speed));
        spawner.PauseTime(-2);
        spawner.StartSpawner(0);
        spawner.Update(0.1f);
        Assert.All(field.Runners, runner => Assert.Equal((fix)2, runner.MainLeader!.Speed));

        spawner.KillAllMonster(null);
        Assert.All(field.Runners, runner => Assert.Equal(92, runner.GroupConfigId));
        Assert.Equal(1000, field.City.MainLeader!.HpForLua);
    }

    [Fact]
    public void CoinsThatComeInAreShownAndThoseOfOthersAreNot()
    {
        using var field = new TowerDefenceField(Wave(1, 9000, "91"));
        List<int> gains = [];
        field.Game.Facade.AddEventListener(MEventType.AddTowerDefenceCoin, args => gains.Add(args.GetData<int>()), 0);
        field.Mode.Clear();
        foreach (int coins in (int[])[100, 130, 120, 150])
        {
            field.Mode.OnPworldRoomInfo(new()
            {
                Rooms =
                {
                    new CsPworldRoomOne { Uin = 7, Items = { new CsItemShow { DefId = 20001, Num = 9000 } } },
                    new CsPworldRoomOne { Uin = 100001, Items = { new CsItemShow { DefId = 20001, Num = coins } } },
                },
            });
        }
        Assert.Equal([100, 30, 30], gains);
    }
}
