/*
 * Builds a stone golem around a set of joints and offers two solids that other figures use too, a
 * five-sided crystal and a block with cut edges. Stone reads the joints of one moment from Bones
 * and hangs balls, limbs and turned profiles on them, so movement comes in through the joints
 * alone. Crystal and Block work out their corners in a local space with z running along the solid,
 * then carry them out through a placing matrix. The result is whatever has been added to the Shape
 * handed in.
 */
using System.Numerics;
using static Ombrel.Art.Figures.Gear;

namespace Ombrel.Art.Figures;

/// <summary>Walking statues: heavy fists, a small head between the shoulders, a light inside.</summary>
static class Golems
{
    /// <summary>
    /// These lengths move the joints only. Stone has its thicknesses as fixed numbers, so a longer
    /// Arm stretches the forearm but leaves the fist at 0.135.
    /// </summary>
    public static readonly Build Build = new() { Hip = 0.3f, Torso = 0.36f, Neck = 0.2f, Head = 0.14f, Shoulder = 0.27f, HipWidth = 0.13f, Arm = 0.2f, Leg = 0.17f };

    public static void Stone(Shape s, Bones b)
    {
        Paint stone = Paint.Of(0xd2c3a8), dark = Paint.Of(0x97877c), light = Paint.Light(0x7ff3ff);
        for (int i = 0; i < 2; i++)
        {
            (Vector3 hip, Vector3 knee, Vector3 foot) = i == 0 ? (b.LegL, b.KneeL, b.FootL) : (b.LegR, b.KneeR, b.FootR);
            // The dark leg stops 40 percent of the way from knee to foot; the stone foot below is
            // a separate, nearly level limb pointing along x.
            s.Limb(hip, Vector3.Lerp(knee, foot, 0.4f), 0.09f, 0.08f, dark);
            s.Limb(foot + new Vector3(-0.02f, 0, 0.08f), foot + new Vector3(0.06f, 0, 0.07f), 0.095f, 0.08f, stone);
        }
        s.Limb(b.Hip, b.Chest - b.InChest(new(0, 0, 0.15f)), 0.15f, 0.16f, dark);
        // The left matrix acts first, so the profile is squeezed in its own space and only then
        // stood on the hip along the spine. Swapped, the squeeze would follow the world's axes and
        // skew a leaning golem.
        Matrix4x4 belt = Matrix4x4.CreateScale(0.9f, 1.1f, 1) * Shape.Place(b.Hip, b.Chest - b.Hip, b.InChest(Vector3.UnitX));
        s.Turned(belt, Paint.Cloth, P(0.215f, -0.17f), P(0.215f, -0.17f), P(0.175f, 0.04f), P(0.175f, 0.04f), P(0.1f, 0.06f));
        s.Turned(belt, Gold, P(0.15f, 0.01f), P(0.187f, 0.01f), P(0.187f, 0.01f), P(0.187f, 0.06f), P(0.187f, 0.06f), P(0.1f, 0.06f));
        s.Ball(b.OnChest(0, 0, -0.03f), new Vector3(0.21f, 0.27f, 0.19f), b.ChestTurn, stone);
        // Crystals in the camp's colour grow from the shoulders; a light inside moves it.
        for (int i = -1; i <= 1; i += 2)
        {
            // The factor i mirrors both the root and the direction, so each pass gives one
            // shoulder its three crystals. No paint is passed, which leaves them in the camp's
            // colour.
            Crystal(s, b.OnChest(-0.06f, 0.21f * i, 0.08f), b.InChest(new(-0.3f, 0.3f * i, 1)), 0.36f, 0.075f);
            Crystal(s, b.OnChest(-0.1f, 0.27f * i, 0.06f), b.InChest(new(-0.3f, 1.1f * i, 0.9f)), 0.24f, 0.06f);
            Crystal(s, b.OnChest(-0.15f, 0.08f * i, 0.08f), b.InChest(new(-0.9f, 0.2f * i, 1)), 0.26f, 0.06f);
        }
        s.Ball(b.OnChest(0.195f, 0, -0.03f), new Vector3(0.03f, 0.055f, 0.055f), b.ChestTurn, light);
        // The white core is smaller but sits further forward: it reaches x 0.245 while the
        // coloured light ends at 0.225, so it shows in the middle instead of being buried.
        s.Ball(b.OnChest(0.215f, 0, -0.03f), new Vector3(0.03f, 0.028f, 0.028f), b.ChestTurn, Paint.Light(0xffffff));
        s.Join(() =>
        {
            s.Ball(b.OnHead(0.05f, 0, 0.02f), new Vector3(0.15f, 0.16f, 0.135f), b.HeadTurn, stone);
            s.Limb(b.OnHead(0.14f, 0.09f, 0.055f), b.OnHead(0.14f, -0.09f, 0.055f), 0.045f, 0.045f, stone);
        });
        for (int i = -1; i <= 1; i += 2)
            s.Ball(b.OnHead(0.185f, 0.062f * i, 0.0f), new Vector3(0.03f, 0.035f, 0.024f), b.HeadTurn, light);
        for (int i = 0; i < 2; i++)
        {
            (Vector3 shoulder, Vector3 elbow, Vector3 hand) = i == 0 ? (b.ShoulderL, b.ElbowL, b.HandL) : (b.ShoulderR, b.ElbowR, b.HandR);
            s.Limb(shoulder, elbow, 0.08f, 0.07f, dark);
            s.Ball(shoulder, 0.115f, stone);
            s.Limb(elbow, hand, 0.085f, 0.135f, stone);
            // The tiny downward push keeps the sum from being zero when hand and elbow meet, as
            // normalising a zero vector gives NaN.
            var way = Vector3.Normalize(hand - elbow + new Vector3(0, 0, -0.001f));
            s.Turned(Shape.Place(elbow + way * 0.03f, way, Vector3.UnitX), Paint.Cloth, P(0.08f, 0), P(0.112f, 0), P(0.112f, 0), P(0.128f, 0.06f),
                P(0.128f, 0.06f), P(0.09f, 0.06f));
        }
    }

