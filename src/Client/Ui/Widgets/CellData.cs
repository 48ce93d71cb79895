namespace ClientOnly.UI;

/// <summary>What scripts note down about a list's cell.</summary>
public sealed class CellData
{
    public UiItemCell? m_ListCell { get; set; }

    public ECellType m_CellType { get; set; }

    public bool m_IsActive { get; set; }

    public float m_CellSize { get; set; }
}
