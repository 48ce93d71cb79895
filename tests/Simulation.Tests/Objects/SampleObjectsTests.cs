using CSCommon.Box;
using CSCommon.Building;
using CSCommon.Building.Data;
using CSCommon.SoldierSpawner;
using Ombrel.Simulation.Tests.Stage;

namespace Ombrel.Simulation.Tests.Objects;

/// <summary>What stands on the fields of the sample season, and that it belongs to the battle like everything else.</summary>
public sealed class SampleObjectsTests
{
    [Fact]
    public void TheBiggestStageHasEverythingAndRunsTheSameTwice()
    {
        using var game = new TestGame();
        var driver = new BattleDriver(game.Facade);
        CsPworldEnterRes response = Season();
        driver.Enter(response);
        List<SoldierData> soldiers = game.Get<SoldierSpawnerProxy>().Manager.Soldiers;
        List<CSCommon.Box.Data.BoxData> boxes = game.Get<BoxProxy>().Manager.Boxes;
        BuildingProxy buildings = game.Get<BuildingProxy>();
        int mostSoldiers = 0, mostBoxes = 0, leftSoldiers = 0;
        var kinds = new HashSet<BuildingData.TypeEnum>();
        var first = new BattleTrace();
        while (!driver.IsFinished && driver.Play(1) > 0)
        {
            first.Take(game.Facade);
            leftSoldiers += int.Max(0, mostSoldiers - soldiers.Count);
            mostSoldiers = int.Max(mostSoldiers, soldiers.Count);
            mostBoxes = int.Max(mostBoxes, boxes.Count);
            foreach (BuildingData.TypeEnum kind in Enum.GetValues<BuildingData.TypeEnum>())
            {
                if (buildings.IsContaisBuilding(kind))
                    kinds.Add(kind);
            }
        }
        driver.Leave();
        Assert.True(mostSoldiers >= 10 && leftSoldiers > 0 && mostBoxes >= 4, $"{mostSoldiers} soldiers, {mostBoxes} boxes");
        Assert.Superset(
            new HashSet<BuildingData.TypeEnum>
            {
                BuildingData.TypeEnum.Barracks, BuildingData.TypeEnum.Village, BuildingData.TypeEnum.Snowstorm, BuildingData.TypeEnum.Transport,
            },
            kinds);
        Assert.Null(first.DifferenceTo(BattleTrace.Play(game.Facade, Season())));
        Assert.Empty(game.Complaints);
    }

    private static CsPworldEnterRes Season()
    {
        CsPworldEnterRes response = BattleDriver.Sample("season");
        response.Req.DefId = 3;
        return response;
    }
}
