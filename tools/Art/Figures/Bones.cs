/*
 * Turns a pose and a body's measures into joints and frames, worked out once in the constructor
 * and read-only afterwards. The spine is built upwards from the hip through the turned chest to
 * the head; Bend then solves each arm and leg between its root and its target. Drawing code reads
 * the joints directly or uses the In, On and Place members to work in the axes of a part.
 */
using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>Where the joints of a body are in a pose.</summary>
sealed class Bones
{
    public readonly Pose Pose;
    public readonly Build Build;
    public readonly Vector3 Hip, Chest, Head, ShoulderL, ShoulderR, ElbowL, ElbowR, HandL, HandR, KneeL, KneeR, FootL, FootR, LegL, LegR;

    /// <summary>Axes of chest and head: x front, y left, z up.</summary>
    public readonly Matrix4x4 ChestTurn, HeadTurn, HipTurn;

    /// <summary>
    /// Hand targets are in chest axes and follow the lean; foot targets are in figure space and
    /// stay put when the body moves.
    /// </summary>
    public Bones(in Pose pose, Build build)
    {
        (Pose, Build) = (pose, build);
        // The leftmost matrix acts first: lean, roll, twist. InChest reads this field, so it must
        // be set before the joints.
        ChestTurn = Matrix4x4.CreateRotationY(pose.Lean) * Matrix4x4.CreateRotationX(pose.Roll) * Matrix4x4.CreateRotationZ(pose.Twist);
        HipTurn = Matrix4x4.CreateRotationZ(pose.Twist * 0.4f);
        HeadTurn = Matrix4x4.CreateRotationY(pose.Lean * 0.35f + pose.Nod) * Matrix4x4.CreateRotationX(pose.Roll * 0.5f) * Matrix4x4.CreateRotationZ(pose.Twist * 0.3f + pose.Look);
        Hip = new Vector3(0, 0, build.Hip) + pose.Hip;
        Chest = Hip + InChest(new(0, 0, build.Torso));
        Head = Chest + InChest(new(0.01f, 0, 0.06f)) + InHead(new(0.02f, 0, build.Neck - 0.06f));
        ShoulderL = Chest + InChest(new(0, build.Shoulder, 0));
        ShoulderR = Chest + InChest(new(0, -build.Shoulder, 0));
        (ElbowL, HandL) = Bend(ShoulderL, Chest + InChest(pose.HandL), build.Arm, InChest(new(-0.5f, 0.7f, -0.8f)));
        (ElbowR, HandR) = Bend(ShoulderR, Chest + InChest(pose.HandR), build.Arm, InChest(new(-0.5f, -0.7f, -0.8f)));
        LegL = Hip + Vector3.TransformNormal(new(0, build.HipWidth, -0.02f), HipTurn);
        LegR = Hip + Vector3.TransformNormal(new(0, -build.HipWidth, -0.02f), HipTurn);
        (KneeL, FootL) = Bend(LegL, pose.FootL, build.Leg, new(1, 0.15f, 0.2f));
        (KneeR, FootR) = Bend(LegR, pose.FootR, build.Leg, new(1, -0.15f, 0.2f));
    }

    public Vector3 InChest(Vector3 v) => Vector3.TransformNormal(v, ChestTurn);

    public Vector3 InHead(Vector3 v) => Vector3.TransformNormal(v, HeadTurn);

    public Vector3 OnHead(float x, float y, float z) => Head + InHead(new(x, y, z));

    public Vector3 OnChest(float x, float y, float z) => Chest + InChest(new(x, y, z));

    public Matrix4x4 HeadPlace => HeadTurn * Matrix4x4.CreateTranslation(Head);

    public Matrix4x4 ChestPlace => ChestTurn * Matrix4x4.CreateTranslation(Chest);

    /// <summary>What the right hand holds, with its z along the thing.</summary>
    public Matrix4x4 InHandR => Shape.Place(HandR, InChest(Pose.GripR), InChest(Vector3.UnitX + Vector3.UnitZ * 0.01f));

    public Matrix4x4 InHandL => Shape.Place(HandL, InChest(Pose.GripL), InChest(Vector3.UnitX + Vector3.UnitZ * 0.01f));

    /// <summary>
    /// Finds the elbow or knee of a limb with two equal bones: halfway to the target, then sideways
    /// towards hint. With half 0.17 and a target 0.2 away, the sideways part is sqrt(0.0289 -
    /// 0.01), about 0.137.
    /// </summary>
    private static (Vector3 Joint, Vector3 End) Bend(Vector3 from, Vector3 to, float half, Vector3 hint)
    {
        Vector3 way = to - from;
        float length = way.Length();
        if (length < 1e-4f)
            return (from + Vector3.Normalize(hint) * half, to);
        Vector3 along = way / length;
        // A target out of reach pulls End back along the line. Stopping short of 2 keeps a slight
        // bend and the root below positive.
        length = MathF.Min(length, half * 1.995f);
        Vector3 side = hint - along * Vector3.Dot(hint, along);
        side = side.LengthSquared() < 1e-6f ? Shape.Across(along).U : Vector3.Normalize(side);
        return (from + along * length / 2 + side * MathF.Sqrt(half * half - length * length / 4), from + along * length);
    }
}
