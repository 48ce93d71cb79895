/*
 * Adds body parts, clothes and weapons to a Shape, reading joints and axes from Bones. Worn things
 * scale with the build: k is the ratio of one of its measures to the soldier's, so sizes written
 * here are those of a soldier. Held weapons take a matrix for the hand, whose z runs along the
 * weapon, and are laid out in its axes. Parts are independent of each other; a figure is made by
 * calling those it needs on the same Shape and Bones.
 */
using System.Numerics;

namespace Ombrel.Art.Figures;

/// <summary>Bodies, clothes and weapons from which the figures are put together.</summary>
static class Gear
{
    public static readonly Paint Skin = Paint.Of(0xf2bd92), DarkSkin = Paint.Of(0xc98a5e), Steel = Paint.Metal(0xb9c4d2), Iron = Paint.Metal(0x7d8798),
        Gold = Paint.Metal(0xf0b93a), Leather = Paint.Of(0x8a5a34), DarkLeather = Paint.Of(0x573a28), Wood = Paint.Of(0xa06a38), Linen = Paint.Of(0xe9dcbc),
        Eye = Paint.Mark(0x2b1d22), Stone = Paint.Of(0x9a9aa0);

    public static Vector2 P(float x, float y) => new(x, y);

    public static Matrix4x4 Shift(float x, float y, float z) => Matrix4x4.CreateTranslation(x, y, z);

    /// <summary>
    /// Trousers reach halfway down the shin and boots begin at 0.45 of it, a bit thicker, so the
    /// overlap hides the seam at any bend. For a hero k is 0.275 / 0.19, about 1.45.
    /// </summary>
    public static void Legs(Shape s, Bones b, Paint trousers, Paint boots, float thick = 0.062f)
    {
        float k = b.Build.Leg / 0.19f;
        for (int i = 0; i < 2; i++)
        {
            (Vector3 hip, Vector3 knee, Vector3 foot) = i == 0 ? (b.LegL, b.KneeL, b.FootL) : (b.LegR, b.KneeR, b.FootR);
            s.Join(() =>
            {
                s.Limb(hip, knee, thick * 1.1f * k, thick * k, trousers);
                s.Limb(knee, Vector3.Lerp(knee, foot, 0.5f), thick * k, thick * 0.9f * k, trousers);
            });
            s.Join(() =>
            {
                // The foot joint is the point on the ground, so the ankle ends a little above it.
                s.Limb(Vector3.Lerp(knee, foot, 0.45f), foot + new Vector3(0, 0, 0.045f * k), thick * 1.15f * k, thick * 0.95f * k, boots);
                // Toes point along the figure's x and do not turn with the hips.
                s.Limb(foot + new Vector3(-0.01f * k, 0, 0.045f * k), foot + new Vector3(0.075f * k, 0, 0.035f * k), 0.052f * k, 0.042f * k, boots);
            });
        }
    }

    /// <summary>
    /// Sleeves end at 0.6 of the forearm. On a soldier that leaves 0.068 to the hand, most of which
    /// the ball of the glove, about 0.059 in radius, fills.
    /// </summary>
    public static void Arms(Shape s, Bones b, Paint sleeves, Paint gloves, float thick = 0.055f)
    {
        float k = b.Build.Arm / 0.17f;
        for (int i = 0; i < 2; i++)
        {
            (Vector3 shoulder, Vector3 elbow, Vector3 hand) = i == 0 ? (b.ShoulderL, b.ElbowL, b.HandL) : (b.ShoulderR, b.ElbowR, b.HandR);
            s.Join(() =>
            {
                s.Limb(shoulder, elbow, thick * 1.15f * k, thick * k, sleeves);
                s.Limb(elbow, Vector3.Lerp(elbow, hand, 0.6f), thick * k, thick * 0.9f * k, sleeves);
            });
            s.Ball(hand, thick * 1.08f * k, gloves);
        }
    }

