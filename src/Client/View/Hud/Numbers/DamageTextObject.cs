using System.Numerics;

namespace ClientOnly.HUD;

/// <summary>A number that is shown right now. These objects are used again and again.</summary>
public sealed class DamageTextObject
{
    internal readonly List<Sprite> Glyphs = [];
    internal Vector3 WorldPosition;
    internal float StartTime;
    internal float ScaleMultiplier;

    /// <summary>With the gap after each character, in pixels of the font.</summary>
    internal float Width;

    internal DamageTextAnimationCurve AnimationCurve = null!;
}
