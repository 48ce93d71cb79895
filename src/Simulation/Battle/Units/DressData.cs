namespace CSCommon.Role.Data;

/// <summary>A dress item: a head icon, and a skin for one hero.</summary>
public class DressData(RowCells cells)
{
    public const int Columns = 4;

    public int Id { get; } = cells.Int(0);
    public string HeadIcon { get; } = cells.Text(1);
    public int HeroSerialNumber { get; } = cells.Int(2);
    public string Skin { get; } = cells.Text(3);

    public string? GetSkin(int heroSerialNumber) => heroSerialNumber == HeroSerialNumber ? Skin : null;
}
