namespace Ombrel.Engine;

/// <summary>
/// One drawn character. <see cref="Bounds"/> in pixels, relative to the pen on the base line with y upwards;
/// <see cref="Texture"/> is null when there is nothing to draw (a space).
/// </summary>
public readonly record struct Glyph(Texture? Texture, Rect Uv, Rect Bounds);
