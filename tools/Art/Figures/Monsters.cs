/*
 * Lists the monsters and draws them in two ways. Those on two legs are Walkers: like the heroes,
 * they get a Shape and Bones and add their clothes and weapons. The wolf, hound, griffin and
 * crystal are Prowlers, whose methods receive an animation's name and a time and return a Shape of
 * their own. The beasts ask Gait for their movement at that time and borrow their legs from
 * Horses; the crystal works its movement out from the time alone.
 */
using System.Numerics;
using static Ombrel.Art.Figures.Gear;

namespace Ombrel.Art.Figures;

static class Monsters
{
    /// <summary>
    /// Wolf and hound are one method with different paints, size and collar. The name Crystal here
    /// means this class's own method, not the single crystal of Golems that it calls.
    /// </summary>
    public static readonly Figure[] All =
    [
        new Prowler("Monster", "wolf", (a, t) => Dog(a, t, Paint.Of(0x7b8394), Paint.Of(0xd5d8de), Paint.Of(0x4c5262), null, 1.12f)),
        new Walker("Monster", "bandit", Build.Soldier with { Torso = 0.33f, Hip = 0.38f, Leg = 0.21f }, Arms.Sword, Bandit),
        new Walker("Monster", "shaman", Build.Soldier with { Torso = 0.33f }, Arms.Staff, Shaman),
        new Walker("Monster", "troll",
            new Build { Hip = 0.62f, Torso = 0.62f, Neck = 0.24f, Head = 0.21f, Shoulder = 0.44f, HipWidth = 0.2f, Arm = 0.4f, Leg = 0.34f },
            Arms.Hammer, Troll) { IsHero = true },
        new Prowler("Monster", "crystal", Crystal),
        new Prowler("Monster", "hound", (a, t) => Dog(a, t, Paint.Of(0xc98d4e), Paint.Of(0xf5ead4), Paint.Of(0x7a4a2a), Paint.Cloth, 1)),
        new Prowler("Monster", "griffin", Griffin) { IsHero = true },
    ];

