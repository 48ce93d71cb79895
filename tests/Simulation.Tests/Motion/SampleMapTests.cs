using System.Text.Json;
using Assets.PathFinding;
using Ombrel.Kernal;

namespace Ombrel.Simulation.Tests.Motion;

public class SampleMapTests
{
    private static readonly MapFactory Factory = new();

    [Theory]
    [InlineData(1001, 2)]
    [InlineData(1002, 6)]
    [InlineData(1003, 10)]
    [InlineData(1004, 6)]
    [InlineData(1006, 6)]
    [InlineData(1007, 2)]
    [InlineData(1009, 6)]
    [InlineData(1010, 10)]
    [InlineData(1011, 5)]
    [InlineData(1012, 6)]
    public void ArmiesReachOneAnother(int id, int armies)
    {
        MapData map = Factory.GetMapConfig(id)!;
        Assert.Equal(armies, map.SpawnPoint!.Length);
        Assert.Equal(armies, map.SpawnRotation!.Length);

        var finder = new AStar();
        finder.Parse(map);
        var path = new List<fix2>();
        foreach (fix3 point in map.SpawnPoint)
        {
            Assert.True(map.IsInMap(point, 5));
            Assert.True(finder.FindPath(new fix2(point.x, point.z), new fix2(map.SpawnPoint[0].x, map.SpawnPoint[0].z), path));
        }
    }

    /// <summary>A map's scene is laid out after its cells. When they have changed, tools/Art draws it anew.</summary>
    [Theory]
    [InlineData(1001)]
    [InlineData(1002)]
    [InlineData(1003)]
    [InlineData(1004)]
    [InlineData(1005)]
    [InlineData(1006)]
    [InlineData(1007)]
    [InlineData(1009)]
    [InlineData(1010)]
    public void TheTableHasTheCellsOfTheScene(int id)
    {
        MapData map = Factory.GetMapConfig(id)!;
        var options = new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip };
        using JsonDocument scene = JsonDocument.Parse(Content.ReadText(map.ScenePath)!, options);
        JsonElement tiles = scene.RootElement.GetProperty("objects")[0].GetProperty("components")[0];
        string cells = string.Concat(tiles.GetProperty("rows").EnumerateArray().Select(row => row.GetString()).Reverse());
        Assert.True(cells == map.GridData, $"Map.txt, row {id}: the scene has other cells; run tools/Art");
    }

    [Fact]
    public void AnUnknownMapIsOneLineInTheLog()
    {
        using var game = new TestGame();
        Assert.Null(Factory.GetMapConfig(77));
        Assert.Equal("Error 地图表找不到这个地图配置: 77", Assert.Single(game.Complaints));
    }

    [Fact]
    public void BuildingPlacesComeFromTheMergeTable()
    {
        InteractUnitData[] places = Factory.GetMapConfig(1002)!.InteractUnitDatas!;
        Assert.Equal([1, 2, 3, 4], places.Select(place => place.slotId));
        Assert.Equal(new fix2(24, 22), places[0].obstacleData.WorldPosition);
        Assert.Null(Factory.GetMapConfig(1001)!.InteractUnitDatas);
    }
}