    /// <summary>Shoes that look out below a robe.</summary>
    public static void Shoes(Shape s, Bones b, Paint boots)
    {
        float k = b.Build.Leg / 0.19f;
        foreach (Vector3 step in (ReadOnlySpan<Vector3>)[b.FootL, b.FootR])
        {
            // The cloth shortens the steps.
            Vector3 foot = step with { X = float.Lerp(step.X, b.Hip.X, 0.5f) };
            s.Limb(foot + new Vector3(-0.01f * k, 0, 0.045f * k), foot + new Vector3(0.085f * k, 0, 0.035f * k), 0.054f * k, 0.044f * k, boots);
        }
    }

    /// <summary>A tunic from the neck to the thighs with a belt.</summary>
    public static void Tunic(Shape s, Bones b, Paint cloth, Paint belt, float wide = 1, float skirt = 0.14f)
    {
        float k = b.Build.Torso / 0.3f, w = wide * b.Build.Shoulder / 0.19f;
        // Makes the body thinner from front to back. It stands first in the product so that it
        // acts in the tunic's own axes, before the lean.
        var flat = Matrix4x4.CreateScale(0.82f, 1, 1);
        Matrix4x4 body = flat * Shape.Place(b.Hip, b.Chest - b.Hip, b.InChest(Vector3.UnitX));
        s.Turned(body, cloth, P(0, -skirt * k), P(0.17f * w, -skirt * k), P(0.17f * w, -skirt * k), P(0.145f * w, 0.03f * k), P(0.15f * w, 0.14f * k),
            P(0.185f * w, 0.26f * k), P(0.17f * w, 0.33f * k), P(0.08f * w, 0.38f * k), P(0, 0.385f * k));
        // At 0.155 the belt lies just outside the cloth, which is 0.145 to 0.15 wide at this
        // height; a smaller radius would sink into it.
        s.Turned(body, belt, P(0.1f * w, 0.0f * k), P(0.155f * w, 0.0f * k), P(0.155f * w, 0.0f * k), P(0.155f * w, 0.055f * k),
            P(0.155f * w, 0.055f * k), P(0.1f * w, 0.055f * k));
    }

    public static void Pauldrons(Shape s, Bones b, Paint metal, float size = 0.085f)
    {
        float k = b.Build.Arm / 0.17f;
        // Runs for -1 and 1 only; the sign picks the shoulder and mirrors the outward shift.
        for (int i = -1; i <= 1; i += 2)
        {
            Vector3 at = i > 0 ? b.ShoulderL : b.ShoulderR;
            s.Ball(at + b.InChest(new Vector3(0, 0.012f * i, 0.018f) * k), new Vector3(size, size * 1.05f, size * 0.8f) * k, b.ChestTurn, metal);
        }
    }

    public static void Face(Shape s, Bones b, Paint skin, bool eyes = true)
    {
        float r = b.Build.Head;
        s.Ball(b.Head, new Vector3(r * 0.95f, r * 0.95f, r), b.HeadTurn, skin);
        if (!eyes)
            return;
        // The eyes' centres lie almost exactly on the surface of the head, so about half of each
        // stands out. Changing the head's proportions means moving them too.
        for (int i = -1; i <= 1; i += 2)
            s.Ball(b.OnHead(r * 0.88f, r * 0.36f * i, -r * 0.08f), new Vector3(r * 0.12f, r * 0.12f, r * 0.2f), b.HeadTurn, Eye);
    }

