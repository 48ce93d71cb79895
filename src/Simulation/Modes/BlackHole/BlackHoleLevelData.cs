namespace CSCommon.BlackHole.Data;

public sealed class BlackHoleLevelData(RowCells cells)
{
    public const int Columns = 9;

    public int Level { get; } = cells.Int(0);

    /// <summary>The gold that the next level costs.</summary>
    public int UpgradeExp { get; } = cells.Int(1);
    public fix Radius { get; } = cells.Fix(2);
    public fix CameraSize { get; } = cells.Fix(3);
    public fix Speed { get; } = cells.Fix(4);

    /// <summary>How far from its rim a hole pulls smaller ones, and how strongly at the rim.</summary>
    public fix DisengageDistance { get; } = cells.Fix(5);
    public fix MaxInfluenceSpeed { get; } = cells.Fix(6);

    /// <summary>Share of the initial gold that it draws each second from a smaller hole it overlaps; more the deeper that one lies in it.</summary>
    public fix Suck { get; } = cells.Fix(7);
    public fix ExtraSuck { get; } = cells.Fix(8);

    public bool IsMaxLevel { get; set; }
}
