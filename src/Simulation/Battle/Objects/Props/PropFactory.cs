namespace CSCommon.Prop.Data;

public class PropFactory
{
    private readonly DesignTable<DropData> _dropPropConfig = new("DropProp", DropData.Columns, row => new(row));

    public PropFactory()
    {
        foreach (string[] row in DesignDataLoader.LoadIfPresent("Assets/Res/Config/PropCombine.txt"))
        {
            if (row.Length >= PropCombineData.Columns)
                PropCombineConfig.Add(new(row));
            else
                Log.Error("PropCombine: too few cells in " + string.Join('|', row));
        }
    }

    /// <summary>The recipes in the order in which they are tried.</summary>
    public List<PropCombineData> PropCombineConfig { get; } = [];

    public DropData? GetDropPropConfig(int id) => _dropPropConfig.Find(id, "找不到掉落配置 ");
}
