/*
 * Loads the table of passive effects when it is constructed and hands out the shared records by
 * id. An unknown id is logged and gives null, which callers must expect.
 */
namespace CSCommon.PassiveImpact;

public class PassiveImpactFactory
{
    private readonly DesignTable<PassiveImpactData> _impacts =
        new("PassiveImpact", PassiveImpactData.Columns, cells => new PassiveImpactData(cells));

    public PassiveImpactFactory() => ReadPassiveImpactConfig();

    public void ReadPassiveImpactConfig() => _impacts.Load();

    /// <summary>The table's own record, which nobody may change.</summary>
    public PassiveImpactData? GetPassiveImpactConfig(int id)
    {
        PassiveImpactData? impact = _impacts.Get(id);
        if (impact == null)
            Log.Error("找不到 被动效果 配置， id：" + id);
        return impact;
    }
}
