using CSCommon.Utilities;
using Xunit;

namespace Ombrel.Simulation.Tests.Motion;

public class SpatialTests
{
    [Fact]
    public void RectangleKeepsItsMaximaAndTreatsItsEdgesDifferently()
    {
        var rect = new RectFix(0, 0, 2, 2);
        Assert.True(rect.Contains(fix2.zero));
        Assert.False(rect.Contains(new fix2(2, 1)));
        Assert.True(rect.Overlaps(new RectFix(2, 2, 1, 1)));
        Assert.False(rect.Overlaps(new RectFix(2 + fix.Epsilon, 0, 1, 1)));

        rect.x = 5;
        Assert.Equal(7, rect.XMax);
        rect.width = 3;
        Assert.Equal(8, rect.XMax);
        Assert.Equal(new fix2(6.5f, 1), rect.center);
        Assert.Equal(fix.MaxValue, new RectFix(fix.MaxValue, 0, 1, 1).XMax);
    }

    [Theory]
    [InlineData(0f, 0f, 0, 0)]
    [InlineData(0.5f, 2.999f, 0, 2)]
    [InlineData(-0.5f, 0f, -1, 0)]
    [InlineData(-1f, -2f, -2, -3)]
    public void PointsFallIntoCells(float x, float y, int column, int row) =>
        Assert.Equal(new Vector2Int(column, row), new GridConfig().GetGridCoord(new fix2(x, y)));

    [Fact]
    public void CellsHaveCentredIndicesWorldPointsAndDiagonalNeighbours()
    {
        var grid = new GridConfig();
        Assert.Equal(new Vector2Int(-5, -9), grid.GetGridCoord(0));
        Assert.Equal(new Vector2Int(-2, -7), grid.GetGridCoord(23));
        Assert.Equal(new fix2(2.5f, 3.5f), grid.GetWorldCoord(2, 3, GridConfig.WorldCoordMode.Center));
        Assert.Equal(new fix2(3, 4), grid.GetWorldCoord(2, 3, GridConfig.WorldCoordMode.TopRight));

        Assert.Equal(new Vector2Int(1, -1), grid.GetForwardCoord(new fix2(0.5f, 0.5f), fix2.right, out Vector2Int offset));
        Assert.Equal(new Vector2Int(1, -1), offset);
        Assert.Equal(default, grid.GetForwardCoord(new fix2(0.5f, 0.5f), fix2.zero, out offset));

        Assert.Equal(new Vector2Int(int.MinValue, 0), new Vector2Int(int.MinValue, 0) / -1);
        Assert.Equal(default, new Vector2Int(7, 7) / 0);
    }

    [Fact]
    public void TreeFilesItemsByPlaceAndAnswersInAFixedOrder()
    {
        var tree = new QuadTree<TestThing>(new RectFix(0, 0, 100, 100));
        TestThing topRight = Put(tree, 80, 80);
        TestThing middle = Put(tree, 49, 49);
        TestThing bottomLeft = Put(tree, 10, 10);
        TestThing topLeft = Put(tree, 10, 80);
        TestThing outside = Put(tree, 99, 99);

        Assert.Null(outside.Parent);
        Assert.Equal([middle, bottomLeft, topLeft, topRight], tree.AllContents);
        // What only touches the query across a child's border is not looked at.
        Assert.Equal([middle, bottomLeft], tree.Query(new RectFix(5, 5, 44, 44)));
        Assert.Equal(new RectFix(0, 0, 12.5f, 12.5f).ToString(), NodeOf(bottomLeft).Bounds.ToString());
    }

    [Fact]
    public void MovedItemsAreFiledAnew()
    {
        var tree = new QuadTree<TestThing>(new RectFix(0, 0, 100, 100));
        TestThing thing = Put(tree, 10, 10);

        MoveTo(thing, 80, 10);
        Assert.Equal([thing], tree.Query(new RectFix(78, 8, 6, 6)));
        Assert.Empty(tree.Query(new RectFix(8, 8, 6, 6)));

        // Outside the map it stays in its node, and whoever takes the whole node still finds it.
        MoveTo(thing, 99, 10);
        Assert.Equal([thing], tree.Query(new RectFix(50, 0, 40, 40)));

        MoveTo(thing, 49, 49);
        Assert.Same(NodeOf(thing), NodeOf(Put(tree, 49, 49)));
        MoveTo(thing, 10, 10);
        Assert.Equal(50, NodeOf(thing).Bounds.width);

        NodeOf(thing).RemoveChild(thing);
        Assert.Null(thing.Parent);
        Assert.Single(tree.AllContents);
    }

    private static QuadTreeNode<TestThing> NodeOf(TestThing thing) => (QuadTreeNode<TestThing>)thing.Parent!;

    private static TestThing Put(QuadTree<TestThing> tree, fix x, fix y)
    {
        var thing = new TestThing { Bounds = new RectFix(x, y, 2, 2) };
        tree.Insert(thing);
        return thing;
    }

    private static void MoveTo(TestThing thing, fix x, fix y)
    {
        thing.Bounds = new RectFix(x, y, 2, 2);
        NodeOf(thing).UpdateItemsParent(thing);
    }
}
