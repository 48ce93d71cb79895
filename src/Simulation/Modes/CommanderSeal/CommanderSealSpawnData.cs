namespace CSCommon.CommanderSealDungeon.Data;

/// <summary>Units that appear together in front of the squad.</summary>
public sealed class CommanderSealSpawnData
{
    public const int Columns = 4;

    public CommanderSealSpawnData(RowCells cells)
    {
        if (cells.Fixes(1) is [var x, var z, ..])
            SpawnPoint = new fix3(x, fix.Zero, z);
        fix[] numbers = cells.Fixes(2) ?? [];
        FollowerList = new FollowerData[numbers.Length / 3];
        for (int i = 0; i < FollowerList.Length; i++)
        {
            var place = new fix3(numbers[3 * i + 1], fix.Zero, numbers[3 * i + 2]);
            FollowerList[i] = new FollowerData(fix.FloorToInt(numbers[3 * i]), SpawnPoint + place);
        }
        Stage = cells.Int(3);
    }

    public fix3 SpawnPoint { get; }
    public FollowerData[] FollowerList { get; }

    /// <summary>The stars that getting this far is worth.</summary>
    public int Stage { get; }

    public readonly record struct FollowerData(int Id, fix3 Point);
}
