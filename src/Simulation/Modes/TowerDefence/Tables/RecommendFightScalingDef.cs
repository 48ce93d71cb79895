namespace CSCommon.TowerDefence.Data;

/// <summary>What monsters are scaled by where the player's share of the recommended power lies in a band.</summary>
public sealed class RecommendFightScalingDef(RowCells cells)
{
    public const int Columns = 5;

    public int ID { get; } = cells.Int(0);
    public int ScalingGroup { get; } = cells.Int(1);

    /// <summary>In ten-thousandths, itself in the band.</summary>
    public int RatioMin { get; } = cells.Int(2);

    /// <summary>In ten-thousandths, itself above the band.</summary>
    public int RatioMax { get; } = cells.Int(3);
    public int ProperScalingId { get; } = cells.Int(4);
}
