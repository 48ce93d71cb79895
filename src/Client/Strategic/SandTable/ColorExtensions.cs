using System.Numerics;

namespace ClientOnly.SandTable.View;

internal static class ColorExtensions
{
    public static Color ToColor(this Vector4 color) => new(color.X, color.Y, color.Z, color.W);
}