    /// <summary>
    /// Length and thickness are sizes along and across way. Length 0.36 and thick 0.075 give a ring
    /// of 0.056 just behind the root, the widest ring of 0.075 at 0.216 and the tip at 0.36.
    /// </summary>
    public static void Crystal(Shape s, Vector3 at, Vector3 way, float length, float thick, Paint? paint = null)
    {
        Matrix4x4 place = Shape.Place(at, way, Vector3.UnitX);
        s.Join(() =>
        {
            // Flat sides: each gets its own tone.
            for (int i = 0; i < 5; i++)
            {
                // Neighbouring sides share an edge: b of one side is the angle a of the next, and
                // the last b comes round to a full turn.
                float a = i * MathF.Tau / 5, b = (i + 1) * MathF.Tau / 5;
                Vector3 Ring(float angle, float r, float z) => Vector3.Transform(new(MathF.Cos(angle) * r, MathF.Sin(angle) * r, z), place);
                s.Net(new[,] { { Ring(a, thick * 0.75f, -0.03f), Ring(b, thick * 0.75f, -0.03f) }, { Ring(a, thick, length * 0.6f), Ring(b, thick, length * 0.6f) } },
                    paint ?? Paint.Cloth);
                // The tip keeps a radius of 0.002, so this net stays a very narrow four-cornered
                // face and does not shrink to a point.
                s.Net(new[,] { { Ring(a, thick, length * 0.6f), Ring(b, thick, length * 0.6f) }, { Ring(a, 0.002f, length), Ring(b, 0.002f, length) } },
                    paint ?? Paint.Cloth);
            }
        });
    }

    /// <summary>A hewn block with rounded corners, standing on its place.</summary>
    public static void Block(Shape s, Matrix4x4 place, float x, float y, float height, Paint paint)
    {
        // Three boxes overlap, each at full size along one axis and cut back by the bevel on the
        // other two; together they leave the edges stepped in.
        s.Join(() =>
        {
            // Taking the smallest measure keeps the cut below every size. Here x and y are half
            // widths while height is the whole height, measured up from the place.
            float bevel = MathF.Min(x, MathF.Min(y, height)) * 0.22f;
            for (int axis = 0; axis < 3; axis++)
            {
                float dx = axis == 0 ? 0 : bevel, dy = axis == 1 ? 0 : bevel, dz = axis == 2 ? 0 : bevel;
                Box(s, place, x - dx, y - dy, dz, height - dz, paint);
            }
        });
    }

    private static void Box(Shape s, Matrix4x4 place, float x, float y, float low, float high, Paint paint)
    {
        // The corners come in order around the side, so the second row holds d before c; otherwise
        // the net would cross itself.
        void Side(Vector3 a, Vector3 b, Vector3 c, Vector3 d) => s.Net(new[,]
        {
            { Vector3.Transform(a, place), Vector3.Transform(b, place) },
            { Vector3.Transform(d, place), Vector3.Transform(c, place) },
        }, paint);

        for (int i = -1; i <= 1; i += 2)
        {
            Side(new(x * i, -y, low), new(x * i, y, low), new(x * i, y, high), new(x * i, -y, high));
            Side(new(-x, y * i, low), new(x, y * i, low), new(x, y * i, high), new(-x, y * i, high));
            float z = i < 0 ? low : high;
            Side(new(-x, -y, z), new(x, -y, z), new(x, y, z), new(-x, y, z));
        }
    }
}