    /// <summary>Hair as a cap, open to the face.</summary>
    /// <param name="under">Below a hat, which it must not lift.</param>
    public static void Hair(Shape s, Bones b, Paint hair, float length = 0, bool under = false)
    {
        // Both caps sit behind the middle of the head and end at 0.66 to 0.75 of r in front, short
        // of the face at 0.95. Under a hat the top reaches 0.73 of r, below the crown; otherwise
        // 1.18, above it.
        float r = b.Build.Head;
        s.Join(() =>
        {
            if (under)
                s.Ball(b.OnHead(-r * 0.26f, 0, -r * 0.12f), new Vector3(r * 0.92f, r * 1.02f, r * 0.85f), b.HeadTurn, hair);
            else
                s.Ball(b.OnHead(-r * 0.27f, 0, r * 0.2f), new Vector3(r * 1.02f, r * 1.08f, r * 0.98f), b.HeadTurn, hair);
            if (length > 0)
            {
                // The lower end follows the head, but wind pushes it back along the figure's own
                // x.
                s.Limb(b.OnHead(-r * 0.5f, 0, 0), b.OnHead(-r * 0.75f, 0, -r * 0.4f - length) - new Vector3(b.Pose.Wind * length * 0.6f, 0, 0),
                    r * 0.75f, r * 0.4f, hair);
            }
        });
    }

    public static void Beard(Shape s, Bones b, Paint hair, float length = 0.16f)
    {
        float r = b.Build.Head;
        s.Join(() =>
        {
            // The chin part hangs by length below 0.6 of r, in head axes, so a nod swings it. The
            // second limb runs across the face above it.
            s.Limb(b.OnHead(r * 0.55f, 0, -r * 0.5f), b.OnHead(r * 0.75f, 0, -r * 0.6f - length), r * 0.58f, r * 0.2f, hair);
            s.Limb(b.OnHead(r * 0.85f, r * 0.25f, -r * 0.35f), b.OnHead(r * 0.85f, -r * 0.25f, -r * 0.35f), r * 0.2f, r * 0.2f, hair);
        });
    }

    /// <summary>A cloak that hangs from the shoulders and blows back when the body moves.</summary>
    public static void Cloak(Shape s, Bones b, Paint cloth, float length, float width = 1)
    {
        // Odd, so that one column falls on the middle of the back.
        const int rows = 7, columns = 17;
        var points = new Vector3[rows, columns];
        float k = b.Build.Torso / 0.3f, reach = b.Build.Shoulder * 1.05f * width;
        for (int i = 0; i < rows; i++)
        {
            for (int j = 0; j < columns; j++)
            {
                // down runs from 0 at the shoulders to 1 at the hem, across from -1 to 1.
                float down = i / (rows - 1f), across = j / (columns - 1f) * 2 - 1;
                // 1 in the middle and 0 at both edges, which bulges the cloth around the back.
                float bow = 1 - across * across;
                // The upper edge is fixed in chest axes, while the fall below is in figure axes,
                // so the cloth still hangs down when the chest leans. The width grows by 0.35
                // towards the hem.
                Vector3 top = b.OnChest(-0.05f * k - 0.085f * k * bow, reach * across * (1 + 0.35f * down), 0.075f * k - 0.03f * k * across * across);
                // Folds grow from nothing at the shoulders, where the cloth is held; wind shifts
                // them sideways.
                float fold = MathF.Sin(across * 8 + b.Pose.Wind * 5) * 0.04f * down * k;
                // Lower rows are blown back more. With wind 1 the hem's direction is (-0.91, 0,
                // -1), about 42 degrees from the vertical; it is normalised below so that wind
                // does not lengthen the cloth.
                var fall = new Vector3(-0.06f - b.Pose.Wind * 0.85f * (0.35f + down * 0.65f), 0, -1);
                points[i, j] = top + Vector3.Normalize(fall) * length * down + new Vector3(fold - 0.05f * down * bow, 0, 0);
                // Keeps the cloth above the ground. Once the body falls, the figure's root is
                // tilted and z here is no longer height, so the limit is dropped.
                if (b.Pose.Fall < 0.5f && points[i, j].Z < 0.03f)
                    points[i, j].Z = 0.03f;
            }
        }
        s.Net(points, cloth);
    }

