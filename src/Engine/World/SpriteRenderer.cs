/*
 * Draws one sprite as a single textured rectangle, with optional mirroring and tint. Bounds and
 * Draw both start from the private Area, so what is culled matches what is painted. The world
 * bounds are cached and computed again when the transform's version, the sprite or a flip changes.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Draws a sprite in the object's x-y plane.</summary>
public sealed class SpriteRenderer : Renderer
{
    private Bounds _bounds;
    private Sprite? _boundsSprite;
    /// <summary>
    /// Setting -1 forces the next read of Bounds to compute the box again; the flip setters need
    /// this because the cache compares just version and sprite.
    /// </summary>
    private int _boundsVersion = -1;

    [Stored] public Sprite? Sprite { get; set; }

    [Stored] public Color Color { get; set; } = Color.White;

    [Stored]
    public bool FlipX
    {
        get;
        set
        {
            field = value;
            _boundsVersion = -1;
        }
    }

    [Stored]
    public bool FlipY
    {
        get;
        set
        {
            field = value;
            _boundsVersion = -1;
        }
    }

    public override Bounds Bounds
    {
        get
        {
            ref readonly Matrix4x4 matrix = ref Transform.LocalToWorld;
            if (_boundsVersion == Transform.Version && _boundsSprite == Sprite)
                return _bounds;
            Rect area = Area;
            _bounds = new Bounds(new(area.Min, 0), new(area.Max, 0)).Transformed(matrix);
            (_boundsVersion, _boundsSprite) = (Transform.Version, Sprite);
            return _bounds;
        }
    }

    public override void Draw(WorldPainter painter)
    {
        if (Sprite == null)
            return;
        Rect uv = Sprite.Uv;
        // Starts at the far edge and runs backwards, so the left corners sample the sprite's right
        // side.
        if (FlipX)
            uv = new(uv.XMax, uv.Y, -uv.Width, uv.Height);
        if (FlipY)
            uv = new(uv.X, uv.YMax, uv.Width, -uv.Height);
        Color tint = Color with { A = Color.A * Alpha };
        if (tint.A <= 0f)
            return;
        painter.AddRect(Sprite.Texture, SharedMaterial, Transform.LocalToWorld, Area, uv, tint.Packed, Effect);
    }

    /// <summary>A flipped sprite turns over around its pivot.</summary>
    private Rect Area
    {
        get
        {
            if (Sprite == null)
                return default;
            Rect area = Sprite.Area;
            // Mirrors around the pivot at 0: an area from -0.25 to 0.75 becomes -0.75 to 0.25.
            if (FlipX)
                area = area with { X = -area.XMax };
            if (FlipY)
                area = area with { Y = -area.YMax };
            return area;
        }
    }
}
