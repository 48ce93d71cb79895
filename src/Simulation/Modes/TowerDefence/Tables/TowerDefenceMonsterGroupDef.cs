namespace CSCommon.TowerDefence.Data;

/// <summary>What a wave of the night brings at one time.</summary>
public sealed class TowerDefenceMonsterGroupDef(RowCells cells) : WaveRow(cells, FirstWay, Ways)
{
    public const int Columns = FirstWay + Ways + 1;

    private const int FirstWay = 9;
    private const int Ways = 5;

    /// <summary>How many ways a row knows.</summary>
    public static int WayCount { get; } = Ways;

    /// <summary>What each group does to the main city.</summary>
    public DamageInfo Damage { get; } = DamageInfo.Read(cells.Fixes(4));

    /// <summary>0 for none, as the damage factor.</summary>
    public fix HpFactor { get; } = cells.Fix(6);
    public fix DamageFactor { get; } = cells.Fix(7);
    public fix[]? StayParams { get; } = cells.Fixes(8);

    /// <summary>A group dies when it reaches the main city.</summary>
    public bool IsMonveEndDie { get; } = cells.Bool(FirstWay + Ways);

    public class DamageInfo : ArrivalDamage
    {
        internal static DamageInfo Read(fix[]? numbers) => Read<DamageInfo>(numbers);
    }
}