    /// <summary>
    /// hold is the share of the shaft below the hand: length 1 and hold 0.42 reach from -0.42 to
    /// 0.58.
    /// </summary>
    public static void Spear(Shape s, Matrix4x4 hand, float length, Paint head, Paint? pennant = null, float wind = 0, float hold = 0.42f)
    {
        Vector3 At(float z) => Vector3.Transform(new(0, 0, z), hand);
        float low = -length * hold, high = length * (1 - hold);
        s.Limb(At(low), At(high), 0.019f, 0.017f, Wood);
        s.Plate(Shift(0, 0, high) * hand, 0.03f, head, P(0, 0.21f), P(0.052f, 0.06f), P(0.02f, -0.02f), P(-0.02f, -0.02f), P(-0.052f, 0.06f));
        if (pennant == null)
            return;
        var net = new Vector3[3, 6];
        // The pennant streams backwards in figure axes however the spear is held; only its fixed
        // edge follows the shaft.
        var back = Vector3.Normalize(new Vector3(-1, 0, -0.35f + wind * 0.25f));
        for (int i = 0; i < 3; i++)
        {
            for (int j = 0; j < 6; j++)
            {
                float out_ = j / 5f;
                // The cloth is 0.15 high at the shaft and narrows to 0.15 of that at the tip. The
                // wave is multiplied by out_, so the fixed edge does not leave the shaft.
                net[i, j] = At(high - 0.05f - 0.15f * (0.5f + (i / 2f - 0.5f) * (1 - out_ * 0.85f))) + back * out_ * 0.3f + new Vector3(0,
                    MathF.Sin(out_ * 5 + wind * 6) * 0.03f * out_, 0);
            }
        }
        s.Net(net, pennant);
    }

    /// <summary>
    /// The blade starts 0.07 beyond the hand, so the tip is at length + 0.07. The guard lies across
    /// its foot, and the pommel sits as far behind the hand.
    /// </summary>
    public static void Sword(Shape s, Matrix4x4 hand, float length, Paint blade, Paint guard, float wide = 0.034f)
    {
        s.Plate(Shift(0, 0, 0.07f) * hand, 0.026f, blade, P(-wide, 0), P(wide, 0), P(wide * 0.86f, length * 0.8f), P(0, length), P(-wide * 0.86f, length * 0.8f));
        s.Limb(Vector3.Transform(new(-wide * 2.4f, 0, 0.06f), hand), Vector3.Transform(new(wide * 2.4f, 0, 0.06f), hand), 0.022f, 0.022f, guard);
        s.Ball(Vector3.Transform(new(0, 0, -0.07f), hand), 0.028f, guard);
    }

    public static void Axe(Shape s, Matrix4x4 hand, float length, Paint blade, Paint haft)
    {
        s.Limb(Vector3.Transform(new(0, 0, -length * 0.3f), hand), Vector3.Transform(new(0, 0, length * 0.72f), hand), 0.021f, 0.021f, haft);
        // The blade lies wholly on the positive x side, so the hand's x axis decides which way the
        // axe cuts. Its size is fixed and does not grow with length.
        s.Plate(Shift(0, 0, length * 0.56f) * hand, 0.036f, blade, P(0.0f, 0.05f), P(0.08f, 0.07f), P(0.17f, 0.14f), P(0.2f, 0.0f), P(0.17f, -0.14f),
            P(0.08f, -0.06f), P(0, -0.05f));
    }

