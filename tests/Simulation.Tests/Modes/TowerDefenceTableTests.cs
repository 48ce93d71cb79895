using CSCommon.TowerDefence.Data;

namespace Ombrel.Simulation.Tests.Modes;

public class TowerDefenceTableTests
{
    private static TowerDefenceMonsterGroupDef[] Waves(params string[] rows)
    {
        using var game = new TestGame(("TowerDefenceMonsterGroupDef", string.Join('\n', rows)));
        var tables = new TowerDefenceManager();
        return [.. tables.GetWaveConfig(90)!];
    }

    private static string Row(int group, int wave, string damage = "", string ways = "||||") => $"{group}|{wave}|0|0|{damage}|0|0|0||{ways}|0";

    [Fact]
    public void WavesEndWhereTheNextBegins()
    {
        TowerDefenceMonsterGroupDef[] waves = Waves(Row(90, 1), Row(90, 1), Row(90, 2), Row(90, 3), Row(90, 3), Row(91, 1), Row(90, 5));
        Assert.Equal([false, true, true, false, true, false], waves.Select(wave => wave.IsWaveEnd));
        Assert.Equal([3, 3, 3, 3, 3, 0], waves.Select(wave => wave.TotalWave));
    }

    [Theory]
    [InlineData("1000,50", true, 0.05)]
    [InlineData("0,50000", false, 50)]
    [InlineData("", false, 0)]
    public void DamageIsAShareOrAnAmount(string cell, bool isShare, double value)
    {
        TowerDefenceMonsterGroupDef wave = Waves(Row(90, 1, cell, "7||8,9||7")).Single();
        Assert.Equal((isShare, value), (wave.Damage.IsPercentage, double.Round(wave.Damage.Value, 6)));
        Assert.Equal([0, 2, 4], wave.MonsterGroup.Keys);
    }

    [Fact]
    public void LevelsBandsAndWays()
    {
        using var game = new TestGame(
            ("TowerDefenceItemDef", "5|2|2|0|||0||0|0|0|0\n5|4|1|0|||0||0|0|0|0"),
            ("TowerDefenceLevelDef", "503|5|3|0|30||||||0|0|0|\n501|5|1|0|10|5,1;6,2;|||||0|0|0|\n502|5|2|0|20||||||0|0|0|"),
            ("TowerDefenceWayPointDef", "90|1000,2000,3000|1000||||0|0|0|0|0|0|0|0|0|0"),
            ("RecommendFightScalingDef", "91|9|0|8000|1\n92|9|8000|12000|2\n93|9|12000|99999|3"));
        var tables = new TowerDefenceManager();
        Assert.True(tables.GetTowerDefenceItemDef(5)!.IsHero);
        Assert.Equal((20, 1), (tables.GetItemLevelMaxHp(5, 2), tables.GetItemLevelMaxHp(6, 1)));
        Assert.Equal((false, true), (tables.IsMaxLevel(5, 2), tables.IsMaxLevel(5, 3)));
        Assert.Equal([new fix2(5, 1), new fix2(6, 2), fix2.zero], tables.GetTowerDefenceLevelDef(5, 1)!.ReviveAddBuff);

        SortedList<int, fix3[]> ways = tables.GetWayPointConfig(90)!.WayPoints;
        Assert.Equal(new fix3(1, 0, 2), Assert.Single(ways[0]));
        Assert.Empty(ways[1]);

        fix[] ratios = [fix.Half, 1, (fix)12 / 10 + (fix)1 / 1000, (fix)3 / 2, 10];
        Assert.Equal([1, 2, 3, 3, 0], ratios.Select(ratio => tables.GetGetRecommendFightScaling(9, ratio)));
        Assert.Empty(game.Complaints);

        Assert.Null(tables.GetStageConfig(77));
        Assert.Equal("Error 找不到关卡配置， id：77", Assert.Single(game.Complaints));
    }

    [Fact]
    public void WhatComesOnWhichWay()
    {
        using var game = new TestGame(
            ("TowerDefenceStageDef", "90|1|90|1|0|0|\n90|2|91|1|0|0|"),
            ("TowerDefenceMonsterGroupDef", $"{Row(90, 1, "", "7||||")}\n{Row(90, 2, "", "7|8|||")}\n{Row(91, 1, "", "||9||")}"));
        var tables = new TowerDefenceManager();
        Assert.Equal([7, 8, 9], tables.GetMonsterGroupIdsByChapterId(90));
        Assert.Equal([9], tables.GetMonsterGroupIdsByChapterIdAndDay(90, 2));
        Assert.Equal([0, 1, 2], tables.GetSpawnPointsByChapterId(90));
        Assert.Equal(["0: 7", "1: 8"], tables.GetSpawnPointsMonsterByWave(90, 1).Select(way => $"{way.Key}: {string.Join(',', way.Value)}"));
    }
}
