using Assets.PathFinding;

namespace Ombrel.Simulation.Tests.Motion;

public class AStarTests
{
    private static readonly string[] Ring = ["111", "101", "111"];

    private readonly AStar _finder = new();

    [Theory]
    [InlineData("111 101 111", 0.5f, 0.5f, 2.5f, 2.5f, "1.5,0.5 2.5,0.5 2.5,1.5 2.5,2.5")]
    [InlineData("11111 11111 11111", 0.5f, 0.5f, 4.5f, 1.25f, "1.5,1.5 2.5,1.5 3.5,1.5 4.5,1.25")]
    [InlineData("111 111 111", 0.5f, 0.5f, 2.5f, 2.5f, "1.5,1.5 2.5,2.5")]
    [InlineData("11", 0.2f, 0.2f, 0.7f, 0.9f, "0.5,0.5")]
    [InlineData("110", 0.5f, 0.5f, 2.5f, 0.5f, "1.5,0.5")]
    [InlineData("132", 0.5f, 0.5f, 2.5f, 0.5f, "1.5,0.5")]
    [InlineData("10 01", 0.5f, 0.5f, 1.5f, 1.5f, null)]
    [InlineData("111", 0.5f, 0.5f, 3.5f, 0.5f, null)]
    public void PathsTakeTheSameCellsEverywhere(string rows, float x, float z, float toX, float toZ, string? expected)
    {
        Enter(TestMaps.Grid(rows.Split(' ')));
        Assert.Equal(expected, Path(x, z, toX, toZ));
    }

    [Fact]
    public void AnEarlierBattleLeavesNoTraceInPaths()
    {
        MapData ring = TestMaps.Grid(Ring);
        Enter(ring);
        string? first = Path(0.5f, 0.5f, 2.5f, 2.5f);

        // The way along row 0 is built over, then another map is played.
        _finder.AddObstruct(new fix3(1.5f, 0, 0.5f), 0.4f);
        Assert.Equal("0.5,1.5 0.5,2.5 1.5,2.5 2.5,2.5", Path(0.5f, 0.5f, 2.5f, 2.5f));
        Enter(TestMaps.Grid("11", "11"));
        Assert.Null(Path(0.5f, 0.5f, 2.5f, 2.5f));

        Enter(ring);
        Assert.Equal(first, Path(0.5f, 0.5f, 2.5f, 2.5f));
        Enter(TestMaps.Create(2, 3, 3, ""));
        Assert.False(_finder.IsInit);
    }

    [Fact]
    public void BuildingsBlockTheCellsTheyTouch()
    {
        Enter(TestMaps.Grid("111"));
        _finder.AddObstruct(new fix3(0.5f, 0, 0.5f), 0.5f);
        Assert.False(_finder.IsWalkable(new fix2(1.5f, 0.5f), false));
        Assert.True(_finder.IsWalkable(new fix2(1.5f, 0.5f), true));
        Assert.True(_finder.IsWalkable(new fix2(2.5f, 0.5f), false));

        _finder.RemoveObstruct(new fix3(0.5f, 0, 0.5f), 0.5f);
        Assert.True(_finder.IsWalkable(new fix2(1.5f, 0.5f), false));
    }

    [Fact]
    public void MissingCellTextIsBlockedAndReportedOnce()
    {
        using var game = new TestGame();
        Enter(TestMaps.Create(77, 3, 1, "11"));
        Assert.Equal("1.5,0.5", Path(0.5f, 0.5f, 2.5f, 0.5f));
        Assert.Contains("77", Assert.Single(game.Complaints));
    }

    [Fact]
    public void LinesStopBeforeTheFirstBlockedCell()
    {
        Enter(TestMaps.Grid("1110", "1111"));
        Assert.Equal(new fix2(0.75f, 0.5f), _finder.Raycast(new fix2(0.5f, 0.5f), fix2.right, 0.25f, false));
        Assert.InRange((float)_finder.Raycast(new fix2(0.5f, 0.5f), fix2.right, 5, false).x, 2.85f, 3f);
        Assert.Equal(new fix2(3.5f, 0.5f), _finder.Raycast(new fix2(3.5f, 0.5f), fix2.right, 1, false));

        var nodes = new List<Node?>();
        _finder.GetNodesUnderPoint(1, 1, nodes);
        Assert.Equal([(0, 0), (0, 1), (1, 0), (1, 1)], nodes.Select(node => (node!.Row, node.Col)));
        _finder.GetNodesUnderPoint(1, 0.5f, nodes);
        Assert.Equal([(0, 0), (0, 1)], nodes.Select(node => (node!.Row, node.Col)));

        Assert.Equal(2f, AStar.GetLineFunction(fix2.zero, new fix2(2, 4), 0)(1));
        Assert.Equal(1f, AStar.GetLineFunction(fix2.zero, new fix2(2, 4), 1)(2));
    }

    private void Enter(MapData map)
    {
        _finder.Parse(map);
        map.Clear();
    }

    private string? Path(float x, float z, float toX, float toZ)
    {
        var path = new List<fix2>();
        return _finder.FindPath(new fix2(x, z), new fix2(toX, toZ), path)
            ? string.Join(' ', path.Select(point => $"{(float)point.x},{(float)point.y}"))
            : null;
    }
}
