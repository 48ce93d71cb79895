/*
 * Lists the playable heroes and dresses each of them. An entry in All joins a name, body
 * proportions and a weapon stance with a dressing method, which receives a Shape and the Bones of
 * one moment and adds clothes, armour, face and weapon to it. Most pieces come from the shared
 * helpers of Gear and Soldiers, while the profiles written here are measured in head radii or in
 * torso lengths so that they follow the Build. Wind, Power and Trail from the pose move hair,
 * lights and the trail of a swung weapon.
 */
using System.Numerics;
using static Ombrel.Art.Figures.Gear;

namespace Ombrel.Art.Figures;

static class Heroes
{
    /// <summary>
    /// Each with-expression changes only the proportions it names and takes the rest from
    /// Build.Hero. The two aldric entries share Knight and differ in their metals alone, so a
    /// change there shows in both.
    /// </summary>
    public static readonly Figure[] All =
    [
        new Walker("Hero", "aldric", Build.Hero, Arms.Sword, (s, b) => Knight(s, b, Steel, Gold)) { IsHero = true },
        new Walker("Hero", "aldric_gold", Build.Hero, Arms.Sword, (s, b) => Knight(s, b, Gold, Paint.Metal(0xf7f2e4))) { IsHero = true },
        new Rider("Hero", "brenna", Build.Hero with { Hip = 0.42f, Torso = 0.36f, Shoulder = 0.21f, Leg = 0.2f, Arm = 0.21f }, Horses.White,
            Lancer) { IsHero = true, Mount = 1.25f },
        new Walker("Hero", "corin", Build.Hero with { Shoulder = 0.22f }, Arms.Bow, Ranger) { IsHero = true },
        new Walker("Hero", "dagna", Build.Hero with { Shoulder = 0.21f }, Arms.Staff, Sorceress) { IsHero = true },
        new Walker("Hero", "emeric", Build.Hero with { Hip = 0.38f, Leg = 0.215f, Torso = 0.4f, Shoulder = 0.28f, HipWidth = 0.13f, Head = 0.22f },
            Arms.Hammer, Smith) { IsHero = true },
        new Walker("Hero", "fenja", Build.Hero with { Shoulder = 0.22f }, Arms.Sword, ShieldMaiden) { IsHero = true },
    ];

    /// <summary>
    /// The two paints stand for the main metal and its edging; whatever must show the camp uses
    /// Paint.Cloth instead and stays out of the caller's hands.
    /// </summary>
    private static void Knight(Shape s, Bones b, Paint plate, Paint trim)
    {
        Cloak(s, b, Paint.Cloth, 0.78f, 1.05f);
        Legs(s, b, plate, plate, 0.06f);
        Tunic(s, b, Paint.Cloth, trim, 0.95f, 0.16f);
        // The profile below is drawn for a torso of 0.3, and k stretches it to the real one, in
        // width as well as in height.
        float k = b.Build.Torso / 0.3f;
        // Breastplate.
        s.Turned(Matrix4x4.CreateScale(0.84f, 1, 1) * Shape.Place(b.Hip, b.Chest - b.Hip, b.InChest(Vector3.UnitX)), plate, P(0.1f * k, 0.07f * k),
            P(0.15f * k, 0.07f * k), P(0.15f * k, 0.07f * k), P(0.178f * k, 0.2f * k), P(0.185f * k, 0.28f * k), P(0.13f * k, 0.36f * k),
            P(0, 0.39f * k));
        Arms(s, b, plate, plate);
        Pauldrons(s, b, trim, 0.1f);
        Face(s, b, Skin, false);
        float r = b.Build.Head;
        // A closed helmet with a slit.
        s.Turned(b.HeadPlace, plate, P(r * 0.8f, -r * 0.85f), P(r * 1.02f, -r * 0.8f), P(r * 1.1f, -r * 0.1f), P(r * 1.08f, r * 0.4f),
            P(r * 0.8f, r * 0.95f), P(r * 0.35f, r * 1.18f), P(0, r * 1.22f));
        // The slit is a dark strip laid over the helmet, not a hole: its radius of 1.12 heads just
        // clears the helmet's widest ring of 1.1.
        s.Net(Band(b, r * 1.12f, -0.85f, 0.85f, r * 0.1f, -r * 0.16f), Paint.Mark(0x1c1620));
        // At 1.13 heads this narrow ridge lies a hair outside the slit and so passes in front of
        // it. Keep the order of the three radii when changing one.
        s.Net(Band(b, r * 1.13f, -0.09f, 0.09f, r * 0.95f, -r * 0.75f), trim);
        s.Turned(b.HeadPlace, trim, P(r * 1.0f, r * 0.16f), P(r * 1.14f, r * 0.16f), P(r * 1.14f, r * 0.16f), P(r * 1.12f, r * 0.34f),
            P(r * 1.12f, r * 0.34f), P(r * 1.0f, r * 0.34f));
        Soldiers.Plume(s, b, Paint.Cloth, 1.15f);
        Sword(s, b.InHandR, 0.72f, Paint.Metal(0xdfe8f2), trim, 0.046f);
        KiteShield(s, b, 0.24f, Paint.Cloth, trim, Paint.Of(0xf6efdc), new(1, 0.35f, 0.1f));
        Swing(s, b, 0.85f);
    }

