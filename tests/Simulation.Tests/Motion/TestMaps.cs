namespace Ombrel.Simulation.Tests.Motion;

internal static class TestMaps
{
    /// <summary>A map without margin whose cells are given row by row from the south.</summary>
    public static MapData Grid(params string[] rows) =>
        Create(1, rows[0].Length, rows.Length, string.Concat(rows));

    public static MapData Create(int id, int width, int depth, string cells) =>
        new(new([$"{id}", "test", $"{width * 1000},{depth * 1000}", "1000", cells, "0,0", "0", "0", "", "", "", "", "", ""]), null);

    /// <summary>40 by 30 with a margin of 1.</summary>
    public static MapData Field() => new(new(FieldRow()), null);

    public static string[] FieldRow() =>
        ["1001", "field", "40000,30000", "1000", new string('1', 1200), "1000,1000", "0", "3", "",
            "10000,15000,30000,15000,7000", "0,90000", "", "", "5000,6000,7000,8000"];
}
