using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>How a body stands at one moment. Places are in units, x to the front, y to the left, z up.</summary>
record struct Pose
{
    /// <summary>The hips, from where they are when standing upright.</summary>
    public Vector3 Hip;

    /// <summary>In radians: bent forward, turned to the left, bent to the right.</summary>
    public float Lean, Twist, Roll;

    /// <summary>In radians: the head's nod and turn on top of the body's.</summary>
    public float Nod, Look;

    public Vector3 FootL, FootR;

    /// <summary>From the middle of the chest, turning with it.</summary>
    public Vector3 HandL, HandR;

    /// <summary>Where the things in the hands point.</summary>
    public Vector3 GripL, GripR;

    /// <summary>0 to 1: bow drawn, light gathered, jaws open.</summary>
    public float Power;

    /// <summary>How far cloak and hair blow back.</summary>
    public float Wind;

    /// <summary>0 stands, 1 lies on the back.</summary>
    public float Fall;

    /// <summary>Off the ground.</summary>
    public float Air;

    /// <summary>0 to 1: the trail of a blow.</summary>
    public float Trail;

    public static Pose Mix(in Pose a, in Pose b, float t) => new()
    {
        Hip = Vector3.Lerp(a.Hip, b.Hip, t),
        Lean = float.Lerp(a.Lean, b.Lean, t), Twist = float.Lerp(a.Twist, b.Twist, t), Roll = float.Lerp(a.Roll, b.Roll, t),
        Nod = float.Lerp(a.Nod, b.Nod, t), Look = float.Lerp(a.Look, b.Look, t),
        FootL = Vector3.Lerp(a.FootL, b.FootL, t), FootR = Vector3.Lerp(a.FootR, b.FootR, t),
        HandL = Vector3.Lerp(a.HandL, b.HandL, t), HandR = Vector3.Lerp(a.HandR, b.HandR, t),
        GripL = Vector3.Lerp(a.GripL, b.GripL, t), GripR = Vector3.Lerp(a.GripR, b.GripR, t),
        Power = float.Lerp(a.Power, b.Power, t), Wind = float.Lerp(a.Wind, b.Wind, t),
        Fall = float.Lerp(a.Fall, b.Fall, t), Air = float.Lerp(a.Air, b.Air, t), Trail = float.Lerp(a.Trail, b.Trail, t),
    };
}
