using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Shows values as a filled shape: the first to the right, the others clockwise around the middle.</summary>
public sealed class RadarChartTexture : Image
{
    [Stored, AllowNull]
    public float[] values
    {
        get;
        set => field = value ?? [];
    } = [];

    [Stored] public Color fillColor { get; set; } = new(0f, 1f, 1f, 0.5f);

    /// <summary>How far the value 1 reaches: a share of the rectangle's shorter side.</summary>
    [Stored] public float radius { get; set; } = 0.5f;

    public void SetValues(float[]? values)
    {
        this.values = values;
        MarkMeshDirty();
    }

    /// <summary>Seen with the next values.</summary>
    public void SetColor(float r, float g, float b, float a) => fillColor = new(r, g, b, a);

    public void SetColor(string color) => fillColor = ColorText.Parse(color);

    protected override void BuildMesh(GraphicMesh mesh)
    {
        mesh.Texture = null;
        Rect area = RectTransform.Rect;
        for (int i = 0; i < values.Length; i++)
            mesh.AddTriangle(Corner(area.Center), Corner(PointOf(i, area)), Corner(PointOf((i + 1) % values.Length, area)));
    }

    private Vector2 PointOf(int axis, Rect area)
    {
        (float sin, float cos) = MathF.SinCos(-axis * MathF.Tau / values.Length);
        return area.Center + new Vector2(cos, sin) * (radius * Math.Min(area.Width, area.Height) * values[axis]);
    }

    private Vertex Corner(Vector2 place) => new(place, default, fillColor.Packed);
}
