using System.Numerics;
using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>
/// A corner of what is drawn. <see cref="Uv"/> is (0, 0) at the picture's lower left and (1, 1) at its upper right.
/// <see cref="Effect"/> reaches the shader unchanged; the built-in one reads it as grey, blend to white and
/// additive drawing, each from 0 to 1. Materials may read it otherwise.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
public struct Vertex(Vector2 position, Vector2 uv, uint color, Vector3 effect = default)
{
    public Vector2 Position = position;
    public Vector2 Uv = uv;

    /// <summary>As <see cref="Engine.Color.Packed"/> gives it.</summary>
    public uint Color = color;

    public Vector3 Effect = effect;
}
