using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A rectangle of a texture with the point by which it is placed.</summary>
public sealed class Sprite
{
    public const float DefaultPixelsPerUnit = 100f;

    /// <param name="pixels">Counted from the texture's lower left.</param>
    /// <param name="pivot">0 to 1 from the sprite's lower left; null is its centre.</param>
    /// <param name="border">Pixels that stay unstretched when sliced: left, bottom, right, top.</param>
    public Sprite(string name, Texture texture, Rect pixels, Vector2? pivot = null,
        float pixelsPerUnit = DefaultPixelsPerUnit, Vector4 border = default)
    {
        Name = name;
        Texture = texture;
        Pixels = pixels;
        Pivot = pivot ?? new(0.5f);
        PixelsPerUnit = pixelsPerUnit;
        Border = border;
        Uv = new(pixels.X / texture.Width, pixels.Y / texture.Height,
            pixels.Width / texture.Width, pixels.Height / texture.Height);
        Vector2 size = pixels.Size / pixelsPerUnit;
        Area = new(-size * Pivot, size);
    }

    /// <summary>The whole texture.</summary>
    public Sprite(Texture texture) : this(texture.Name, texture, new(0, 0, texture.Width, texture.Height)) { }

    public string Name { get; }
    public Texture Texture { get; }
    public Rect Pixels { get; }
    public Vector2 Pivot { get; }
    public float PixelsPerUnit { get; }
    public Vector4 Border { get; }

    /// <summary>The part of the texture, from 0 to 1.</summary>
    public Rect Uv { get; }

    /// <summary>In world units around the pivot.</summary>
    public Rect Area { get; }
}
