namespace CSCommon.Campaign.Data;

/// <summary>A campaign: waves that are fought one after another.</summary>
public sealed class CampaignData(RowCells cells) : IBattleConfig
{
    public const int Columns = 4;

    public int Id { get; } = cells.Int(0);

    /// <summary>Of the whole campaign.</summary>
    public fix Time { get; } = cells.Fix(1);
    public int MapId { get; } = cells.Int(2);

    /// <summary>Ids of the waves in the order of play.</summary>
    public int[] Wave { get; } = cells.Ints(3) ?? [];
}
