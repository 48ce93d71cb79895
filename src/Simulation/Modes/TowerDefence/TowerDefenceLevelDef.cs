namespace CSCommon.TowerDefence.Data;

/// <summary>A level of something that can be built.</summary>
public class TowerDefenceLevelDef
{
    public int CheckId { get; set; }
    public int Level { get; set; }
}
