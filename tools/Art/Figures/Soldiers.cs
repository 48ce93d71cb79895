/*
 * Lists the soldier figures and draws their bodies, dress and gear. An entry of All joins a build
 * with a weapon or a horse and a drawing method, which receives a Shape to fill and the Bones of
 * the current pose. Parts are placed through those bones, so they follow the pose, while wind and
 * power from the pose move cloth, feathers and light. The public helpers take most of their
 * measures from the build, so that they fit other figures too.
 */
using System.Numerics;
using static Ombrel.Art.Figures.Gear;

namespace Ombrel.Art.Figures;

static class Soldiers
{
    /// <summary>
    /// The rider gets a changed copy of the soldier's build, with a Leg of 0.16; the shared build
    /// stays as it is. The golem takes both its build and its drawing from Golems.
    /// </summary>
    public static readonly Figure[] All =
    [
        new Walker("Soldier", "spearman", Build.Soldier, Arms.Spear, Spearman),
        new Rider("Soldier", "rider", Build.Soldier with { Leg = 0.16f }, Horses.Bay, Horseman),
        new Walker("Soldier", "bowman", Build.Soldier, Arms.Bow, Bowman),
        new Walker("Soldier", "acolyte", Build.Soldier, Arms.Staff, Acolyte),
        new Walker("Soldier", "golem", Golems.Build, Arms.Fists, Golems.Stone),
    ];

    private static void Horseman(Shape s, Bones b)
    {
        Legs(s, b, Paint.Of(0x6d6478), DarkLeather);
        Tunic(s, b, Paint.Cloth, Leather, 0.95f, 0.08f);
        Arms(s, b, Steel, Leather);
        Pauldrons(s, b, Steel, 0.075f);
        Face(s, b, Skin);
        // The helmet and its tilt are measured in head sizes. The rotation stands before HeadPlace
        // in the product, so it acts in the head's own space and leans the helmet about 20 degrees
        // back however the head is turned.
        float r = b.Build.Head;
        // An open helmet with a plume.
        s.Turned(Matrix4x4.CreateRotationY(-0.35f) * b.HeadPlace, Steel, P(r * 0.9f, r * 0.02f), P(r * 1.08f, r * 0.02f), P(r * 1.08f, r * 0.2f),
            P(r * 1.0f, r * 0.7f), P(r * 0.65f, r * 1.05f), P(0, r * 1.22f));
        Plume(s, b, Paint.Cloth, 1);
        // The last argument follows the pose's power, from 0.36 at none to 0.58 at 1.
        Spear(s, b.InHandR, 1.35f, Steel, Paint.Cloth, b.Pose.Wind, 0.36f + 0.22f * b.Pose.Power);
    }

    public static void Plume(Shape s, Bones b, Paint feathers, float size)
    {
        // Wind acts on the two rear points alone, so the root stays fixed to the helmet. From no
        // wind to 1 the tip goes from 1.55 to 1.8 head sizes back and rises from 0.75 to 1.35.
        float r = b.Build.Head * size, wind = b.Pose.Wind;
        s.Tube([b.OnHead(-0.1f * r, 0, r * 1.1f), b.OnHead(-0.45f * r, 0, r * 1.55f), b.OnHead(-1.05f * r, 0, r * (1.45f + 0.1f * wind)),
            b.OnHead(-(1.55f + 0.25f * wind) * r, 0, r * (0.75f + 0.6f * wind))], r * 0.34f, r * 0.07f, feathers);
    }

    private static void Spearman(Shape s, Bones b)
    {
        Legs(s, b, Paint.Of(0x6d6478), DarkLeather);
        Tunic(s, b, Paint.Cloth, Leather);
        Arms(s, b, Paint.Cloth, Skin);
        Pauldrons(s, b, Steel);
        Face(s, b, Skin);
        // A kettle hat: its brim shades the face.
        float r = b.Build.Head;
        s.Turned(Matrix4x4.CreateRotationY(-0.16f) * b.HeadPlace, Steel, P(r * 0.8f, r * 0.32f), P(r * 1.26f, r * 0.24f), P(r * 1.26f, r * 0.31f),
            P(r * 1.03f, r * 0.5f), P(r * 1.03f, r * 0.5f), P(r * 0.94f, r * 0.85f), P(r * 0.6f, r * 1.16f), P(0, r * 1.3f));
        // Follows Trail instead of Power, from 0.42 to 0.58, and passes no cloth paint and no
        // wind.
        Spear(s, b.InHandR, 1.15f, Steel, null, 0, 0.42f + 0.16f * b.Pose.Trail);
        RoundShield(s, b, 0.215f, Paint.Cloth, Steel, Gold, new(1, 0.35f, 0.12f));
    }

