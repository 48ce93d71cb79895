/*
 * Draws horses for riders, and four bent legs for any beast. Bay and White choose the paints and
 * call Horse, which sets body, neck, head, tail and saddle around one middle point moved by the
 * Gait, and hands back the seat so that a rider can be placed on it. Legs works from hips and feet
 * alone, which is why the wolf, the hound and the griffin can use it as well.
 */
using System.Numerics;
using static Ombrel.Art.Figures.Gear;

namespace Ombrel.Art.Figures;

static class Horses
{
    public static Vector3 Bay(Shape s, Gait gait, float size) => Horse(s, gait, size, Paint.Of(0x9c6238), Paint.Of(0x3c2a26), Paint.Cloth, null);

    /// <summary>
    /// Unlike the bay, this one passes an armour paint, which covers the face and adds a plate on
    /// the chest.
    /// </summary>
    public static Vector3 White(Shape s, Gait gait, float size) => Horse(s, gait, size, Paint.Of(0xf0ebe0), Paint.Of(0xc9bfae), Paint.Cloth, Gold);

    /// <summary>Returns where its rider sits.</summary>
    public static Vector3 Horse(Shape s, Gait g, float k, Paint coat, Paint mane, Paint saddle, Paint? armour)
    {
        var turn = Matrix4x4.CreateRotationY(-g.Pitch);
        // Rise is scaled by k but Forward is not: it comes from the gait in finished units, as do
        // the feet in Legs.
        var middle = new Vector3(g.Forward, 0, (0.45f + g.Rise) * k);
        // Scales a point of the body, then pitches it about the middle; a positive Pitch lifts the
        // front. Parts placed through it move as one body.
        Vector3 On(float x, float y, float z) => middle + Vector3.TransformNormal(new Vector3(x, y, z) * k, turn);
        Legs(s, g, k, coat, mane, [On(0.2f, 0.075f, -0.05f), On(0.2f, -0.075f, -0.05f), On(-0.22f, 0.075f, -0.03f), On(-0.22f, -0.075f, -0.03f)], 0.052f, 0.21f);
        s.Join(() =>
        {
            s.Limb(On(-0.21f, 0, 0.01f), On(0.18f, 0, 0), 0.15f * k, 0.145f * k, coat);
            s.Limb(On(0.2f, 0, 0.03f), On(0.35f, 0, 0.25f + g.Neck * 0.2f), 0.125f * k, 0.09f * k, coat);
        });
        // The poll rises by the same 0.2 of Neck as the end of the neck above; change one without
        // the other and the head comes off. The nose takes only half the pitch, so the head stays
        // more level than the body.
        Vector3 poll = On(0.365f, 0, 0.285f + g.Neck * 0.2f),
        nose = poll + Vector3.TransformNormal(new Vector3(0.18f, 0, -0.115f) * k, Matrix4x4.CreateRotationY(-g.Pitch * 0.5f));
        s.Limb(poll, nose, 0.092f * k, 0.06f * k, armour ?? coat);
        for (int i = -1; i <= 1; i += 2)
        {
            s.Limb(poll + new Vector3(-0.03f, 0.05f * i, 0.07f) * k, poll + new Vector3(-0.045f, 0.065f * i, 0.155f) * k, 0.03f * k, 0.008f * k, coat);
            s.Ball(Vector3.Lerp(poll, nose, 0.4f) + new Vector3(0, 0.076f * i, 0.02f) * k, 0.017f * k, Eye);
        }
        // Mane and tail.
        s.Tube([On(0.36f, 0, 0.4f + g.Neck * 0.2f), On(0.24f, 0, 0.3f), On(0.12f, 0, 0.15f)], 0.05f * k, 0.06f * k, mane);
        // Runs from 0.5 to 1 as the tail swings out to either side. The tail's end then streams
        // from 0.56 back and 0.21 down to 0.66 back and 0.14 down.
        float blow = 0.5f + 0.5f * MathF.Abs(g.Tail);
        s.Tube([On(-0.35f, 0, 0.07f), On(-0.45f - 0.06f * blow, 0, 0.03f), On(-0.47f - 0.14f * blow, 0.03f * g.Tail, -0.14f + 0.07f * blow),
            On(-0.46f - 0.2f * blow, 0.04f * g.Tail, -0.28f + 0.14f * blow)], 0.035f * k, 0.045f * k, mane);
        // The cloth below the saddle takes the camp's colour.
        var net = new Vector3[3, 11];
        for (int i = 0; i < 3; i++)
        {
            for (int j = 0; j < 11; j++)
            {
                // The angle runs over the back from -1.75 to 1.75, with 0 on top. Only the
                // outermost columns pass 1.45 and flare out; the others keep 9 percent clear of
                // the body's radius of 0.15.
                float around = (j / 10f - 0.5f) * 3.5f;
                float out_ = MathF.Abs(around) > 1.45f ? 1.18f : 1.09f;
                net[i, j] = On(0.17f - 0.21f * i, MathF.Sin(around) * 0.15f * out_,
                    MathF.Cos(around) * 0.15f * out_ + 0.005f - 0.05f * MathF.Max(0, MathF.Abs(around) - 1.3f));
            }
        }
        s.Net(net, saddle);
        s.Limb(On(-0.07f, 0, 0.165f), On(0.06f, 0, 0.165f), 0.05f * k, 0.045f * k, Leather);
        if (armour != null)
            s.Ball(On(0.27f, 0, 0), new Vector3(0.1f, 0.125f, 0.14f) * k, turn, armour);
        // The seat goes through On as well, so the rider tips and rises with the horse. It lies
        // just above the saddle's top at 0.215.
        return On(-0.02f, 0, 0.22f);
    }

