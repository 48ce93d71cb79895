namespace Assets.PathFinding;

/// <summary>The document of a map that is being laid out.</summary>
public class MapDataAsset
{
    public MapDataEditor? mapDataEditor;

    /// <summary>The cells as <see cref="MapEditor.ExportGridData"/> writes them.</summary>
    public byte[]? gridData;
}
