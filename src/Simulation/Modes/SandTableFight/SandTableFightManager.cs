namespace CSCommon.SandTableFight.Data;

public class SandTableFightManager
{
    private readonly DesignTable<SandTableFightPropertyData> _properties =
        new("SandTableProperty", SandTableFightPropertyData.Columns, cells => new(cells));

    private readonly DesignTable<SandTableRobotData> _robots = new("SandboxNpcAiDef", SandTableRobotData.Columns, cells => new(cells));

    public SandTableFightPropertyData? GetPropertyConfig(int id) => _properties.Find(id, "找不到 战略沙盘 士气对应表， id：");

    public SandTableRobotData? GetRobotConfig(int id) => _robots.Find(id, "战略沙盘找不到机器人id：");
}
