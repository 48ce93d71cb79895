namespace CSCommon.SoldierSpawner.Data;

/// <summary>The tables of the soldiers without a troop.</summary>
public class SoldierSpawnerFactory
{
    private readonly GroupedTable<SoldierSpawnerData> _spawnerConfig =
        new("SoldierSpawner", SoldierSpawnerData.Columns, row => new(row));

    private readonly List<SoldierCountConverterData> _soldierCountConverterConfig =
        DesignRows.Read("SoldierConverter", SoldierCountConverterData.Columns, row => new SoldierCountConverterData(row));

    /// <summary>None for 0 and for an unknown id.</summary>
    public List<SoldierSpawnerData>? GetSpawnerConfig(int id) =>
        id == 0 ? null : _spawnerConfig.Find(id, "找不到刷兵配置， id：");

    /// <summary>By the first band that holds the input; 0 beyond all of them.</summary>
    public int ConvertSoldierCount(int input)
    {
        foreach (SoldierCountConverterData band in _soldierCountConverterConfig)
        {
            if (band.Convert(input, out int output))
                return output;
        }
        return 0;
    }
}
