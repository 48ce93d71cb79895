namespace CSCommon.Role.Data;

/// <summary>A dress item: a head icon, and a skin for one hero.</summary>
public class DressData
{
    public const int Columns = 4;

    public DressData(string[] cells)
    {
        var row = new RowCells(cells);
        Id = row.Int(0);
        HeadIcon = row.Text(1);
        HeroSerialNumber = row.Int(2);
        Skin = row.Text(3);
    }

    public int Id { get; }
    public string HeadIcon { get; }
    public int HeroSerialNumber { get; }
    public string Skin { get; }

    public string? GetSkin(int heroSerialNumber) => heroSerialNumber == HeroSerialNumber ? Skin : null;
}
