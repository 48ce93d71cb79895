namespace CSCommon.Stage;

/// <summary>Seconds that a troop waits for each of its revivals. The list starts again where it ends.</summary>
public readonly struct RevivalWaits
{
    private readonly fix[] _seconds;

    /// <param name="revivals">How many the row allows.</param>
    public RevivalWaits(RowCells cells, int column, int revivals = int.MaxValue)
    {
        _seconds = cells.Fixes(column) ?? [];
        if (_seconds.Length == 0 && revivals > 0)
            Log.Error($"The row {cells.Int(0)} has no waiting time for the dead, they come back at once");
    }

    public fix this[int revivals] => _seconds is { Length: > 0 } ? _seconds[revivals % _seconds.Length] : fix.Zero;
}