    public static void Hammer(Shape s, Matrix4x4 hand, float length, Paint head, Paint band)
    {
        s.Limb(Vector3.Transform(new(0, 0, -length * 0.35f), hand), Vector3.Transform(new(0, 0, length * 0.6f), hand), 0.026f, 0.026f, Wood);
        // The quarter turn lays the turned shape's z along the hand's x, so the head sits across
        // the haft. It must come before the shift and the hand, which work in the weapon's axes.
        Matrix4x4 place = Matrix4x4.CreateRotationY(MathF.PI / 2) * Shift(0, 0, length * 0.65f) * hand;
        s.Turned(place, head, P(0, -0.18f), P(0.11f, -0.18f), P(0.12f, -0.16f), P(0.12f, -0.16f), P(0.12f, 0.16f), P(0.12f, 0.16f), P(0.11f, 0.18f), P(0, 0.18f));
        // The band's radius of 0.13 lets it stand 0.01 proud of the head.
        s.Turned(place, band, P(0.1f, -0.045f), P(0.13f, -0.045f), P(0.13f, -0.045f), P(0.13f, 0.045f), P(0.13f, 0.045f), P(0.1f, 0.045f));
    }

    /// <summary>A round shield before the left hand, facing the front.</summary>
    public static void RoundShield(Shape s, Bones b, float size, Paint field, Paint rim, Paint boss, Vector3 facing)
    {
        // The offset is 0.05 times the length of facing, so a unit vector is expected here.
        Matrix4x4 place = Shape.Place(b.HandL + b.InChest(facing) * 0.05f, b.InChest(facing), b.InChest(Vector3.UnitZ));
        s.Turned(place, field, P(size * 0.95f, -0.01f), P(size * 0.9f, 0.01f), P(size * 0.5f, 0.035f), P(0, 0.045f));
        s.Turned(place, rim, P(size * 0.86f, 0.005f), P(size * 0.9f, 0.035f), P(size, 0.015f), P(size, -0.02f), P(size * 0.9f, -0.03f));
        // The boss sits at 0.045, the height of the field's middle; the two must change together.
        s.Ball(Vector3.Transform(new(0, 0, 0.045f), place), size * 0.27f, boss);
    }

    /// <summary>A tall shield with a point below.</summary>
    public static void KiteShield(Shape s, Bones b, float size, Paint field, Paint rim, Paint sign, Vector3 facing)
    {
        // Plates stand in their x-z plane; this one's y is the way it faces.
        Vector3 look = b.InChest(Vector3.Normalize(facing));
        // facing must not be parallel to the chest's up, or the cross product below has no
        // direction to normalise.
        Vector3 up = b.InChest(Vector3.UnitZ);
        var side = Vector3.Normalize(Vector3.Cross(look, up));
        // Taken anew from the other two axes, so that the three stay at right angles even when
        // facing points up or down a bit.
        up = Vector3.Cross(side, look);
        var place = new Matrix4x4(side.X, side.Y, side.Z, 0, look.X, look.Y, look.Z, 0, up.X, up.Y, up.Z, 0, 0, 0, 0, 1);
        place.Translation = b.HandL + look * 0.06f;
        ReadOnlySpan<Vector2> shape = [P(-0.78f, 0.72f), P(-0.4f, 0.9f), P(0, 0.95f), P(0.4f, 0.9f), P(0.78f, 0.72f), P(0.76f, 0.1f), P(0.5f, -0.6f),
            P(0, -1.25f), P(-0.5f, -0.6f), P(-0.76f, 0.1f)];
        Span<Vector2> outer = stackalloc Vector2[shape.Length], inner = stackalloc Vector2[shape.Length];
        for (int i = 0; i < shape.Length; i++)
            (outer[i], inner[i]) = (shape[i] * size, shape[i] * size * 0.8f);
        s.Plate(place, 0.04f, rim, outer);
        s.Plate(Shift(0, 0.012f, 0) * place, 0.045f, field, inner);
        // Field and sign are shifted ever further along the facing, 0.012 and 0.03, so that each
        // shows before the layer behind it.
        Matrix4x4 mark = Shift(0, 0.03f, 0) * place;
        s.Join(() =>
        {
            s.Plate(mark, 0.03f, sign, P(-0.12f * size, 0.55f * size), P(0.12f * size, 0.55f * size), P(0.12f * size, -0.6f * size), P(-0.12f * size, -0.6f * size));
            s.Plate(mark, 0.03f, sign, P(-0.5f * size, 0.3f * size), P(0.5f * size, 0.3f * size), P(0.5f * size, 0.06f * size), P(-0.5f * size, 0.06f * size));
        });
    }

