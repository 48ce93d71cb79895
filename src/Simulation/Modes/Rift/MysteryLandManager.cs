namespace CSCommon.MysteryLand.Data;

/// <summary>The tables of the rifts. Places and features have the form of the season's.</summary>
public class MysteryLandManager
{
    private readonly DesignTable<MysteryLandData> _stages = new("MysteryLand", MysteryLandData.Columns, cells => new(cells));
    private readonly DesignTable<StageStyleData> _styles = new("MysteryLandStyle", StageStyleData.Columns, cells => new(cells));
    private readonly DesignTable<StageFeatureData> _features = new("MysteryLandFeature", StageFeatureData.Columns, cells => new(cells));
    private readonly GroupedTable<DropConfig> _drops = new("MysteryLandDropConfig", DropConfig.Columns, cells => new(cells));
    private readonly PowerLadder _powerLadder;

    public MysteryLandManager() => _powerLadder = new(_stages.Keys, id => _stages.Get(id)?.GetStandardPower(1) ?? 0);

    public MysteryLandData? GetStageConfig(int id) => _stages.Find(id, "找不到关卡配置， id：");

    public StageStyleData? GetStageStyle(int id) => _styles.Find(id, "找不到地图风格配置， id：");

    public StageFeatureData? GetStageFeature(int id) => _features.Find(id, "找不到地图机制配置， id：");

    /// <summary>The rules of a stage's loot, in the order of the file.</summary>
    public List<DropConfig>? GetDropConfig(int dungeonId) => _drops.Find(dungeonId, "找不 大秘境 掉落配置， id：");

    public int OverGradePowerCount(long playerPower, int currentId) => _powerLadder.OverGradePowerCount(playerPower, currentId);

    public long GetPower(int currentId, int overCount) => _powerLadder.GetPower(currentId, overCount);
}
