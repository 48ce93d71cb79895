using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>What a part of a figure is painted with. Camp cloth is painted in white light and takes the camp's colour in the game.</summary>
sealed record Paint(Vector3 Color, bool Camp = false, float Shine = 0, float Glow = 0, bool Ink = true, float Alpha = 1)
{
    public static Paint Of(uint rgb, float shine = 0) => new(Rgb(rgb), Shine: shine);

    public static Paint Metal(uint rgb) => new(Rgb(rgb), Shine: 1);

    public static Paint Light(uint rgb, float alpha = 1) => new(Rgb(rgb), Glow: 1, Ink: false, Alpha: alpha);

    /// <summary>A small mark on a surface, without an outline of its own.</summary>
    public static Paint Mark(uint rgb) => new(Rgb(rgb), Ink: false);

    public static readonly Paint Cloth = new(Vector3.One, Camp: true);

    public static Vector3 Rgb(uint rgb) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f);
}
