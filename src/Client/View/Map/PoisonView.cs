using System.Numerics;

namespace ClientOnly.SafeArea;

/// <summary>A cloud of poison, flat on the ground.</summary>
public sealed class PoisonView : Renderer
{
    private const float HalfSide = 0.64f;

    /// <summary>Turns the cloud's plane into the ground.</summary>
    private static readonly Matrix4x4 Ground = new(1, 0, 0, 0, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 1);

    public Sprite? Sprite { get; set; }

    public Color Color { get; set; } = Color.White;

    public override Bounds Bounds => new Bounds(new(-HalfSide, 0f, -HalfSide), new(HalfSide, 0f, HalfSide)).Transformed(Transform.LocalToWorld);

    public override void Draw(WorldPainter painter)
    {
        if (Sprite == null)
            return;
        var area = new Rect(-HalfSide, -HalfSide, 2f * HalfSide, 2f * HalfSide);
        uint colour = (Color with { A = Color.A * float.Min(Alpha, 1f) }).Packed;
        painter.AddRect(Sprite.Texture, SharedMaterial, Ground * Transform.LocalToWorld, area, Sprite.Uv, colour, Effect);
    }
}
