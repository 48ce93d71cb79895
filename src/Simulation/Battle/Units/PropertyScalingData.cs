namespace CSCommon.Role.Data;

/// <summary>How a robot or a monster differs from what the battle's power would make of it.</summary>
public class PropertyScalingData
{
    public const int Columns = 5;

    public PropertyScalingData(RowCells row)
    {
        Id = row.Int(0);
        HpScaling = row.Fix(1);
        DamageScaling = row.Fix(2);
        Property = BuffData.ParsePropertyInfo("机器人表中的 其他属性 字段配置错误", Id, row.Texts(3));
        PowerFactor = row.TenThousandths(4);
    }

    public int Id { get; }
    public fix HpScaling { get; }
    public fix DamageScaling { get; }

    /// <summary>Further attributes; an entry that didn't parse is empty.</summary>
    public BuffData.PropertyInfo?[]? Property { get; }

    public fix PowerFactor { get; }
}