    private static void Bowman(Shape s, Bones b)
    {
        Legs(s, b, Paint.Of(0x8c7a58), Leather);
        Tunic(s, b, Paint.Of(0x6f8a4a), DarkLeather, 0.94f);
        Arms(s, b, Linen, Skin, 0.05f);
        Quiver(s, b, Leather);
        Face(s, b, Skin);
        Hood(s, b, Paint.Cloth);
        Bow(s, b, 0.44f, Wood);
    }

    /// <summary>A pointed hood with a collar over the shoulders.</summary>
    public static void Hood(Shape s, Bones b, Paint cloth)
    {
        // The collar is drawn for a torso of 0.3 and scaled by k: a torso of 0.36 gives 1.2 and
        // widens its edge from 0.235 to 0.282. The hood itself scales with the head.
        float r = b.Build.Head, k = b.Build.Torso / 0.3f;
        s.Turned(Shift(0, 0, 0.02f) * b.ChestPlace, cloth, P(0.235f * k, -0.06f * k), P(0.235f * k, -0.05f * k), P(0.2f * k, 0.04f * k),
            P(0.12f * k, 0.11f * k), P(0, 0.12f * k));
        s.Join(() =>
        {
            s.Ball(b.OnHead(-r * 0.2f, 0, r * 0.14f), new Vector3(r * 1.08f, r * 1.15f, r * 1.1f), b.HeadTurn, cloth);
            s.Limb(b.OnHead(-r * 0.5f, 0, r * 0.6f), b.OnHead(-r * 1.55f, 0, r * 0.55f) + new Vector3(0, 0, b.Pose.Wind * 0.06f), r * 0.75f, r * 0.1f, cloth);
        });
    }

    private static void Acolyte(Shape s, Bones b)
    {
        Shoes(s, b, DarkLeather);
        Robe(s, b, Paint.Cloth, Gold);
        Arms(s, b, Paint.Cloth, Skin, 0.062f);
        Face(s, b, Skin);
        Hair(s, b, Paint.Of(0x6a4630), 0, true);
        // With tall at 0.45 the tip lies about 1.07 head sizes up instead of 2.0, and 1.325 back
        // instead of 1.05, before wind.
        WizardHat(s, b, Paint.Cloth, Gold, 0.92f, 0.45f);
        Staff(s, b, 1.05f, Wood, 0x7be4ff);
    }

    /// <summary>A wide hat whose point bends back.</summary>
    /// <param name="tall">1 stands up, less hangs over: soldiers stand close behind one another.</param>
    public static void WizardHat(Shape s, Bones b, Paint cloth, Paint band, float size, float tall = 1)
    {
        float r = b.Build.Head * size;
        Matrix4x4 place = Matrix4x4.CreateRotationY(-0.2f) * b.HeadPlace;
        s.Turned(place, cloth, P(r * 0.8f, r * 0.4f), P(r * 1.6f, r * 0.3f), P(r * 1.6f, r * 0.37f), P(r * 1.02f, r * 0.56f), P(r * 1.02f, r * 0.56f),
            P(r * 0.85f, r * 1.0f));
        s.Turned(place, band, P(r * 0.9f, r * 0.52f), P(r * 1.07f, r * 0.52f), P(r * 1.07f, r * 0.52f), P(r * 1.0f, r * 0.76f),
            P(r * 1.0f, r * 0.76f), P(r * 0.8f, r * 0.76f));
        // Squeezes only what lies beyond 0.85, the height where the point starts, so the point
        // stays joined to the hat at any value of tall.
        Vector3 At(float x, float z) => Vector3.Transform(new(x * r, 0, (0.85f + (z - 0.85f) * tall) * r), place);
        // Wind is taken off after At, so it pushes along the figure's x and not the tilted hat's.
        // The upper bend moves by 0.05 and the tip by 0.08 at a wind of 1, while the lower joints
        // stay.
        Vector3 wind = new(b.Pose.Wind * 0.05f, 0, 0), tip = At(-1.05f - 0.5f * (1 - tall), 2.0f - 1.2f * (1 - tall)) - wind * 1.6f;
        s.Join(() =>
        {
            s.Limb(At(0, 0.85f), At(-0.12f, 1.35f), r * 0.82f, r * 0.55f, cloth);
            s.Limb(At(-0.12f, 1.35f), At(-0.5f, 1.9f) - wind, r * 0.55f, r * 0.24f, cloth);
            s.Limb(At(-0.5f, 1.9f) - wind, tip, r * 0.24f, r * 0.06f, cloth);
        });
    }