    /// <summary>A strip of a ball about the head.</summary>
    private static Vector3[,] Band(Bones b, float radius, float from, float to, float high, float low)
    {
        // Rows run from high to low and columns from one angle to the other; angle 0 looks
        // straight ahead along the head's x.
        var net = new Vector3[4, 8];
        for (int i = 0; i < 4; i++)
        {
            for (int j = 0; j < 8; j++)
            {
                // Above the head's middle the strip draws in like a ball: at z of half the radius
                // it keeps 0.89 of it. Below the middle Max(0, z) holds the full radius, so it
                // hangs straight down. The floor of 0.1 keeps the root real for a z beyond the
                // ball.
                float angle = float.Lerp(from, to, j / 7f), z = float.Lerp(high, low, i / 3f),
                r = radius * MathF.Sqrt(MathF.Max(0.1f, 1 - MathF.Pow(MathF.Max(0, z) / radius * 0.92f, 2)));
                net[i, j] = b.OnHead(MathF.Cos(angle) * r, MathF.Sin(angle) * r, z);
            }
        }
        return net;
    }

    /// <summary>The bright crescent behind a swung blade.</summary>
    public static void Swing(Shape s, Bones b, float reach, uint color = 0xfff8e4)
    {
        // A weak trail is dropped altogether. Past this point GripR must not be zero, since it is
        // normalised below.
        if (b.Pose.Trail < 0.3f)
            return;
        const int steps = 14;
        var net = new Vector3[2, steps + 1];
        // The grip's direction counts twice as much as the hand's place, so the trail ends mostly
        // where the weapon points and only partly where the hand is.
        Vector3 tip = b.InChest(Vector3.Normalize(Vector3.Normalize(b.Pose.GripR) * 2 + b.Pose.HandR));
        float end = MathF.Atan2(tip.Y, tip.X);
        for (int i = 0; i <= steps; i++)
        {
            // t runs from the oldest point of the trail, 0, to the blade, 1. With Trail at 1 the
            // arc reaches back 2.3 radians, about 132 degrees; at 0.5 it covers half of that. It
            // lies on the side of smaller angles, so it suits a swing towards growing ones.
            float t = i / (float)steps, angle = end - (1 - t) * 2.3f * b.Pose.Trail;
            // The height climbs or sinks from 0.35 at the tail to the weapon's own at the blade,
            // which slants the arc along with the stroke.
            var way = new Vector3(MathF.Cos(angle), MathF.Sin(angle), float.Lerp(0.35f, tip.Z, t));
            // The inner edge makes the crescent: at the tail it lies at 0.97 of the outer one,
            // almost closing the strip, and at the blade at 0.55, its widest. Both edges carry the
            // same small shift, so they must be changed together.
            net[0, i] = b.Chest + way * reach * float.Lerp(0.97f, 0.55f, MathF.Pow(t, 0.7f)) + new Vector3(0.05f, 0, -0.05f);
            net[1, i] = b.Chest + way * reach + new Vector3(0.05f, 0, -0.05f);
        }
        // Trail also sets the strength of the light, so a shorter arc is a fainter one too.
        s.Net(net, Paint.Light(color, 0.7f * b.Pose.Trail));
    }

