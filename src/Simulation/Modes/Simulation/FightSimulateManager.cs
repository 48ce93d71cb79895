namespace CSCommon.FightSimulate.Data;

public class FightSimulateManager
{
    private readonly DesignTable<FightSimulateData> _battles = new("FightSimulateDef", FightSimulateData.Columns, cells => new(cells));

    public FightSimulateData? GetDungeonConfig(int id) => _battles.Find(id, "找不到副本配置 ");

    public Dictionary<int, FightSimulateData> GetAllConfigs()
    {
        var all = new Dictionary<int, FightSimulateData>();
        foreach (int id in _battles.Keys)
        {
            if (_battles.Get(id) is { } battle)
                all.Add(id, battle);
        }
        return all;
    }
}
