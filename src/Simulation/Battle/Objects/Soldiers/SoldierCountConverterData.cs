namespace CSCommon.SoldierSpawner.Data;

/// <summary>A band of the curve from the worth of a defeated troop to the soldiers it leaves.</summary>
public class SoldierCountConverterData(RowCells cells)
{
    public const int Columns = 4;

    private readonly int _min = cells.Int(0);
    private readonly int _max = cells.Int(1);
    private readonly int _base = cells.Int(2);
    private readonly fix _ratio = cells.Fix(3);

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
