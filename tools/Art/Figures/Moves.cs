/*
 * Computes the pose of a two-legged body from an animation's name, a moment and its arms. At takes
 * the resting stance from Stand and shifts it by waves or fixed offsets; a name it does not know
 * plays a blow, mixed from the six key poses of Strike. Fit then scales a finished pose to another
 * build. Nothing is kept between calls, so moments can be asked for in any order.
 */
using System.Numerics;

namespace Ombrel.Art.Figures;

enum Arms { Spear, Sword, Bow, Staff, Hammer, Fists, Lance, Claws }

/// <summary>The poses of two-legged bodies in their animations, for a soldier's measures.</summary>
static class Moves
{
    private static Vector3 V(float x, float y, float z) => new(x, y, z);

    /// <summary>
    /// The base of the other poses: what a key pose leaves out keeps its value from here. Fists and
    /// Claws take the default case, here and in Strike, as would a new member without a case.
    /// </summary>
    private static Pose Stand(Arms arms)
    {
        var pose = new Pose { FootL = V(0.04f, 0.11f, 0), FootR = V(-0.04f, -0.11f, 0), Hip = V(0, 0, -0.01f) };
        return arms switch
        {
            Arms.Spear => pose with { HandR = V(0.1f, -0.27f, -0.1f), GripR = V(0.1f, 0, 1), HandL = V(0.2f, 0.14f, -0.1f), GripL = V(0, 0, 1), Twist = -0.15f },
            Arms.Sword => pose with { HandR = V(0.14f, -0.27f, -0.14f), GripR = V(0.75f, -0.25f, 0.75f), HandL = V(0.2f, 0.14f, -0.1f),
                GripL = V(0, 0, 1), Twist = -0.15f },
            Arms.Bow => pose with { HandL = V(0.16f, 0.24f, -0.16f), GripL = V(0.35f, 0.1f, 1), HandR = V(0.06f, -0.25f, -0.2f), GripR = V(1, 0, 0) },
            Arms.Staff => pose with { HandR = V(0.16f, -0.26f, -0.1f), GripR = V(0.08f, -0.04f, 1), HandL = V(0.1f, 0.24f, -0.18f), GripL = V(0, 0, 1) },
            Arms.Hammer => pose with { HandR = V(0.15f, -0.26f, -0.12f), GripR = V(-0.25f, -0.3f, 1), HandL = V(0.1f, 0.26f, -0.2f), GripL = V(0, 0, 1) },
            Arms.Lance => pose with { HandR = V(0.1f, -0.26f, -0.12f), GripR = V(0.45f, 0, 1), HandL = V(0.2f, 0.08f, -0.16f), GripL = V(0, 0, 1) },
            _ => pose with { HandR = V(0.1f, -0.3f, -0.22f), GripR = V(1, 0, 0), HandL = V(0.1f, 0.3f, -0.22f), GripL = V(1, 0, 0), Lean = 0.12f },
        };
    }

