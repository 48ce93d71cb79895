namespace Ombrel.Simulation.Tests.Fight;

/// <summary>Rows of the skill table, with the few cells that a test is about.</summary>
public static class SkillRow
{
    private static readonly DesignTable<BulletEmission> NoEmissions = new("none", 0, cells => new BulletEmission(cells));

    /// <summary>A normal attack of the nearest enemy: hits once after half a second, from one away.</summary>
    public static string Attack(int id, params (int Column, string Text)[] cells) =>
        Of(id, [(1, "1"), (5, "1"), (7, "0,0"), (11, "1000"), (15, "1000"), (25, "1000"), (29, "1000,500"), (30, "1"), (33, "1"), .. cells]);

    public static string Of(int id, params (int Column, string Text)[] cells)
    {
        string[] row = Enumerable.Repeat("", SkillData.Columns).ToArray();
        row[0] = id.ToString();
        foreach ((int column, string text) in cells)
            row[column] = text;
        return string.Join('|', row);
    }

    public static SkillData Record(string row) => new(new(row.Split('|')), NoEmissions);
}
