using CSCommon.UnitsAI;

namespace Ombrel.Simulation.Tests.Troops;

public class MapGridTests
{
    // Cells are half a unit wide; the goal is (5, 5) in cell (10, 10).
    [Theory]
    [InlineData(0.9, 0, false, 0, 0)]
    [InlineData(1, 0, true, 4.5, 4.5)]
    [InlineData(1, 0.6, false, 0, 0)] // the whole ring around the goal is too near
    [InlineData(1.5, 0.6, true, 4, 4)]
    public void TheFreeCellWithTheFewestStepsWins(double maxDistance, double minDistance, bool found, double x, double z)
    {
        var grid = new MapGrid();
        grid.Reset(new fix2(10, 10));

        Assert.Equal(found, grid.FindFreePoint(
            TroopField.At(0, 0), TroopField.At(5, 5), (fix)maxDistance, (fix)minDistance, out int row, out _, out fix3 point));
        Assert.Equal(found, row >= 0);
        TroopField.Near(x, z, point);
    }

    [Fact]
    public void TakenCellsAreRefusedUntilReleased()
    {
        var grid = new MapGrid();
        grid.Reset(new fix2(10, 6));

        Assert.True(grid.Occupy(TroopField.At(9.9, 5.9), out int row, out int col));
        Assert.Equal((11, 19), (row, col));
        Assert.False(grid.Occupy(TroopField.At(9.6, 5.6), out int other, out _));
        Assert.Equal(-1, other);
        Assert.False(grid.Occupy(TroopField.At(-0.1, 0), out _, out _));
        grid.Release(ref row, ref col);
        Assert.Equal(-1, row);
        Assert.True(grid.Occupy(TroopField.At(9.6, 5.6), out _, out _));
    }
}
