using Client.Common;

namespace Ombrel.Simulation.Tests.Kernel;

public class TableTests
{
    [Fact]
    public void CellsReadAsTheyAreWritten()
    {
        using var game = new TestGame();
        Assert.True(StringUtils.Parse("1500", out fix number));
        Assert.Equal((fix)1.5f, number);
        Assert.True(StringUtils.Parse("", out number));
        Assert.True(StringUtils.Parse(" 42 ", out int whole));
        Assert.Equal(42, whole);
        Assert.True(StringUtils.Parse("1,,3", out int[]? list, ','));
        Assert.Equal([1, 0, 3], list!);
        Assert.False(StringUtils.Parse("", out list, ','));
        Assert.True(StringUtils.Parse("1,2;3;;4,5", out int[]?[]? nested, ',', ';'));
        Assert.Equal([[1, 2], [3], null, [4, 5]], nested);
        Assert.True(StringUtils.Parse("1000,2000;3000,4000", out fix2[]? points));
        Assert.Equal([new(1, 2), new(3, 4)], points!);
        Assert.True(StringUtils.ParseDecimal("0.0015", out number));
        Assert.Equal((fix)1 / 1000, number);
        Assert.Empty(game.Complaints);

        foreach (string bad in new[] { "1.5", "4,2", "x" })
            Assert.False(StringUtils.Parse(bad, out fix _));
        Assert.False(StringUtils.Parse("1000", out fix2 _));
        Assert.Equal(4, game.Complaints.Count);
        Assert.EndsWith("1.5", game.Complaints[0]);
    }

    [Fact]
    public void MiscValuesAreThousandths()
    {
        using var game = new TestGame(("Misc", "7|1500,2,-2500\n8|1000,2000,3000,4000,5000\n9|1\n9|2\n10|"));
        Assert.True(MiscConfig.Get(7, 2, out int whole));
        Assert.Equal(-3, whole);
        Assert.True(MiscConfig.GetCoord(8, out fix3[]? points));
        Assert.Equal([new(1, 0, 2), new(3, 0, 4)], points!);
        Assert.Equal(2, game.Complaints.Count);
        Assert.False(MiscConfig.Get(7, 3, out whole));
        Assert.False(MiscConfig.Get(1000000, out int[]? _));
        Assert.Equal(4, game.Complaints.Count);
    }

    [Fact]
    public void AWrongNumberIsReportedOnceWithItsPlace()
    {
        using var game = new TestGame(("Sample", """
            #id|single|list, from 1 on|nested(kind: numbers)|points|pairs|more
            1|many|1,ten,,3|1,2;3,four;;5|1000,2000;5|
            2||||1000,2000|1,2;3,x
            3|1|2|3|4,5|6,7|extra
            """));
        var table = new DesignTable<object>("Sample", 6, row =>
        {
            int single = row.Int(1);
            int[] list = row.Ints(2) ?? [];
            int sum = row.Texts(3)?.Sum(piece => RowCells.Ints(piece)?.Sum() ?? 0) ?? 0;
            return (single, string.Join(' ', list), sum, row.Fix2s(4)!.Length, row.WholePairs(5).Length);
        });
        for (int i = 0; i < 2; i++)
        {
            Assert.Equal((0, "1 0 0 3", 11, 2, 0), table.Get(1));
            Assert.Null(table.Get(2));
            Assert.NotNull(table.Get(3));
        }
        string[] expected =
        [
            "row 1, column 2 (single)|many", "row 1, column 3 (list)|ten", "row 1, column 4 (nested)|four", "row 1, column 5 (points)|5",
            "row 2 can't be read: column 6 (pairs)|",
        ];
        Assert.Equal(expected.Length, game.Complaints.Count);
        foreach ((string place, string complaint) in expected.Zip(game.Complaints))
        {
            Assert.StartsWith("Error Sample: the " + place.Split('|')[0], complaint);
            Assert.EndsWith(place.Split('|')[1], complaint);
        }

        // Without a name the number has to do; and lists that come from elsewhere are taken as they are.
        _ = new RowCells(["7", "none"], "Nameless").Int(1);
        Assert.StartsWith("Error Nameless: the row 7, column 2: ", game.Complaints[^1]);
        Assert.True(StringUtils.Parse("1,no", out int[]? _, ','));
        Assert.False(StringUtils.Parse("no", out int _));
        Assert.Equal(expected.Length + 2, game.Complaints.Count);
        Assert.DoesNotContain("row", game.Complaints[^1]);
    }

    [Fact]
    public void ShortRowsAreMissingAndSaidOnce()
    {
        using var game = new TestGame(("Sample", "#id|name|power\n1|one|5\n2|two\n"));
        var table = new DesignTable<string>("Sample", 3, cells => cells.Text(1));
        Assert.Equal("one", table.Get(1));
        Assert.Null(table.Get(2));
        Assert.Null(table.Get(2));
        Assert.Null(table.Get(3));
        Assert.Equal([1, 2], table.Keys);
        Assert.Contains("Sample", Assert.Single(game.Complaints));

        var strict = new DesignTable<string>("Sample", 2, cells => int.Parse(cells.Text(1)).ToString());
        Assert.Null(strict.Get(1));
        Assert.Null(strict.Get(1));
        Assert.Equal(2, game.Complaints.Count);
    }

    /// <summary>What follows it stands in wrong columns.</summary>
    [Fact]
    public void ACellTooManyIsTold()
    {
        using var game = new TestGame(("Sample", "#id|speed|size\n1|5|\n2||5|\n"));
        var table = new DesignTable<object>("Sample", 3, cells => (cells.Int(1), cells.Int(2)));
        Assert.Equal((0, 5), table.Get(2));
        Assert.Equal("Error Sample: the row 2 has 4 cells for 3 columns", Assert.Single(game.Complaints));
    }

    [Fact]
    public void AChangedTableIsReadAnewAndTheOthersStay()
    {
        using var game = new TestGame(("Sample", "1|one\n2|two"), ("Other", "1|one"));
        DesignTable<string> sample = new("Sample", 2, cells => cells.Text(1)), other = new("Other", 2, cells => cells.Text(1));
        var groups = new GroupedTable<string>("Sample", 2, cells => cells.Text(1));
        Assert.Equal(("one", "one", "one"), (sample.Get(1), other.Get(1), Assert.Single(groups.Find(1, "")!)));

        DesignDataLoader.Source = _ => "1|new\n3|three";
        Assert.Equal("one", sample.Get(1));
        DesignDataLoader.Reload("Sample");
        Assert.Equal(("new", null, "three"), (sample.Get(1), sample.Get(2), sample.Get(3)));
        Assert.Equal([1, 3], sample.Keys);
        Assert.Equal("new", Assert.Single(groups.Find(1, "")!));
        Assert.Equal("one", other.Get(1));
    }
}
