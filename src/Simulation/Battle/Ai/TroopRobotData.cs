namespace CSCommon.TroopsAI.Data;

/// <summary>A kind of robot troops.</summary>
public class TroopRobotData
{
    /// <summary>Behaviours to choose from, and those of lane battles.</summary>
    public int[]? AI { get; set; }

    public int[]? CrystalAI { get; set; }
}