    /// <summary>
    /// Needs four hips in the order of the gait's feet, the front pair first. Thick and bone are
    /// given for size 1 and multiplied by k here.
    /// </summary>
    public static void Legs(Shape s, Gait g, float k, Paint coat, Paint hoof, ReadOnlySpan<Vector3> hips, float thick, float bone)
    {
        for (int i = 0; i < 4; i++)
        {
            (Vector3 hip, Vector3 foot) = (hips[i], new Vector3(g.Forward * 0.3f, 0, 0) + g.Feet[i]);
            Vector3 way = foot - hip;
            // Two bones reach 2 times their length; stopping at 1.99 keeps a slight bend. A foot
            // further off is drawn in towards the hip, and so leaves the ground.
            float length = MathF.Min(way.Length(), bone * k * 1.99f);
            var along = Vector3.Normalize(way);
            foot = hip + along * length;
            var back = new Vector3(i < 2 ? 1 : -1, 0, 0);
            // Takes away the part lying along the leg, leaving a direction square to it: front
            // knees bend forward, hind ones back. The leg must not lie along x, or nothing would
            // remain to normalise.
            back = Vector3.Normalize(back - along * Vector3.Dot(back, along));
            // The knee sits beside the middle of the line from hip to foot, by Pythagoras. With a
            // bone of 0.21 and a distance of 0.3 the offset is 0.147, and 0.7 of it, 0.103, is
            // used for a softer bend.
            Vector3 knee = hip + along * length / 2 + back * MathF.Sqrt(MathF.Max(0, bone * bone * k * k - length * length / 4)) * 0.7f;
            // The hip was copied out of the span beforehand, because a lambda can't capture a
            // span.
            s.Join(() =>
            {
                s.Limb(hip, knee, thick * 1.45f * k, thick * 0.9f * k, coat);
                s.Limb(knee, foot + new Vector3(0, 0, 0.05f * k), thick * 0.9f * k, thick * 0.75f * k, coat);
            });
            s.Limb(foot + new Vector3(0, 0, 0.04f * k), foot + new Vector3(0.012f, 0, 0.02f) * k, thick * 0.85f * k, thick * 0.95f * k, hoof);
        }
    }
}
