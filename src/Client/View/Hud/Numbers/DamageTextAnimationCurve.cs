namespace ClientOnly.HUD;

/// <summary>How a number moves and looks while its time goes from 0 to 1.</summary>
public sealed class DamageTextAnimationCurve
{
    /// <summary>In pixels of the font.</summary>
    public Curve MovementX = new(), MovementY = new();

    public Curve Alpha = new(new Curve.Key(0f, 1f)), Scale = new(new Curve.Key(0f, 1f));

    /// <summary>Degrees.</summary>
    public Curve Rotate = new();
}
