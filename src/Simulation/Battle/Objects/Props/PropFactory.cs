namespace CSCommon.Prop.Data;

public class PropFactory
{
    private readonly DesignTable<DropData> _dropPropConfig = new("DropProp", DropData.Columns, row => new(row));

    /// <summary>The recipes in the order in which they are tried.</summary>
    public List<PropCombineData> PropCombineConfig { get; } =
        DesignRows.Read("PropCombine", PropCombineData.Columns, row => new PropCombineData(row));

    public DropData? GetDropPropConfig(int id) => _dropPropConfig.Find(id, "找不到掉落配置 ");
}
