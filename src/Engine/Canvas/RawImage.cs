namespace Ombrel.Engine;

/// <summary>A texture, or a part of it.</summary>
public class RawImage : Graphic
{
    [Stored]
    public Texture? Texture
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkDirty();
        }
    }

    /// <summary>The shown part, from 0 to 1; beyond it a repeating texture repeats.</summary>
    [Stored]
    public Rect UvRect
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMeshDirty();
        }
    } = new(0, 0, 1, 1);

    public override Texture? MainTexture => Texture;

    protected override void BuildMesh(GraphicMesh mesh)
    {
        mesh.Texture = MainTexture;
        mesh.AddQuad(RectTransform.Rect, UvRect, Color.Packed);
    }
}
