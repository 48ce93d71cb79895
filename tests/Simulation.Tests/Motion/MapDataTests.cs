namespace Ombrel.Simulation.Tests.Motion;

public class MapDataTests
{
    private readonly MapData _field = TestMaps.Field();

    [Fact]
    public void TheRowGivesPointsFacingsAndShops()
    {
        Assert.Equal([new fix3(10, 0, 15), new fix3(30, 0, 15)], _field.SpawnPoint!);
        Assert.Equal([0, 1], _field.SpawnIndex!);
        Assert.Same(_field.SpawnPoint, _field.SpawnPointForTeam);
        Assert.Equal(90 * fix.FromRaw(74961320), _field.SpawnRotation![1]);
        Assert.True(_field.FixPlayerSpawnPoint);
        Assert.Equal(2, _field.PlayerSpawnIndex);
        Assert.Null(_field.InitialSpawnSoldierPoint);
        Assert.Equal(40, _field.GridConfig.gridWidth);
    }

    [Theory]
    [InlineData("5000", null)]
    [InlineData("5000,6000", "0,0")]
    [InlineData("5000,6000,7000,8000", "5000,6000 0,0")]
    [InlineData("1,2,3,4,5", "1,2 2,3")]
    public void NeighbouringShopsShareAValue(string cell, string? expected)
    {
        string[] row = TestMaps.FieldRow();
        row[13] = cell;
        fix2[]? shops = new MapData(new(row), null).ShopPos;
        Assert.Equal(expected, shops == null ? null : string.Join(' ', shops.Select(shop => $"{shop.x},{shop.y}")));
    }

    [Fact]
    public void TheMarginBelongsToTheOutside()
    {
        Assert.False(_field.IsInMap(new fix3(1, 0, 15), 0));
        Assert.True(_field.IsInMap(new fix3(1.001f, 0, 15), 0));
        Assert.False(_field.IsInMap(new fix3(39, 0, 15), 0));
        Assert.Equal(new fix3(-1, 0, 1), _field.OutOfMap(new fix3(0.5f, 0, 40), 0));
        Assert.Equal(fix3.zero, _field.OutOfMap(new fix3(20, 0, 15), 0));
    }

    [Fact]
    public void PointsAreHeldInTheSizeThatTheBattleGave()
    {
        var outside = new fix3(50, 7, -3);
        Assert.Equal(new fix3(38.5f, 7, 1.5f), _field.Clamp(outside, fix.Half));
        _field.NewSize = new fix2(20, 20);
        Assert.Equal(new fix3(18.5f, 7, 1.5f), _field.Clamp(outside, fix.Half));
        Assert.True(_field.IsInMap(new fix3(30, 0, 15), 0));
        _field.Clear();
        Assert.Equal(new fix2(40, 30), _field.Size);
    }
}
