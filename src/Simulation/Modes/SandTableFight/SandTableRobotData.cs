namespace CSCommon.SandTableFight.Data;

/// <summary>A city's defender who is no player. Its troops are all of one robot, drawn from the list.</summary>
public sealed class SandTableRobotData(RowCells cells)
{
    public const int Columns = 5;

    public int Id { get; } = cells.Int(0);

    /// <summary>Of each troop.</summary>
    public long Power { get; } = cells.Long(1);
    public int[]? RobotId { get; } = cells.Ints(2);
    public int HeadId { get; } = cells.Int(3);
    public string Name { get; } = cells.Text(4);

    /// <summary>The name as players read it: a number is one of the scripts' texts.</summary>
    public string ShownName => int.TryParse(Name, out int text) ? HostLuaBridge.GetTextFromLua(text) : Name;
}
