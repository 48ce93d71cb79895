using CSCommon.PassiveImpact.Data;

namespace Ombrel.Simulation.Tests.Buff;

/// <summary>Rows of the tables of buffs and passive effects, with the few cells that a test is about.</summary>
public static class BuffRow
{
    /// <summary>A buff of level 1 that lasts so many thousandths of a second; a new one is always added.</summary>
    public static string Of(int id, int life, params (int Column, string Text)[] cells)
    {
        string[] row = Enumerable.Repeat("", BuffData.Columns).ToArray();
        row[0] = id.ToString();
        row[1] = "1";
        row[13] = life.ToString();
        row[40] = "9";
        foreach ((int column, string text) in cells)
            row[column] = text;
        return string.Join('|', row);
    }

    /// <summary>An effect of the owner's own events that always fires and reaches the owner.</summary>
    public static string Effect(int id, PassiveImpactData.TriggerEnum trigger, string impacts, params (int Column, string Text)[] cells)
    {
        string[] row = [id.ToString(), ((int)trigger).ToString(), "", "1", "0", "", "", "100", "3", impacts];
        foreach ((int column, string text) in cells)
            row[column] = text;
        return string.Join('|', row);
    }
}
