namespace CSCommon.TroopsAI.Data;

/// <summary>What the troop AI knows: its tables, and who targets whom.</summary>
public partial class TroopsAIManager
{
    public TroopRobotData? GetRobotConfig(int id) => null;

    public void Clear() => ClearTargets();
}