    /// <summary>
    /// Returns six poses, the stance first and last, because At pairs them by index with six times.
    /// A pose listed twice in a row is held still between its two times.
    /// </summary>
    private static Pose[] Strike(Arms arms)
    {
        Pose stand = Stand(arms);
        switch (arms)
        {
            case Arms.Spear:
            {
                    Pose back = stand with { HandR = V(-0.14f, -0.25f, 0.02f), GripR = V(1, 0.12f, 0.02f), Lean = -0.1f, Twist = -0.55f,
                    Hip = V(-0.05f, 0, -0.03f), FootL = V(0.12f, 0.1f, 0), FootR = V(-0.14f, -0.11f, 0) };
                    Pose hit = stand with { HandR = V(0.33f, -0.12f, 0), GripR = V(1, 0.1f, -0.06f), HandL = V(0.12f, 0.22f, -0.08f), Lean = 0.32f,
                    Twist = 0.3f, Hip = V(0.12f, 0, -0.06f), FootL = V(0.24f, 0.1f, 0), FootR = V(-0.18f, -0.11f, 0), Trail = 1, Wind = 0.5f };
                return [stand, back, back, hit, hit with { Trail = 0 }, stand];
            }
            case Arms.Sword:
            {
                    Pose back = stand with { HandR = V(-0.08f, -0.26f, 0.22f), GripR = V(-0.6f, -0.35f, 0.7f), Lean = -0.14f, Twist = -0.6f,
                    FootL = V(0.12f, 0.1f, 0), FootR = V(-0.12f, -0.11f, 0) };
                    Pose hit = stand with { HandR = V(0.32f, -0.02f, 0.04f), GripR = V(0.95f, 0.35f, 0.1f), HandL = V(0.08f, 0.24f, -0.08f), Lean = 0.3f,
                    Twist = 0.4f, Hip = V(0.09f, 0, -0.05f), FootL = V(0.22f, 0.1f, 0), FootR = V(-0.15f, -0.11f, 0), Trail = 1, Wind = 0.6f };
                    // Built on hit, so feet, hips and lean stay put while the arm swings on to the
                    // left.
                    Pose after = hit with { HandR = V(0.18f, 0.16f, -0.16f), GripR = V(0.4f, 0.85f, -0.35f), Twist = 0.6f, Trail = 0.5f };
                return [stand, back, back, hit, after, stand];
            }
            case Arms.Bow:
            {
                    // The chest turns right by 0.75 and the head back left by 0.5, which leaves
                    // the head 0.25 off the front.
                    Pose aim = stand with { Twist = -0.75f, Look = 0.5f, HandL = V(0.235f, 0.235f, 0.04f), GripL = V(0, 0, 1),
                    HandR = V(0.16f, 0.14f, 0.03f), GripR = V(1, 1, 0), Power = 0, FootL = V(0.12f, 0.1f, 0), FootR = V(-0.1f, -0.11f, 0) };
                    Pose drawn = aim with { HandR = V(0.0f, -0.16f, 0.05f), Lean = -0.06f, Power = 1 };
                    Pose loose = aim with { HandR = V(-0.06f, -0.24f, 0.06f), Power = 0, Trail = 1 };
                // The hold comes one place later than in the other blows: the bow stays drawn from
                // the third time to the fourth, and Power falls to 0 on the way to the fifth.
                return [stand, aim with { Power = 0.3f }, drawn, drawn, loose, stand];
            }
            case Arms.Staff:
            {
                    Pose up = stand with { HandR = V(0.1f, -0.22f, 0.16f), GripR = V(-0.15f, -0.05f, 1), HandL = V(0.2f, 0.22f, 0.08f), Lean = -0.14f,
                    Power = 0.9f, Air = 0.02f, Wind = 0.3f };
                    Pose cast = stand with { HandR = V(0.3f, -0.12f, 0.04f), GripR = V(0.75f, 0.08f, 0.75f), HandL = V(0.16f, 0.26f, -0.02f), Lean = 0.24f,
                    Twist = 0.2f, Power = 1, Trail = 1, Wind = 0.7f, FootL = V(0.15f, 0.1f, 0), FootR = V(-0.12f, -0.11f, 0) };
                return [stand, up, up, cast, cast with { Trail = 0, Power = 0.5f }, stand];
            }
            case Arms.Hammer:
            {
                    Pose up = stand with { HandR = V(0.04f, -0.14f, 0.28f), GripR = V(-0.75f, -0.1f, 0.6f), HandL = V(0.1f, 0.03f, 0.2f), Lean = -0.2f,
                    Hip = V(-0.04f, 0, 0.01f), FootL = V(0.1f, 0.12f, 0), FootR = V(-0.12f, -0.12f, 0) };
                    Pose down = stand with { HandR = V(0.3f, -0.06f, -0.14f), GripR = V(1, 0.05f, -0.35f), HandL = V(0.24f, 0.06f, -0.12f), Lean = 0.5f,
                    Hip = V(0.06f, 0, -0.09f), FootL = V(0.18f, 0.12f, 0), FootR = V(-0.12f, -0.12f, 0), Trail = 1, Wind = 0.6f };
                return [stand, up, up, down, down with { Trail = 0 }, stand];
            }
            case Arms.Lance:
            {
                    Pose back = stand with { HandR = V(-0.1f, -0.26f, -0.06f), GripR = V(1, 0.08f, 0.06f), Lean = -0.12f, Twist = -0.4f };
                    Pose hit = stand with { HandR = V(0.33f, -0.14f, 0), GripR = V(1, 0.08f, -0.1f), Lean = 0.4f, Twist = 0.3f, Trail = 1, Wind = 0.6f, Power = 1 };
                return [stand, back, back, hit, hit with { Trail = 0, Power = 0.5f }, stand];
            }
            default:
            {
                    Pose back = stand with { HandR = V(-0.12f, -0.34f, 0.16f), HandL = V(0.22f, 0.24f, -0.05f), Lean = -0.16f, Twist = -0.6f,
                    FootL = V(0.12f, 0.13f, 0), FootR = V(-0.12f, -0.13f, 0) };
                    Pose hit = stand with { HandR = V(0.34f, -0.04f, -0.06f), HandL = V(-0.05f, 0.32f, -0.1f), Lean = 0.4f, Twist = 0.6f,
                    Hip = V(0.1f, 0, -0.06f), FootL = V(0.22f, 0.13f, 0), FootR = V(-0.14f, -0.13f, 0), Trail = 1 };
                return [stand, back, back, hit, hit with { Trail = 0 }, stand];
            }
        }
    }