    /// <summary>
    /// The collar decides more than itself: without one the beast has yellow eyes, upright ears and
    /// a dark tail, with one it has plain eyes, hanging ears and a tail like its coat.
    /// </summary>
    private static Shape Dog(string animation, float t, Paint coat, Paint belly, Paint back, Paint? collar, float k)
    {
        // The stance is handed over already multiplied by k, because Legs uses the gait's feet as
        // they come. It has to match the hips below, which are 0.07 to either side.
        var g = Gait.At(animation, t, 0.17f * k, -0.17f * k, 0.07f * k, 0.15f * k);
        var s = new Shape { Root = g.Root(0.4f * k) };
        var turn = Matrix4x4.CreateRotationY(-g.Pitch);
        var middle = new Vector3(g.Forward, 0, (0.3f + g.Rise) * k);
        // Turns a point of the unscaled body into its place in the figure, pitched about the
        // middle, so the numbers below hold for any k.
        Vector3 On(float x, float y, float z) => middle + Vector3.TransformNormal(new Vector3(x, y, z) * k, turn);
        Horses.Legs(s, g, k, coat, belly, [On(0.16f, 0.07f, -0.03f), On(0.16f, -0.07f, -0.03f), On(-0.17f, 0.07f, 0), On(-0.17f, -0.07f, 0)], 0.042f, 0.15f);
        s.Join(() =>
        {
            s.Limb(On(-0.17f, 0, 0.01f), On(0.13f, 0, 0.01f), 0.1f * k, 0.125f * k, coat);
            s.Limb(On(0.14f, 0, 0.04f), On(0.24f, 0, 0.14f + g.Neck * 0.15f), 0.115f * k, 0.1f * k, coat);
        });
        // The dark back is thinner than the body but lies higher, so it comes out only along the
        // top: at the rear it reaches 0.125 against the coat's 0.11.
        s.Limb(On(-0.2f, 0, 0.055f), On(0.15f, 0, 0.08f), 0.07f * k, 0.1f * k, back);
        // Neck has the same factor of 0.15 as in the end of the neck above, which keeps the head
        // on it.
        Vector3 head = On(0.28f, 0, 0.2f + g.Neck * 0.15f);
        s.Ball(head, new Vector3(0.125f, 0.125f, 0.115f) * k, turn, coat);
        Vector3 OnHead(float x, float y, float z) => head + Vector3.TransformNormal(new Vector3(x, y, z) * k, turn);
        s.Limb(OnHead(0.08f, 0, -0.02f), OnHead(0.2f, 0, -0.035f + 0.02f * g.Bite), 0.062f * k, 0.042f * k, belly);
        // A full bite drops the lower jaw by 0.06 while the upper one, above, lifts by 0.02, so
        // the mouth opens mostly downwards.
        s.Limb(OnHead(0.07f, 0, -0.06f), OnHead(0.17f, 0, -0.075f - 0.06f * g.Bite), 0.045f * k, 0.03f * k, belly);
        s.Ball(OnHead(0.235f, 0, -0.015f), 0.026f * k, Paint.Mark(0x241c26));
        for (int i = -1; i <= 1; i += 2)
        {
            s.Ball(OnHead(0.1f, 0.062f * i, 0.035f), 0.019f * k, collar == null ? Paint.Mark(0xffcf3a) : Eye);
            if (collar == null)
                s.Limb(OnHead(-0.02f, 0.075f * i, 0.08f), OnHead(-0.045f, 0.1f * i, 0.2f), 0.045f * k, 0.008f * k, back);
            else
                s.Limb(OnHead(-0.01f, 0.1f * i, 0.06f), OnHead(0.0f, 0.15f * i, -0.07f), 0.045f * k, 0.038f * k, back);
        }
        if (collar != null)
        {
            // The size goes into the matrix here, so the collar's profile and the bell's position
            // are written without k. The bell's radius is not passed through the matrix and still
            // needs it.
            Matrix4x4 place = Shape.Place(On(0.2f, 0, 0.09f + g.Neck * 0.1f), On(0.28f, 0, 0.2f) - On(0.14f, 0, 0.04f), Vector3.UnitX, k);
            s.Turned(place, collar, P(0.1f, -0.035f), P(0.14f, -0.035f), P(0.135f, 0.03f), P(0.1f, 0.03f));
            s.Ball(Vector3.Transform(new(0.135f, 0, -0.02f), place), 0.03f * k, Gold);
        }
        float wag = g.Tail;
        // The tip is highest, at 0.17, when the tail passes the middle and sinks to 0.09 at either
        // end of the wag, which makes it swing in an arc.
        s.Tube([On(-0.25f, 0, 0.05f), On(-0.36f, 0.03f * wag, 0.1f), On(-0.47f, 0.07f * wag, 0.09f + 0.08f * (1 - MathF.Abs(wag)))], 0.05f * k,
            0.035f * k, collar == null ? back : coat);
        return s;
    }

    private static void Bandit(Shape s, Bones b)
    {
        Legs(s, b, Paint.Of(0x5a4a52), DarkLeather);
        Tunic(s, b, Paint.Of(0x7a5a3c), DarkLeather);
        Arms(s, b, DarkSkin, DarkLeather);
        Pauldrons(s, b, DarkLeather, 0.08f);
        Face(s, b, DarkSkin);
        float r = b.Build.Head;
        var cloth = Paint.Of(0x3f4f5c);
        // A scarf over the mouth, a knotted kerchief.
        s.Turned(b.HeadPlace, cloth, P(r * 0.5f, -r * 0.95f), P(r * 1.0f, -r * 0.72f), P(r * 1.06f, -r * 0.22f), P(r * 0.9f, -r * 0.2f));
        s.Join(() =>
        {
            s.Ball(b.OnHead(-r * 0.12f, 0, r * 0.26f), new Vector3(r * 1.05f, r * 1.08f, r * 0.9f), b.HeadTurn, Paint.Of(0xa23a34));
            // The wind acts on the loose end in world space, pushing it back and, through the
            // double minus, up.
            s.Limb(b.OnHead(-r * 0.95f, 0, r * 0.1f), b.OnHead(-r * 1.5f, 0, -r * 0.35f) - new Vector3(b.Pose.Wind * 0.08f, 0, -b.Pose.Wind * 0.05f),
                r * 0.2f, r * 0.26f, Paint.Of(0xa23a34));
        });
        Matrix4x4 hand = b.InHandR;
        // The blade starts 0.06 along the hand. The guard below is centred at 0.05 with a radius
        // of 0.02 and so hides the blade's foot.
        s.Plate(Shift(0, 0, 0.06f) * hand, 0.026f, Paint.Metal(0xc3ccd6), P(-0.03f, 0), P(0.035f, 0), P(0.075f, 0.3f), P(0.05f, 0.46f),
            P(-0.015f, 0.36f), P(-0.02f, 0.2f));
        s.Limb(Vector3.Transform(new(-0.06f, 0, 0.05f), hand), Vector3.Transform(new(0.07f, 0, 0.05f), hand), 0.02f, 0.02f, Iron);
        RoundShield(s, b, 0.16f, Wood, Iron, Iron, new(1, 0.35f, 0.1f));
    }