    private static void Lancer(Shape s, Bones b)
    {
        Cloak(s, b, Paint.Cloth, 0.5f, 0.95f);
        Legs(s, b, Steel, Gold);
        Tunic(s, b, Paint.Of(0xf3ecdc), Gold, 0.92f, 0.1f);
        // Brenna's torso of 0.36 gives a k of 1.2, so the widest ring of 0.165 comes out at 0.198.
        float k = b.Build.Torso / 0.3f;
        s.Turned(Matrix4x4.CreateScale(0.84f, 1, 1) * Shape.Place(b.Hip, b.Chest - b.Hip, b.InChest(Vector3.UnitX)), Steel, P(0.1f * k, 0.08f * k),
            P(0.135f * k, 0.08f * k), P(0.135f * k, 0.08f * k), P(0.165f * k, 0.22f * k), P(0.165f * k, 0.29f * k), P(0.11f * k, 0.36f * k),
            P(0, 0.38f * k));
        Arms(s, b, Paint.Cloth, Leather);
        Pauldrons(s, b, Gold, 0.085f);
        var red = Paint.Of(0xc8502a);
        Face(s, b, Skin);
        Hair(s, b, red);
        // The wind sweeps the braid back and lifts it: its end goes from 1.5 heads behind and 2.3
        // below in still air to 3.3 behind and 1.1 below at a wind of 1.
        float r = b.Build.Head, wind = b.Pose.Wind;
        // A long braid and a golden circlet with wings.
        s.Tube([b.OnHead(-r * 0.9f, 0, 0), b.OnHead(-r * 1.35f, 0, -r * 0.6f), b.OnHead(-r * (1.5f + wind), r * 0.2f, -r * (1.5f - 0.5f * wind)),
            b.OnHead(-r * (1.5f + 1.8f * wind), 0, -r * (2.3f - 1.2f * wind))], r * 0.34f, r * 0.14f, red);
        // The turn comes before the head's place, so the circlet tips within the head's own space,
        // its x side up by about 14 degrees, and keeps that tilt however the head moves.
        s.Turned(Matrix4x4.CreateRotationY(-0.25f) * b.HeadPlace, Gold, P(r * 1.0f, r * 0.28f), P(r * 1.13f, r * 0.28f), P(r * 1.13f, r * 0.28f),
            P(r * 1.1f, r * 0.5f), P(r * 1.1f, r * 0.5f), P(r * 0.95f, r * 0.5f));
        Wings(s, b, r);
        Spear(s, b.InHandR, 1.6f, Paint.Metal(0xe6edf4), Paint.Cloth, wind, 0.36f + 0.24f * b.Pose.Power);
    }

    private static void Wings(Shape s, Bones b, float r)
    {
        for (int i = -1; i <= 1; i += 2)
        {
            // The mirrored root and direction make the two wings a pair. Only the root follows the
            // head's size; the outline below is in fixed lengths.
            Matrix4x4 place = Shape.Place(b.OnHead(-r * 0.1f, r * 1.08f * i, r * 0.4f), b.InHead(new(-0.45f, 0.35f * i, 1)), b.InHead(-Vector3.UnitX));
            s.Plate(place, 0.03f, Paint.Of(0xfffaf0), P(-0.05f, 0), P(0.02f, 0.2f), P(0.11f, 0.28f), P(0.12f, 0.16f), P(0.15f, 0.12f),
                P(0.11f, 0.05f), P(0.05f, -0.02f));
        }
    }

    private static void Ranger(Shape s, Bones b)
    {
        Cloak(s, b, Paint.Cloth, 0.66f, 0.95f);
        Legs(s, b, Paint.Of(0x6e5f48), Leather, 0.056f);
        var green = Paint.Of(0x4f7d46);
        Tunic(s, b, green, Leather, 0.95f, 0.18f);
        Arms(s, b, Paint.Of(0xe8dcbe), Leather, 0.052f);
        Quiver(s, b, Leather);
        Face(s, b, Skin);
        float r = b.Build.Head;
        Hair(s, b, Paint.Of(0xe0b04c), 0.05f, true);
        // A pointed cap with a long feather.
        s.Join(() =>
        {
            s.Limb(b.OnHead(r * 0.3f, 0, r * 0.72f), b.OnHead(-r * 0.7f, 0, r * 0.85f), r * 0.72f, r * 0.75f, green);
            // The cap's peak narrows from 0.55 to 0.1 heads and starts inside the crown, so both
            // parts belong in one Join.
            s.Limb(b.OnHead(r * 0.5f, 0, r * 0.62f), b.OnHead(r * 1.25f, 0, r * 0.55f), r * 0.55f, r * 0.1f, green);
        });
        // The feather takes the cloth paint and so shows the camp's colour on a cap that is
        // otherwise green.
        s.Tube([b.OnHead(-r * 0.2f, -r * 0.7f, r * 0.95f), b.OnHead(-r * 0.8f, -r * 0.95f, r * 1.7f), b.OnHead(-r * 1.7f, -r, r * 2.0f)], r * 0.14f,
            r * 0.05f, Paint.Cloth);
        Bow(s, b, 0.62f, Paint.Of(0xc98a3c));
    }

