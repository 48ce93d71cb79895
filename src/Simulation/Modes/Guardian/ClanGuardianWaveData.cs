namespace CSCommon.ClanGuardian.Data;

/// <summary>What comes at one moment of a wave in a clan's defence.</summary>
public sealed class ClanGuardianWaveData(RowCells cells) : WaveRow(cells, FirstWay, ClanGuardianWayPointData.WayCount)
{
    public const int Columns = FirstWay + ClanGuardianWayPointData.WayCount;

    private const int FirstWay = 6;

    /// <summary>What each group does to the main city.</summary>
    public DamageInfo Damage { get; } = DamageInfo.Read(cells.Fixes(4));

    public class DamageInfo : ArrivalDamage
    {
        internal static DamageInfo Read(fix[]? numbers) => Read<DamageInfo>(numbers);
    }
}
