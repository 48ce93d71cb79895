namespace CSCommon.EquipmentDungeon.Data;

/// <summary>One condition of a cell: its kind and the numbers that go with it.</summary>
public abstract class ConditionInfo(fix[] value)
{
    public fix[] Value { get; } = value;

    /// <summary>What the first number names: a monster, a prop, a country.</summary>
    public int Id => Number(0);

    public int Number(int index) => fix.FloorToInt(Fix(index));

    public fix Fix(int index) => index < Value.Length ? Value[index] : fix.Zero;
}