    /// <summary>A long robe down to the feet.</summary>
    public static void Robe(Shape s, Bones b, Paint cloth, Paint belt, float wide = 1)
    {
        // Heights scale with the torso and widths with the shoulders. The profile is measured from
        // the hip, so hem is negative: a hip of 0.4 with k at 1 puts it 0.35 below.
        float k = b.Build.Torso / 0.3f, w = wide * b.Build.Shoulder / 0.19f, hem = -(b.Build.Hip - 0.05f * k);
        Vector3 up = b.Chest - b.Hip + new Vector3(b.Pose.Wind * 0.09f, 0, 0);
        // The scale comes first and so flattens the robe along its own x, whichever way the body
        // leans or turns.
        Matrix4x4 body = Matrix4x4.CreateScale(0.85f, 1, 1) * Shape.Place(b.Hip, up, b.InChest(Vector3.UnitX));
        s.Turned(body, cloth, P(0, hem), P(0.235f * w, hem), P(0.235f * w, hem), P(0.19f * w, hem * 0.5f), P(0.14f * w, 0.04f * k),
            P(0.15f * w, 0.14f * k), P(0.18f * w, 0.26f * k), P(0.165f * w, 0.33f * k), P(0.08f * w, 0.38f * k), P(0, 0.385f * k));
        // The belt begins inside the cloth and ends at 0.152, just beyond the waist's 0.14, so no
        // gap shows behind it. The border at the hem works the same way, with 0.242 against 0.235.
        s.Turned(body, belt, P(0.1f * w, 0.02f * k), P(0.152f * w, 0.02f * k), P(0.152f * w, 0.02f * k), P(0.152f * w, 0.065f * k),
            P(0.152f * w, 0.065f * k), P(0.1f * w, 0.065f * k));
        s.Turned(body, belt, P(0.2f * w, hem + 0.005f), P(0.242f * w, hem + 0.005f), P(0.242f * w, hem + 0.005f), P(0.234f * w, hem + 0.045f * k),
            P(0.234f * w, hem + 0.045f * k), P(0.2f * w, hem + 0.045f * k));
    }

    public static void Staff(Shape s, Bones b, float length, Paint wood, uint light)
    {
        Matrix4x4 hand = b.InHandR;
        Vector3 At(float x, float z) => Vector3.Transform(new(x, 0, z), hand);
        // The hand holds the shaft at 45 percent of its length: a staff of 1.05 reaches 0.4725
        // below it and 0.5775 above.
        float top = length * 0.55f;
        s.Limb(At(0, -length * 0.45f), At(0, top), 0.02f, 0.023f, wood);
        s.Tube([At(0, top), At(0.06f, top + 0.05f), At(0.07f, top + 0.14f), At(0.01f, top + 0.19f)], 0.022f, 0.014f, wood);
        // Power swells the light from 0.052 to 0.082. The halo grows twice over, since its factor
        // also goes from 1.5 to 2.5: from 0.078 to 0.205.
        float glow = 0.052f + 0.03f * b.Pose.Power;
        s.Ball(At(-0.005f, top + 0.09f), glow, Paint.Light(light));
        s.Ball(At(-0.005f, top + 0.09f), glow * 0.55f, Paint.Light(0xffffff));
        s.Ball(At(-0.005f, top + 0.09f), glow * (1.5f + b.Pose.Power), Paint.Light(light, 0.3f));
    }
}
