namespace CSCommon.SeasonStage.Data;

public partial class StageStyleData
{
    /// <summary>The poison around the safe area of a battle.</summary>
    public class PoisonInfo
    {
        /// <summary>The timeline of the safe area; 0 for a battle without one.</summary>
        public int Id;

        public bool IsCircular;
        public fix DamageToSoldier;
        public fix DamageToHero;

        /// <summary>Between which shares of the unit's hit points each hit draws what it adds.</summary>
        public fix2 DamageFactor;

        /// <summary>From the five cells that begin with a column.</summary>
        public static PoisonInfo Read(RowCells row, int column) => new()
        {
            Id = row.Int(column),
            IsCircular = row.Bool(column + 1),
            DamageToSoldier = row.Fix(column + 2),
            DamageToHero = row.Fix(column + 3),
            DamageFactor = row.Fix2(column + 4),
        };
    }
}
