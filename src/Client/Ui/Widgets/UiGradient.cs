namespace ClientOnly.UI;

/// <summary>Tints the graphic on its object with a gradient; a change is seen when the graphic is drawn anew.</summary>
public sealed class UiGradient : Component, IMeshEffect
{
    public enum Type
    {
        Horizontal,
        Vertical,
    }

    public enum Blend
    {
        Override,
        Add,
        Multiply,
    }

    [Stored] private Type _gradientType;
    [Stored] private Blend _blendMode = Blend.Multiply;
    [Stored] private float _offset;
    [Stored] private ColorGradient _effectGradient = new();

    public Type GradientType { get => _gradientType; set => _gradientType = value; }

    public Blend BlendMode { get => _blendMode; set => _blendMode = value; }

    /// <summary>Moves the gradient along, from -1 to 1.</summary>
    public float Offset { get => _offset; set => _offset = value; }

    public ColorGradient EffectGradient { get => _effectGradient; set => _effectGradient = value; }

    public Color BlendColor(Color a, Color b) => BlendMode switch
    {
        Blend.Multiply => a * b,
        Blend.Add => a + b,
        _ => b,
    };

    public void Change(GraphicMesh mesh)
    {
        List<Vertex> corners = mesh.Vertices;
        if (corners.Count == 0 || GradientType is not (Type.Horizontal or Type.Vertical))
            return;
        int axis = (int)GradientType;
        float min = float.MaxValue, max = float.MinValue;
        foreach (Vertex corner in corners)
            (min, max) = (Math.Min(min, corner.Position[axis]), Math.Max(max, corner.Position[axis]));
        float length = Math.Max(max - min, float.Epsilon);
        for (int i = 0; i < corners.Count; i++)
        {
            Vertex corner = corners[i];
            Color tint = EffectGradient.Evaluate((corner.Position[axis] - min) / length - Offset);
            corner.Color = BlendColor(Color.FromPacked(corner.Color), tint).Packed;
            corners[i] = corner;
        }
    }
}
