namespace CSCommon.TroopsAI.Data;

/// <summary>A kind of robot troops. A robot takes of each list the entry of its number, starting again at the end.</summary>
public class TroopRobotData
{
    public const int Columns = 5;

    public TroopRobotData(string[] cells)
    {
        StringUtils.Parse(cells[0], out int id);
        StringUtils.Parse(cells[1], out int[]? lineup, ',');
        StringUtils.Parse(cells[2], out int[]? commonSkillId, ',');
        StringUtils.Parse(cells[3], out int[]? ai, ',');
        StringUtils.Parse(cells[4], out int[]? crystalAI, ',');
        Id = id;
        Lineup = lineup;
        CommonSkillId = commonSkillId;
        AI = ai;
        CrystalAI = crystalAI;
    }

    public int Id { get; }
    public int[]? Lineup { get; }
    public int[]? CommonSkillId { get; }
    public int[]? AI { get; }

    /// <summary>The behaviours of lane battles.</summary>
    public int[]? CrystalAI { get; }
}