    private static void Shaman(Shape s, Bones b)
    {
        Shoes(s, b, DarkLeather);
        Paint skin = Paint.Of(0x86b06a), hide = Paint.Of(0x8a6b48), bone = Paint.Of(0xf2ead6);
        Soldiers.Robe(s, b, hide, Paint.Of(0xb8452f), 1.0f);
        Arms(s, b, skin, skin);
        float r = b.Build.Head;
        // These sizes are fixed, unlike the heroes' collars: a new Torso in the list above would
        // not change them.
        s.Turned(Shift(0, 0, 0.02f) * b.ChestPlace, Paint.Of(0x5b4632), P(0.2f, -0.06f), P(0.24f, -0.04f), P(0.19f, 0.05f), P(0.1f, 0.1f), P(0, 0.11f));
        Face(s, b, skin);
        // The skull of a stag as a mask.
        s.Join(() =>
        {
            // The skull is drawn over a finished face. It sits 0.4 heads up and leaves the lower
            // part of the face in view.
            s.Ball(b.OnHead(r * 0.1f, 0, r * 0.4f), new Vector3(r * 1.04f, r * 1.02f, r * 0.8f), b.HeadTurn, bone);
            s.Limb(b.OnHead(r * 0.8f, 0, r * 0.3f), b.OnHead(r * 1.4f, 0, -r * 0.2f), r * 0.42f, r * 0.25f, bone);
        });
        for (int i = -1; i <= 1; i += 2)
        {
            s.Ball(b.OnHead(r * 0.95f, r * 0.5f * i, r * 0.32f), new Vector3(r * 0.2f, r * 0.2f, r * 0.22f), b.HeadTurn, Paint.Light(0xff5a2a));
            s.Tube([b.OnHead(0, r * 0.6f * i, r * 1.0f), b.OnHead(-r * 0.2f, r * 1.2f * i, r * 1.5f), b.OnHead(r * 0.1f, r * 1.6f * i, r * 2.2f)],
                r * 0.15f, r * 0.06f, bone);
            // The side branch starts within the antler, close to the middle point of the tube
            // above. Move the two together.
            s.Tube([b.OnHead(-r * 0.15f, r * 1.1f * i, r * 1.45f), b.OnHead(-r * 0.5f, r * 1.5f * i, r * 1.75f)], r * 0.12f, r * 0.05f, bone);
        }
        Soldiers.Staff(s, b, 1.1f, Wood, 0xff8a3a);
    }

