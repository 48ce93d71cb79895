namespace CSCommon.SoldierSpawner.Data;

/// <summary>A band of the curve from the worth of a defeated troop to the soldiers it leaves.</summary>
public class SoldierCountConverterData
{
    public const int Columns = 4;

    private readonly int _min;
    private readonly int _max;
    private readonly int _base;
    private readonly fix _ratio;

    public SoldierCountConverterData(string[] cells)
    {
        var row = new RowCells(cells);
        _min = row.Int(0);
        _max = row.Int(1);
        _base = row.Int(2);
        _ratio = row.Fix(3);
    }

    /// <summary>False when the input lies outside the band, whose lower bound doesn't belong to it.</summary>
    public bool Convert(int input, out int output)
    {
        output = 0;
        if (input <= _min || input > _max)
            return false;
        output = _base + fixMath.floorToInt((input - _min) * _ratio);
        return true;
    }
}