    /// <summary>The pose at a moment, 0 to 1, of an animation.</summary>
    public static Pose At(string animation, float t, Arms arms)
    {
        Pose stand = Stand(arms);
        // The name half stands for the cosine, a quarter of a cycle ahead of wave. Both end a
        // cycle where they began, so idle, run and stun loop without a jump.
        float wave = MathF.Sin(t * MathF.Tau), half = MathF.Cos(t * MathF.Tau);
        switch (animation)
        {
            case "idle":
                return stand with
                {
                    Hip = stand.Hip + V(0, 0, -0.012f + 0.012f * half), Lean = stand.Lean + 0.02f * wave, Nod = 0.03f * wave,
                    HandL = stand.HandL + V(0, 0, -0.012f * wave), HandR = stand.HandR + V(0, 0, -0.012f * wave), Wind = 0.08f + 0.08f * wave,
                };
            case "run":
            {
                float step = 0.2f;
                // The cosine is positive while the sine grows, so a foot is lifted as it swings
                // forward and stays down as it goes back. At t = 0 the left foot is at x = 0, 0.15
                // high and moving forward.
                Vector3 Foot(float side, float s, float c) => V(step * s, side, 0.15f * MathF.Max(0, c));
                bool free = arms is Arms.Fists or Arms.Claws;
                float swing = free ? 0.2f : 0.06f;
                // The right foot runs half a cycle apart from the left, and each hand moves
                // against the foot on its side. The hips bob once a step: highest, -0.005, as the
                // feet pass at t = 0, and lowest, -0.035, at t = 0.25 with the feet furthest
                // apart.
                return stand with
                {
                    FootL = Foot(0.08f, wave, half), FootR = Foot(-0.08f, -wave, -half),
                    Hip = V(0.03f, 0, 0.015f * MathF.Cos(t * 2 * MathF.Tau) - 0.02f), Lean = 0.26f, Nod = -0.14f, Twist = -0.16f * wave,
                    HandL = stand.HandL + V(-swing * wave, 0, 0.03f), HandR = stand.HandR + V(swing * wave, 0, 0.03f),
                    GripR = arms is Arms.Spear ? V(0.62f, 0.02f, 0.8f) : arms is Arms.Lance ? V(0.9f, 0, 0.5f) : stand.GripR,
                    Wind = 0.75f + 0.15f * wave, Air = 0.03f * MathF.Abs(wave),
                };
            }
            case "hit":
                // The moment is not used: this is one fixed pose, so die can ask for it at 0.
                return stand with { Lean = -0.32f, Twist = 0.25f, Nod = -0.25f, Hip = V(-0.06f, 0, -0.04f), HandL = V(0.06f, 0.3f, 0.05f),
                    HandR = V(0.02f, -0.32f, 0.03f), FootR = V(-0.14f, -0.1f, 0) };
            case "stun":
                return stand with { Lean = 0.16f + 0.04f * half, Roll = 0.16f * wave, Nod = 0.25f, Look = 0.3f * wave,
                    HandL = V(0.06f, 0.22f, -0.24f), HandR = V(0.06f, -0.24f, -0.22f), Hip = V(0, 0, -0.05f) };
            case "die":
            {
                    Pose hurt = At("hit", 0, arms);
                    Pose flat = hurt with { Lean = -0.05f, Twist = 0.1f, Nod = 0, HandL = V(-0.05f, 0.33f, 0.06f), HandR = V(-0.05f, -0.34f, 0.02f),
                    GripR = V(0.3f, -1, 0.3f), FootL = V(0.05f, 0.14f, 0.02f), FootR = V(0.02f, -0.12f, 0), Hip = V(0, 0, -0.02f), Fall = 1 };
                // Both branches give hurt at t = 0.25, so the fall joins on without a jump. The
                // power makes it start slowly: at t = 0.625, halfway through the fall, the body is
                // about a third of the way to flat.
                return t < 0.25f ? Pose.Mix(stand, hurt, t * 4) : Pose.Mix(hurt, flat, MathF.Pow((t - 0.25f) / 0.75f, 1.6f));
            }
            case "jump":
            {
                // Half a sine wave: 0 at both ends and 1 at t = 0.5, where Air peaks at 0.35 and
                // the crouch of -0.06 is gone.
                float high = MathF.Sin(t * MathF.PI);
                return stand with { Air = 0.35f * high, FootL = V(0.1f, 0.1f, 0.1f * high), FootR = V(-0.1f, -0.1f, 0.06f * high),
                    Hip = V(0, 0, -0.06f + 0.06f * high), Lean = 0.2f - 0.3f * t, Wind = 0.6f, HandL = stand.HandL + V(0, 0.06f, 0.1f * high),
                    HandR = stand.HandR + V(0, -0.04f, 0.1f * high) };
            }
            default:
            {
                    // Wind up slowly, strike at once, come back.
                    Pose[] poses = Strike(arms);
                // One time for each pose of Strike. They must grow strictly, since the gaps
                // between them are divided by below.
                ReadOnlySpan<float> times = animation == "skill" ? [0, 0.3f, 0.55f, 0.64f, 0.82f, 1] : [0, 0.3f, 0.52f, 0.62f, 0.78f, 1];
                int i = 0;
                // Stopping at 4 keeps i + 1 inside the six entries even at t = 1. For a plain blow
                // at t = 0.57, i is 2 and the share is (0.57 - 0.52) / 0.1 = 0.5, halfway from the
                // third pose to the fourth.
                while (i < 4 && t >= times[i + 1])
                        i++;
                // The clamp holds the stance for moments before 0 or after 1.
                var pose = Pose.Mix(poses[i], poses[i + 1], Math.Clamp((t - times[i]) / (times[i + 1] - times[i]), 0, 1));
                if (animation != "skill")
                        return pose;
                // Rises to 1 at t = 0.31 and is back to 0 at 0.62, just before the fourth pose at
                // 0.64; the clamp keeps it there afterwards.
                float leap = MathF.Sin(Math.Clamp(t / 0.62f, 0, 1) * MathF.PI);
                // Squaring lets the body leave and meet the ground softly. Max keeps the key
                // pose's own wind and power where they are stronger than the leap's.
                return pose with { Air = pose.Air + 0.3f * leap * leap, Wind = MathF.Max(pose.Wind, 0.8f * leap), Power = MathF.Max(pose.Power, leap) };
                }
        }
    }

    /// <summary>The same pose for a body of other measures.</summary>
    public static Pose Fit(in Pose pose, Build build)
    {
        // Only lengths are scaled; angles, grips and the 0 to 1 values stay. With legs 1.5 times
        // the soldier's, a jump of 0.35 becomes 0.525.
        float leg = build.Leg / Build.Soldier.Leg, arm = build.Arm / Build.Soldier.Arm;
        return pose with
        {
            Hip = pose.Hip * leg, FootL = pose.FootL * leg, FootR = pose.FootR * leg, HandL = pose.HandL * arm, HandR = pose.HandR * arm, Air = pose.Air * leg,
        };
    }
}