    public static void Bow(Shape s, Bones b, float size, Paint wood)
    {
        Matrix4x4 hand = b.InHandL;
        // While shooting, the bow faces along the line from the right hand to the left; at rest it
        // has a fixed direction in chest axes.
        Vector3 to = b.Pose.Power > 0 || b.Pose.Trail > 0 ? Vector3.Normalize(b.HandL - b.HandR + new Vector3(0, 0, 0.02f)) : b.InChest(new(0.8f, 0.5f, 0.1f));
        var up = Vector3.TransformNormal(Vector3.UnitZ, hand);
        // Removes the part along the grip, so the bow bends at right angles to its height.
        to = Vector3.Normalize(to - up * Vector3.Dot(to, up));
        float bend = 0.16f + 0.07f * b.Pose.Power;
        // A parabola through the grip at t = 0 with the tips at -1 and 1. The tips lie 0.32 of
        // size behind the grip at Power 0 and 0.46 at Power 1, where they also draw 0.1 closer.
        Vector3 On(float t) => b.HandL + up * size * t * (1 - 0.1f * b.Pose.Power) - to * bend * size * 2 * t * t + to * 0.03f;
        var points = new Vector3[9];
        for (int i = 0; i < 9; i++)
            points[i] = On(i / 4f - 1);
        // Both halves share points[4], the grip, where they have the same thickness and so join
        // without a step.
        s.Tube(points[..5], 0.013f, 0.026f, wood);
        s.Tube(points[4..], 0.026f, 0.013f, wood);
        // A drawn string runs through the right hand; otherwise the nock is midway between the
        // tips and the string is straight.
        Vector3 nock = b.Pose.Power > 0.05f ? b.HandR : (points[0] + points[8]) / 2;
        var line = Paint.Mark(0xf4ecd8);
        s.Limb(points[0], nock, 0.007f, 0.007f, line);
        s.Limb(nock, points[8], 0.007f, 0.007f, line);
        if (b.Pose.Power > 0.05f)
            Arrow(s, nock, Vector3.Normalize(b.HandL + to * 0.02f - nock), 0.48f);
    }

    /// <summary>
    /// way must have length 1, since distances are measured along it. The point adds 0.07, so a
    /// length of 0.48 reaches 0.55 from the nock.
    /// </summary>
    public static void Arrow(Shape s, Vector3 nock, Vector3 way, float length)
    {
        s.Limb(nock, nock + way * length, 0.011f, 0.011f, Paint.Of(0xd8b77a));
        s.Limb(nock + way * length, nock + way * (length + 0.07f), 0.028f, 0.002f, Steel);
        s.Limb(nock, nock + way * 0.09f, 0.024f, 0.012f, Linen);
    }

    public static void Quiver(Shape s, Bones b, Paint leather)
    {
        float k = b.Build.Torso / 0.3f;
        // Lies on the back, from low on the left to high on the right.
        Vector3 low = b.OnChest(-0.17f * k, 0.06f * k, -0.17f * k), high = b.OnChest(-0.19f * k, -0.1f * k, 0.12f * k);
        s.Limb(low, high, 0.05f * k, 0.06f * k, leather);
        var way = Vector3.Normalize(high - low);
        for (int i = -1; i <= 1; i++)
        {
            // Three arrow tails that spread slightly as they leave the quiver; the middle one has
            // the camp's cloth paint.
            s.Limb(high + b.InChest(new(0, i * 0.03f * k, 0)), high + b.InChest(new(0, i * 0.035f * k, 0)) + way * 0.11f * k, 0.016f * k, 0.022f * k,
                i == 0 ? Cloth : Linen);
        }
    }

    public static readonly Paint Cloth = Paint.Cloth;
}