    private static void Troll(Shape s, Bones b)
    {
        Paint skin = Paint.Of(0x7fa08a), belly = Paint.Of(0xb5c6a4), rag = Paint.Of(0x7c5136);
        // Only the reach of the swing at the end uses this, giving 1.425. The body's thicknesses
        // are written at full size, so changing it does not resize the troll.
        float k = 1.9f;
        for (int i = 0; i < 2; i++)
        {
            (Vector3 hip, Vector3 knee, Vector3 foot) = i == 0 ? (b.LegL, b.KneeL, b.FootL) : (b.LegR, b.KneeR, b.FootR);
            s.Join(() =>
            {
                s.Limb(hip, knee, 0.16f, 0.13f, skin);
                // The shin ends 0.1 above the foot's joint, where the foot's own limb begins 0.02
                // lower; the overlap within one Join closes the ankle.
                s.Limb(knee, foot + new Vector3(0, 0, 0.1f), 0.13f, 0.11f, skin);
                s.Limb(foot + new Vector3(0, 0, 0.08f), foot + new Vector3(0.15f, 0, 0.06f), 0.1f, 0.085f, skin);
            });
        }
        Matrix4x4 body = Shape.Place(b.Hip, b.Chest - b.Hip, b.InChest(Vector3.UnitX));
        s.Join(() =>
        {
            // Two thick limbs make the trunk, one up the spine and one across the shoulders. The
            // ends of the first are shifted in the chest's own space, so the bulk leans with him.
            s.Limb(b.Hip + b.InChest(new(0.04f, 0, 0.1f)), b.Chest + b.InChest(new(0, 0, -0.1f)), 0.31f, 0.3f, skin);
            s.Limb(b.OnChest(-0.05f, 0.26f, -0.04f), b.OnChest(-0.05f, -0.26f, -0.04f), 0.21f, 0.21f, skin);
        });
        s.Ball(b.Hip + b.InChest(new(0.17f, 0, 0.17f)), new Vector3(0.2f, 0.24f, 0.24f), b.ChestTurn, belly);
        s.Turned(body, rag, P(0.34f, -0.24f), P(0.36f, -0.24f), P(0.36f, -0.24f), P(0.325f, 0.04f), P(0.325f, 0.04f), P(0.2f, 0.06f));
        Arms(s, b, skin, skin, 0.058f);
        float r = b.Build.Head;
        // The head hangs 0.12 forward of its usual place and a little lower, which gives the
        // stoop. What follows on the face is measured from here by H, in head radii, and must not
        // use OnHead.
        Vector3 head = b.OnHead(0.12f, 0, -0.06f);
        Vector3 H(float x, float y, float z) => head + b.InHead(new Vector3(x, y, z) * r);
        s.Join(() =>
        {
            s.Ball(head, new Vector3(r * 1.05f, r * 1.05f, r), b.HeadTurn, skin);
            s.Limb(H(0.5f, 0.5f, -0.45f), H(0.5f, -0.5f, -0.45f), r * 0.58f, r * 0.58f, skin);
            s.Limb(H(0.75f, 0.45f, 0.4f), H(0.75f, -0.45f, 0.4f), r * 0.3f, r * 0.3f, skin);
        });
        s.Limb(H(1.0f, 0, 0.1f), H(1.4f, 0, -0.25f), r * 0.22f, r * 0.3f, Paint.Of(0x9ab59a));
        for (int i = -1; i <= 1; i += 2)
        {
            s.Ball(H(0.98f, 0.42f * i, 0.12f), r * 0.15f, Paint.Mark(0xffdf4a));
            // The pupil reaches 1.18 heads forward and the yellow eye 1.13, so it stays visible
            // though it is the smaller ball.
            s.Ball(H(1.1f, 0.42f * i, 0.1f), r * 0.08f, Eye);
            s.Limb(H(0.95f, 0.4f * i, -0.55f), H(1.05f, 0.5f * i, 0.0f), r * 0.15f, r * 0.04f, Linen);
            s.Limb(H(0, 0.95f * i, 0.1f), H(-0.25f, 1.75f * i, 0.4f), r * 0.26f, r * 0.06f, skin);
        }
        // Moss on the back, and a tree for a club.
        s.Ball(b.OnChest(-0.2f, 0, 0.12f), new Vector3(0.17f, 0.3f, 0.13f), b.ChestTurn, Paint.Of(0x5d7f3c));
        Matrix4x4 hand = b.InHandR;
        // Places a point in the space of the gripping hand, z running along the club, so that club
        // and spikes turn with the hand.
        Vector3 At(float x, float z) => Vector3.Transform(new(x, 0, z), hand);
        // The club thickens from 0.05 behind the hand to 0.13 at its far end.
        s.Limb(At(0, -0.2f), At(0, 0.75f), 0.05f, 0.13f, Wood);
        foreach (float z in (ReadOnlySpan<float>)[0.45f, 0.62f, 0.75f])
        {
            // A spike starts 0.08 from the axis, within the wood, and ends at 0.2, outside it.
            // They stand on two sides only.
            for (int i = -1; i <= 1; i += 2)
                s.Limb(At(0.08f * i, z), At(0.2f * i, z + 0.05f), 0.035f, 0.006f, Steel);
        }
        Heroes.Swing(s, b, 0.75f * k, 0xe8f0d8);
    }

