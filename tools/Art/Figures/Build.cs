/*
 * Holds body lengths in figure units; Arm and Leg measure one of the limb's two equal bones. Gear
 * divides by the default Torso, Shoulder, Arm and Leg, so changing those defaults resizes clothes
 * as well.
 */
namespace Ombrel.Art.Figures;

/// <summary>The measures of a body: small ones have big heads.</summary>
sealed record Build
{
    public float Hip { get; init; } = 0.34f;
    public float Torso { get; init; } = 0.30f;
    public float Neck { get; init; } = 0.2f;
    public float Head { get; init; } = 0.2f;
    public float Shoulder { get; init; } = 0.19f;
    public float HipWidth { get; init; } = 0.09f;
    public float Arm { get; init; } = 0.17f;
    public float Leg { get; init; } = 0.19f;

    public static readonly Build Soldier = new();

    public static readonly Build Hero = new()
    {
        Hip = 0.5f, Torso = 0.4f, Neck = 0.235f, Head = 0.215f, Shoulder = 0.245f, HipWidth = 0.115f, Arm = 0.225f, Leg = 0.275f,
    };
}
