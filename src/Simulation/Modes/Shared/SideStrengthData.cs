namespace CSCommon.Stage;

/// <summary>How strong the server lets a side fight: factors on the attributes of its units.</summary>
public class SideStrengthData(RowCells cells)
{
    public int Id { get; } = cells.Int(0);
    public fix MaxHp { get; } = cells.Fix(1);
    public fix Damage { get; } = cells.Fix(2);
}
