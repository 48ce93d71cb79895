namespace CSCommon.WeeklyCycle.Data;

public class WeeklyCycleManager
{
    private readonly DesignTable<WeeklyCycleData> _rows = new("PworldWeekLoopDef", WeeklyCycleData.Columns, cells => new(cells));

    public WeeklyCycleData? GetConfig(int id) => _rows.Find(id, "找不到周循环数据， id：");
}