    private static void Sorceress(Shape s, Bones b)
    {
        Shoes(s, b, Paint.Of(0x3a4a64));
        var purple = Paint.Of(0x3f5f96);
        Cloak(s, b, Paint.Cloth, 0.8f, 1.0f);
        Soldiers.Robe(s, b, purple, Gold, 0.86f);
        Arms(s, b, purple, Skin, 0.055f);
        float k = b.Build.Torso / 0.3f, r = b.Build.Head;
        // The shift acts in the chest's own space, so the collar stays 0.02 above its place along
        // the spine even when she leans.
        s.Turned(Shift(0, 0, 0.02f) * b.ChestPlace, Paint.Cloth, P(0.19f * k, -0.04f * k), P(0.2f * k, -0.02f * k), P(0.15f * k, 0.06f * k),
            P(0.09f * k, 0.1f * k), P(0, 0.11f * k));
        Face(s, b, Skin);
        Hair(s, b, Paint.Of(0xe9e6f2), 0.2f, true);
        Soldiers.WizardHat(s, b, Paint.Cloth, Gold, 1.02f);
        Soldiers.Staff(s, b, 1.4f, Paint.Of(0x7a5a3a), 0xa6ff7a);
        // The glow in the free hand appears only once a spell has gathered some power, and grows
        // from a radius of 0.06 at the threshold to 0.1 at full power. It shares its colour with
        // the staff's light.
        if (b.Pose.Power > 0.2f)
            s.Ball(b.HandL, 0.05f + 0.05f * b.Pose.Power, Paint.Light(0xa6ff7a, 0.55f));
    }

    private static void Smith(Shape s, Bones b)
    {
        Legs(s, b, Paint.Of(0x6b5a4c), Iron, 0.075f);
        Tunic(s, b, Paint.Cloth, Gold, 1.02f, 0.13f);
        Arms(s, b, DarkSkin, Iron, 0.068f);
        Pauldrons(s, b, Gold, 0.095f);
        // His torso of 0.4 makes k about 1.33.
        float r = b.Build.Head, k = b.Build.Torso / 0.3f;
        // An engine on the back with two chimneys.
        Golems.Block(s, Shape.Place(b.OnChest(-0.25f * k, 0, -0.22f * k), b.InChest(Vector3.UnitZ), b.InChest(Vector3.UnitX)), 0.1f * k, 0.15f * k,
            0.28f * k, Paint.Of(0xc27a3c, 0.25f));
        for (int i = -1; i <= 1; i += 2)
        {
            // The engine starts 0.22 below the chest and is 0.28 high, so its top lies at 0.06.
            // The chimneys begin at 0.03, inside it, and no gap shows. All of these scale with k.
            Vector3 foot = b.OnChest(-0.26f * k, 0.09f * k * i, 0.03f * k);
            // This length is not scaled by k, unlike the foot: a bigger torso widens the engine
            // but leaves the chimneys as long as before.
            Vector3 top = foot + b.InChest(new(-0.03f, 0.02f * i, 0.25f));
            s.Limb(foot, top, 0.04f, 0.045f, Iron);
            s.Ball(top + new Vector3(0, 0, 0.01f), 0.036f, Paint.Light(0xffa73c));
            // Smoke comes with either a gathered blow or a swing under way; at rest only the
            // embers glow. The offset is in world space, so the puff rises straight up even when
            // he bends.
            if (b.Pose.Power > 0.1f || b.Pose.Trail > 0)
                s.Ball(top + new Vector3(-0.03f, 0, 0.1f), 0.06f, Paint.Light(0xffd9a0, 0.4f));
        }
        Face(s, b, DarkSkin);
        var beard = Paint.Of(0xa8482a);
        Hair(s, b, beard);
        Beard(s, b, beard, 0.15f);
        // Goggles on the forehead.
        s.Turned(Matrix4x4.CreateRotationY(-0.25f) * b.HeadPlace, Leather, P(r * 1.0f, r * 0.34f), P(r * 1.1f, r * 0.34f), P(r * 1.1f, r * 0.34f),
            P(r * 1.07f, r * 0.56f), P(r * 1.07f, r * 0.56f), P(r * 0.95f, r * 0.56f));
        for (int i = -1; i <= 1; i += 2)
        {
            s.Ball(b.OnHead(r * 0.98f, r * 0.42f * i, r * 0.66f), new Vector3(r * 0.2f, r * 0.32f, r * 0.32f), b.HeadTurn, Gold);
            // The lens is smaller than its gold rim but reaches 1.24 heads forward against the
            // rim's 1.18, which lets it stand out of the middle.
            s.Ball(b.OnHead(r * 1.1f, r * 0.42f * i, r * 0.68f), new Vector3(r * 0.14f, r * 0.2f, r * 0.2f), b.HeadTurn, Paint.Mark(0x7fe3f2));
        }
        Hammer(s, b.InHandR, 1.05f, Paint.Metal(0x98a4b4), Gold);
        Swing(s, b, 0.9f, 0xffd890);
    }

