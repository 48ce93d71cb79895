/*
 * Poses four-legged figures and riders for an animation at a moment t from 0 to 1. Gait.At turns
 * the animation's name into foot positions and body values, and Root supplies the tilt of a
 * falling body. Rider draws its horse first, because the horse returns the seat on which the
 * soldier's pose is then placed. Prowler leaves the whole shape to its delegate.
 */
using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>How a four-legged body stands: feet in order front left, front right, hind left, hind right.</summary>
sealed class Gait
{
    public readonly Vector3[] Feet = new Vector3[4];

    /// <summary>The body above its standing height, its nose up, its head lower or higher, the tail and the mouth.</summary>
    public float Rise, Pitch, Neck, Tail, Bite;

    /// <summary>0 stands, 1 lies on the side.</summary>
    public float Fall;

    public float Forward;

    /// <summary>
    /// front and hind are the feet's places along the body, width their distance from its middle
    /// line, step the length of a stride. Values that a case does not set stay 0, the standing
    /// pose.
    /// </summary>
    public static Gait At(string animation, float t, float front, float hind, float width, float step)
    {
        var gait = new Gait();
        float wave = MathF.Sin(t * MathF.Tau);
        for (int i = 0; i < 4; i++)
            gait.Feet[i] = new(i < 2 ? front : hind, i % 2 == 0 ? width : -width, 0);
        switch (animation)
        {
            case "idle":
                (gait.Rise, gait.Neck, gait.Tail) = (0.008f * wave, 0.05f * wave, 0.3f * wave);
                break;
            case "run":
                // A gallop: hind feet together, then the front ones.
                for (int i = 0; i < 4; i++)
                {
                    // Front feet run 0.45 of a cycle ahead of the hind ones, and right feet 0.1
                    // ahead of left. In the next line the cosine is positive exactly while the
                    // sine grows, so a foot is lifted while it swings forward and stays down while
                    // it pushes back.
                    float phase = (t + (i < 2 ? 0.45f : 0) + (i % 2) * 0.1f) * MathF.Tau;
                    gait.Feet[i] += new Vector3(MathF.Sin(phase) * step, 0, MathF.Max(0, MathF.Cos(phase)) * step * 0.75f);
                }
                (gait.Rise, gait.Pitch, gait.Neck, gait.Tail) = (0.05f + 0.035f * wave, 0.14f * MathF.Sin(t * MathF.Tau + 0.8f), -0.1f * wave, 1);
                break;
            case "hit":
                (gait.Pitch, gait.Neck, gait.Forward) = (0.16f, 0.35f, -0.06f);
                break;
            case "stun":
                (gait.Neck, gait.Rise, gait.Tail) = (-0.35f + 0.08f * wave, -0.04f, 0);
                break;
            // Stands until t 0.15 and then tips over with growing speed; t 0.575 gives 0.5^1.4,
            // about 0.38. The condition also keeps a negative base from Pow, which would return
            // NaN.
            case "die":
                (gait.Fall, gait.Neck) = (t < 0.15f ? 0 : MathF.Pow((t - 0.15f) / 0.85f, 1.4f), 0.2f - 0.5f * t);
                break;
            case "jump":
            {
                // Zero at both ends and highest at t 0.5. The feet rise by 0.42 and the body by
                // 0.35, so the legs are drawn up.
                float high = MathF.Sin(t * MathF.PI);
                (gait.Rise, gait.Pitch) = (0.35f * high, 0.3f - 0.6f * t);
                for (int i = 0; i < 4; i++)
                        gait.Feet[i] += new Vector3(i < 2 ? 0.1f * high : -0.1f * high, 0, 0.42f * high);
                break;
                }
            // Names without a case of their own end here, so an unknown animation is shown as an
            // attack.
            default:
            {
                // Rears, then throws itself forward.
                float back = t < 0.5f ? MathF.Sin(t / 0.5f * MathF.PI / 2) : MathF.Max(0, 1 - (t - 0.5f) / 0.1f);
                // Takes over as back dies away between t 0.5 and 0.6, peaks at 0.75 and returns to
                // 0 at the end.
                float on = t < 0.5f ? 0 : MathF.Sin(Math.Clamp((t - 0.5f) / 0.5f, 0, 1) * MathF.PI);
                (gait.Pitch, gait.Rise, gait.Neck, gait.Bite) = (0.38f * back - 0.14f * on, 0.05f * back, 0.15f * back - 0.2f * on, MathF.Max(back * 0.7f, on));
                gait.Forward = -0.07f * back + 0.16f * on;
                for (int i = 0; i < 2; i++)
                        gait.Feet[i] += new Vector3(0.06f * back + 0.13f * on, 0, 0.2f * back * (i == 0 ? 1 : 0.7f));
                break;
                }
        }
        return gait;
    }

    /// <summary>
    /// The factors apply from left to right: lower slightly, roll about the long axis by up to 1.4
    /// radians (80 degrees), then shift sideways and lift, so that the body lies on its flank. An
    /// upright body needs no transform.
    /// </summary>
    public Matrix4x4 Root(float height) => Fall <= 0 ? Matrix4x4.Identity
        : Matrix4x4.CreateTranslation(0, 0, -0.02f) * Matrix4x4.CreateRotationX(-Fall * 1.4f) * Matrix4x4.CreateTranslation(0, -Fall * height * 0.4f, Fall * 0.13f);
}

/// <summary>A soldier on a horse.</summary>
sealed record Rider(string Folder, string Name, Build Build, Func<Shape, Gait, float, Vector3> Horse, Action<Shape, Bones> Draw) : Figure(Folder, Name)
{
    /// <summary>Size of the horse beside a soldier's.</summary>
    public float Mount { get; init; } = 1;

    public Arms Arms { get; init; } = Arms.Lance;

    public override Shape At(string animation, float t)
    {
        var gait = Gait.At(animation, t, 0.21f * Mount, -0.23f * Mount, 0.075f * Mount, 0.17f * Mount);
        var shape = new Shape { Root = gait.Root(0.8f * Mount) };
        Vector3 seat = Horse(shape, gait, Mount);
        // A dying rider holds the first moment of "hit", since the shape's Root already tips horse
        // and soldier over together.
        Pose pose = Moves.Fit(Moves.At(animation is "die" ? "hit" : animation, animation is "die" ? 0 : t, Arms), Build);
        // Ties the soldier to the seat: Build.Hip is taken off its height, and 0.3 of the forward
        // sway is kept. Air and Fall are cleared so that the horse alone decides them, and the
        // feet hang on either side at distances that grow with Mount.
        pose = pose with
        {
            Hip = seat + new Vector3(pose.Hip.X * 0.3f, 0, -Build.Hip), Air = 0, Fall = 0,
            FootL = seat + new Vector3(0.1f, 0.17f * Mount, -0.25f * Mount), FootR = seat + new Vector3(0.1f, -0.17f * Mount, -0.25f * Mount),
        };
        Draw(shape, new Bones(pose, Build));
        return shape;
    }
}

/// <summary>A figure on four legs.</summary>
sealed record Prowler(string Folder, string Name, Func<string, float, Shape> Draw) : Figure(Folder, Name)
{
    public override Shape At(string animation, float t) => Draw(animation, t);
}
