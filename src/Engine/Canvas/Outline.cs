/*
 * Passes four offsets to AddBehind in one call: a distance of (1, -1) gives (1, -1), (1, 1), (-1,
 * 1) and (-1, -1).
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>Four shadows, one towards each corner.</summary>
public sealed class Outline : Shadow
{
    public override void Change(GraphicMesh mesh)
    {
        Vector2 far = EffectDistance, flipped = far with { Y = -far.Y };
        mesh.AddBehind([far, flipped, -far, -flipped], EffectColor, UsesGraphicAlpha);
    }
}