    private static void ShieldMaiden(Shape s, Bones b)
    {
        var fur = Paint.Of(0xd9c7a6);
        Cloak(s, b, Paint.Of(0x8b6a48), 0.6f, 0.95f);
        Legs(s, b, Paint.Of(0x5c4b40), fur, 0.06f);
        Tunic(s, b, Paint.Cloth, Gold, 0.95f, 0.2f);
        Arms(s, b, Skin, Leather, 0.05f);
        float r = b.Build.Head, k = b.Build.Torso / 0.3f;
        // Like the other collars it widens and then closes at radius 0, covering the top of the
        // chest from the neck outwards.
        s.Turned(Shift(0, 0, 0.01f) * b.ChestPlace, fur, P(0.16f * k, -0.06f * k), P(0.205f * k, -0.05f * k), P(0.2f * k, 0.0f * k),
            P(0.13f * k, 0.055f * k), P(0, 0.065f * k));
        Face(s, b, Skin);
        var blond = Paint.Of(0xf2c955);
        Hair(s, b, blond, 0, true);
        for (int i = -1; i <= 1; i += 2)
        {
            // Only the last point moves with the wind, so a plait swings from a fixed root. That
            // 0.15 is a plain length and does not grow with the head.
            s.Tube([b.OnHead(r * 0.1f, r * 0.95f * i, -r * 0.3f), b.OnHead(r * 0.3f, r * 1.05f * i, -r * 1.1f),
                b.OnHead(r * 0.35f - b.Pose.Wind * 0.15f, r * 0.95f * i, -r * 2.0f)], r * 0.24f, r * 0.12f, blond);
        }
        // A helmet with horns.
        s.Turned(Matrix4x4.CreateRotationY(-0.3f) * b.HeadPlace, Steel, P(r * 1.0f, r * 0.2f), P(r * 1.13f, r * 0.2f), P(r * 1.13f, r * 0.36f),
            P(r * 1.08f, r * 0.4f), P(r * 0.95f, r * 0.85f), P(r * 0.5f, r * 1.2f), P(0, r * 1.3f));
        // The gold rim has the same tilt as the helmet and stands 0.04 heads outside its lower
        // edge. The two angles must stay equal, or the rim would cut through the steel.
        s.Turned(Matrix4x4.CreateRotationY(-0.3f) * b.HeadPlace, Gold, P(r * 1.0f, r * 0.2f), P(r * 1.17f, r * 0.2f), P(r * 1.17f, r * 0.2f),
            P(r * 1.15f, r * 0.4f), P(r * 1.15f, r * 0.4f), P(r * 1.0f, r * 0.4f));
        for (int i = -1; i <= 1; i += 2)
        {
            // The horns go out to 1.85 heads, then turn back in to 1.7 while still climbing, and
            // narrow to a fifth of their thickness.
            s.Tube([b.OnHead(-r * 0.1f, r * 1.0f * i, r * 0.55f), b.OnHead(-r * 0.05f, r * 1.6f * i, r * 0.75f), b.OnHead(0, r * 1.85f * i, r * 1.3f),
                b.OnHead(r * 0.05f, r * 1.7f * i, r * 1.85f)], r * 0.25f, r * 0.05f, Paint.Of(0xf4ead0));
        }
        Axe(s, b.InHandR, 0.95f, Paint.Metal(0xd2dce8), Wood);
        RoundShield(s, b, 0.29f, Paint.Cloth, Gold, Steel, new(1, 0.35f, 0.1f));
        Swing(s, b, 0.88f);
    }
}