    private static Shape Crystal(string animation, float t)
    {
        var s = new Shape();
        // A whole turn of the sine over t from 0 to 1 ends where it began, so the floating can
        // repeat without a jump.
        float wave = MathF.Sin(t * MathF.Tau);
        Paint rock = Paint.Of(0x7d7688), clear = new(Paint.Rgb(0x7fd8f2), Shine: 0.8f);
        // Both are 0 in other animations. The time itself drives the breaking apart, while a hit
        // gives one steady tilt for as long as it lasts.
        float dying = animation == "die" ? t : 0, shake = animation == "hit" ? 0.03f : 0;
        for (int i = 0; i < 9; i++)
        {
            float a = i * MathF.Tau / 9 + 0.2f;
            // Each rock is turned by its own angle so that its longer side points outwards, and i
            // % 3 varies the height between 0.13, 0.17 and 0.21.
            s.Ball(new(MathF.Cos(a) * 0.42f, MathF.Sin(a) * 0.42f, 0.05f), new Vector3(0.17f, 0.16f, 0.13f + 0.04f * (i % 3)), Matrix4x4.CreateRotationZ(a), rock);
        }
        s.Turned(Matrix4x4.Identity, Gold, P(0.3f, 0.1f), P(0.36f, 0.1f), P(0.36f, 0.18f), P(0.36f, 0.18f), P(0.25f, 0.2f));
        // It floats and breaks to pieces in the end.
        for (int i = 0; i < 7; i++)
        {
            // Crystals 0 to 5 stand in a ring 60 degrees apart; number 6 is the large one in the
            // middle. Its angle comes to a full turn, so it falls along x.
            float a = i * MathF.Tau / 6, out_ = i == 6 ? 0 : 0.2f;
            // While dying, the ring spreads from 0.2 to 0.7 and everything sinks to a height of
            // 0.06.
            var at = new Vector3(MathF.Cos(a) * (out_ + dying * 0.5f), MathF.Sin(a) * (out_ + dying * 0.5f),
                float.Lerp(i == 6 ? 0.32f : 0.24f, 0.06f, dying) + 0.02f * wave);
            // The lean grows from 0.28 to 3.28 against a height of 1, which lays the crystals
            // almost flat. For the middle one it is multiplied by dying, so it stands upright
            // until then.
            var way = new Vector3(MathF.Cos(a) * (0.28f + dying * 3) * (i == 6 ? dying : 1) + shake, MathF.Sin(a) * (0.28f + dying * 3) * (i == 6 ? dying : 1), 1);
            // The outer lengths vary as 0.55, 0.67 and 0.79, and all shrink to 45 percent by the
            // end. The paint passed here replaces the camp's colour, which is the default.
            Golems.Crystal(s, at, way, (i == 6 ? 1.35f : 0.55f + 0.12f * (i % 3)) * (1 - dying * 0.55f), i == 6 ? 0.21f : 0.1f, clear);
        }
        // The glow goes out at once when six tenths of the dying are over.
        if (dying < 0.6f)
            s.Ball(new(0, 0, 0.95f), 0.42f + 0.03f * wave, Paint.Light(0xbdf4ff, 0.22f));
        return s;
    }

