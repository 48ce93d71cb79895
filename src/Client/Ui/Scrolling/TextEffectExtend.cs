namespace ClientOnly.UI;

/// <summary>Widens the space between a text's letters.</summary>
public sealed class TextEffectExtend : Component, IMeshEffect
{
    private const int Corners = 4;

    [Stored]
    public float spacing
    {
        get;
        set
        {
            field = value;
            GetComponent<UiText>()?.MarkMeshDirty();
        }
    }

    /// <summary>Each character has a quad, blanks and line breaks too.</summary>
    public void Change(GraphicMesh mesh)
    {
        if (spacing == 0f || GetComponent<UiText>() is not { } text)
            return;
        Span<Vertex> vertices = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(mesh.Vertices);
        foreach (TextLayout.Line line in text.Layout.Lines)
        {
            for (int i = 1; i < line.Count; i++)
            {
                int first = (line.First + i) * Corners;
                for (int corner = first; corner < first + Corners && corner < vertices.Length; corner++)
                    vertices[corner].Position.X += spacing * i;
            }
        }
    }
}