    private static Shape Griffin(string animation, float t)
    {
        const float k = 1.35f;
        var g = Gait.At(animation, t, 0.2f * k, -0.22f * k, 0.09f * k, 0.14f * k);
        // The height of the wing beat: one full beat in a run, a faint one at rest and a fixed
        // droop in death. Anything else, hit and stun included, beats twice between 0.3 and 0.9.
        // Whole beats let the animation repeat smoothly.
        float flap = animation switch { "run" => MathF.Sin(t * MathF.Tau), "idle" => 0.1f * MathF.Sin(t * MathF.Tau), "die" => -0.5f,
            _ => 0.6f + 0.3f * MathF.Sin(t * 2 * MathF.Tau) };
        // How far the wings are spread: 0.35 keeps them half folded, 1 is the full span. It also
        // scales the beat, so folded wings hardly move.
        float open = animation is "idle" or "stun" or "hit" ? 0.35f : animation == "die" ? 0.6f : 1;
        var s = new Shape { Root = g.Root(0.7f * k) };
        Paint coat = Paint.Of(0xd9a45a), white = Paint.Of(0xf8f1e2), beak = Paint.Metal(0xf0b93a);
        var turn = Matrix4x4.CreateRotationY(-g.Pitch);
        // A run lifts the body by another 0.12 and makes it fly: the legs reach 0.398, too little
        // for hips about 0.49 up, so Horses.Legs lets the feet hang clear of the ground.
        var middle = new Vector3(g.Forward, 0, (0.42f + g.Rise + (animation == "run" ? 0.12f : 0)) * k);
        Vector3 On(float x, float y, float z) => middle + Vector3.TransformNormal(new Vector3(x, y, z) * k, turn);
        Horses.Legs(s, g, k, coat, beak, [On(0.2f, 0.08f, -0.05f), On(0.2f, -0.08f, -0.05f), On(-0.2f, 0.09f, -0.02f), On(-0.2f, -0.09f, -0.02f)], 0.05f, 0.2f);
        s.Limb(On(-0.2f, 0, 0), On(0.16f, 0, 0.02f), 0.13f * k, 0.155f * k, coat);
        s.Join(() =>
        {
            s.Limb(On(0.16f, 0, 0.04f), On(0.28f, 0, 0.25f + g.Neck * 0.15f), 0.16f * k, 0.12f * k, white);
            s.Ball(On(0.33f, 0, 0.33f + g.Neck * 0.15f), new Vector3(0.13f, 0.12f, 0.12f) * k, turn, white);
        });
        // Must stay equal to the centre of the head's ball above, as beak, eyes and ears are
        // measured from it.
        Vector3 head = On(0.33f, 0, 0.33f + g.Neck * 0.15f);
        Vector3 H(float x, float y, float z) => head + Vector3.TransformNormal(new Vector3(x, y, z) * k, turn);
        s.Tube([H(0.09f, 0, 0.01f), H(0.18f, 0, 0.0f), H(0.2f, 0, -0.08f)], 0.06f * k, 0.015f * k, beak);
        for (int i = -1; i <= 1; i += 2)
        {
            s.Ball(H(0.095f, 0.07f * i, 0.035f), 0.02f * k, Eye);
            s.Limb(H(-0.04f, 0.07f * i, 0.08f), H(-0.12f, 0.1f * i, 0.19f), 0.035f * k, 0.006f * k, coat);
            // A wing: long feathers hang from its bone, short ones cover their roots.
            Vector3 Bone(float along) => On(0.08f - 0.12f * along * along, i * (0.1f + along * 0.85f * open),
                0.13f + (MathF.Sin(along * 2.4f) * 0.2f + along * 0.42f * flap) * open);
            // Row 0 holds ten long feathers and row 1 eight short ones. Dividing by 7.5 ends the
            // short row at 0.93 of the bone, just before the tip.
            for (int row = 0; row < 2; row++)
            {
                for (int feather = row == 0 ? 9 : 7; feather >= 0; feather--)
                {
                    float out_ = feather / (row == 0 ? 9f : 7.5f), length = (row == 0 ? 0.46f - 0.1f * out_ : 0.24f) * k;
                    // Towards the tip the feathers turn from straight back to sideways, more so
                    // the wider the wing is open, and so they spread like a fan. Length already
                    // contains k; the direction is a unit vector.
                    var way = Vector3.Normalize(Vector3.TransformNormal(new(-1 + 0.5f * out_ * open, i * (0.1f + 0.75f * out_) * open,
                        -0.12f + 0.25f * out_ * flap * open + 0.04f * row), turn));
                    // Feathers grow thicker as the wing opens, from 0.05 towards 0.075, to fill
                    // the wider gaps. The three outermost of either row take the camp's colour.
                    s.Limb(Bone(out_) + new Vector3(0, 0, 0.02f * row), Bone(out_) + way * length, float.Lerp(0.05f, 0.075f, open) * k, 0.03f * k,
                        row == 1 ? feather > 4 ? Paint.Cloth : coat : feather > 6 ? Paint.Cloth : white);
                }
            }
            // The arm of the wing follows the same curve as the feathers' roots and covers them.
            s.Tube([Bone(0), Bone(0.5f), Bone(1)], 0.06f * k, 0.035f * k, coat);
        }
        s.Tube([On(-0.3f, 0, 0.03f), On(-0.45f, 0.02f, 0.0f), On(-0.58f, 0.05f * g.Tail, 0.1f)], 0.03f * k, 0.025f * k, coat);
        // The tuft uses the tail's own sideways factor, so it stays on the tip as the tail swings.
        s.Ball(On(-0.6f, 0.05f * g.Tail, 0.12f), 0.05f * k, white);
        return s;
    }
}
