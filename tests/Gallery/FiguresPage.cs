/*
 * Builds the same jointed figure twice and merges the parts of the second into one skinned mesh,
 * so that both can be compared while they walk. MakeFigure sets up the bones and gives each part a
 * painted texture and a banded mesh weighted to one or two bones. The textures are also shown
 * below the figures. Walk runs last on each figure, since meshes and merging rely on the bones
 * being at rest. Close stops the tweens, destroys the scene and disposes the collected textures.
 */
using System.Numerics;
using ClientOnly.Tools;

namespace Ombrel.Gallery;

/// <summary>Two that walk alike: one of eight parts, the other combined into one mesh with one texture. Only its cap stays a part.</summary>
public sealed class FiguresPage : GalleryPage
{
    /// <summary>
    /// Seconds for one swing of a leg. Joints that use half of it go there and back during one such
    /// swing.
    /// </summary>
    private const float Step = 0.6f;

    /// <summary>
    /// Shade and Light are factors for other colours: the far limbs are darkened to 0.7, the near
    /// sleeve is brightened to 1.2.
    /// </summary>
    private static readonly Color Skin = Color.FromBytes(240, 200, 165), Cloth = Color.FromBytes(70, 110, 200),
        Trousers = Color.FromBytes(120, 90, 70), Boots = Color.FromBytes(60, 45, 40), Gold = Color.FromBytes(240, 190, 70),
        Shade = new(0.7f, 0.7f, 0.7f), Light = new(1.2f, 1.2f, 1.2f);

    private readonly List<Texture> _textures = [];
    private SceneObject? _root;

    public override string Name => "Figures";

    public override void Open()
    {
        _root = new SceneObject("FiguresPage");
        Camera camera = new SceneObject("Camera", _root.Transform).AddComponent<Camera>();
        camera.Transform.Position = new(0, 0, -10);
        (camera.OrthographicSize, camera.Background) = (4.8f, Color.FromBytes(40, 44, 60));

        Transform parts = MakeFigure("Parts", new(-1.35f, 1.2f, 0));
        float x = -2.5f;
        // Runs before the second figure is made, while the list holds just the eight textures of
        // the first.
        foreach (Texture texture in _textures)
            x = Show(texture, x) + 0.05f;
        Walk(parts);

        Transform whole = MakeFigure("Whole", new(1.35f, 1.2f, 0));
        // The cap's renderer is passed as the exception, so it stays a separate part.
        CombineMesher.CombineSkinnedMeshRenderer(whole, [whole.Find("Cap")!.GetComponent<Renderer>()!]);
        // The merged texture joins the list so that Close disposes it with the painted ones.
        _textures.Add(whole.GetComponent<SkinnedMeshRenderer>()!.Texture!);
        Show(_textures[^1], 0.2f);
        Walk(whole);
    }

    public override void Close()
    {
        // The walk loops without end, so it is stopped before the bones it turns are destroyed.
        Tweens.KillAll();
        _root?.DestroyNow();
        foreach (Texture texture in _textures)
            texture.Dispose();
        _textures.Clear();
    }

    /// <summary>In half its size below the figures; gives its right edge.</summary>
    private float Show(Texture texture, float left)
    {
        SpriteRenderer picture = new SceneObject(texture.Name, _root!.Transform).AddComponent<SpriteRenderer>();
        // Parts are painted with 100 pixels per unit, so 200 shows them at half size. With the
        // pivot at zero, the position is the picture's lower left corner, and adding the width
        // gives the right edge.
        picture.Sprite = new(texture.Name, texture, new(0, 0, texture.Width, texture.Height), Vector2.Zero, pixelsPerUnit: 200);
        picture.Transform.Position = new(left, -3.6f, 0);
        return left + picture.Sprite.Area.Width;
    }

    /// <summary>Seen from the side. What is made first lies behind.</summary>
    private Transform MakeFigure(string name, Vector3 place)
    {
        Transform figure = new SceneObject(name, _root!.Transform).Transform;
        figure.Position = place;
        Transform hips = AddBone("Hips", figure, 0f);
        // Must be added before the legs: the coat is bound to the hips and their first child,
        // which has to be the chest.
        Transform chest = AddBone("Chest", hips, 0.4f);
        Transform head = AddBone("Head", chest, 1f);
        Transform farArm = AddLimb("FarArm", chest, 0.8f, -0.6f), nearArm = AddLimb("NearArm", chest, 0.8f, -0.6f);
        Transform farLeg = AddLimb("FarLeg", hips, 0f, -0.85f), nearLeg = AddLimb("NearLeg", hips, 0f, -0.85f);

        // Areas are in the figure's space, while bone heights are relative to the parent. The arms
        // start at 0.4 + 0.8 = 1.2 and bend at 0.6, inside the sleeve, which spans 0 to 1.45.
        AddPart("FarSleeve", farArm, new(0, 0, 0.3f, 1.45f), Cloth * Shade, Skin * Shade);
        AddPart("FarTrouser", farLeg, new(0, -1.8f, 0.36f, 2f), Trousers * Shade, Boots * Shade);
        AddPart("NearTrouser", nearLeg, new(0, -1.8f, 0.36f, 2f), Trousers, Boots);
        AddPart("Coat", hips, new(0, -0.1f, 0.6f, 1.5f), Cloth, Gold);
        AddPart("Face", head, new(0, 1.3f, 0.7f, 0.9f), Skin, Skin);
        AddPart("Eye", head, new(0.2f, 1.7f, 0.1f, 0.16f), Boots, Boots);
        AddPart("NearSleeve", nearArm, new(0, 0, 0.3f, 1.45f), Cloth * Light, Skin);
        AddPart("Cap", head, new(0.08f, 1.95f, 0.86f, 0.34f), Gold, Gold).SortingOrder = 1;
        return figure;

        SkinnedMeshRenderer AddPart(string part, Transform bone, Rect area, Color color, Color end)
        {
            SkinnedMeshRenderer renderer = new SceneObject(part, figure).AddComponent<SkinnedMeshRenderer>();
            renderer.Texture = PaintPart(part, (int)(area.Width * 100), (int)(area.Height * 100), color, end);
            // A bone with children gives a part that bends towards the first of them. The head has
            // none, so face, eye and cap follow it rigidly.
            renderer.Bones = bone.ChildCount > 0 ? [bone, bone.Child(0)] : [bone];
            renderer.Mesh = MakeBand(area, figure, renderer.Bones);
            return renderer;
        }
    }

    private static Transform AddLimb(string name, Transform parent, float height, float joint)
    {
        Transform upper = AddBone(name, parent, height);
        AddBone("Lower" + name, upper, joint);
        return upper;
    }

    private static Transform AddBone(string name, Transform parent, float height)
    {
        Transform bone = new SceneObject(name, parent).Transform;
        bone.LocalPosition = new(0, height, 0);
        return bone;
    }

    /// <summary>Bends softly where the second bone begins.</summary>
    /// <param name="area">X is its middle.</param>
    private static Mesh MakeBand(Rect area, Transform figure, List<Transform?> bones)
    {
        const int Rows = 20;
        var mesh = new Mesh();
        foreach (Transform? bone in bones)
            mesh.BindPoses.Add(figure.LocalToWorld * bone!.WorldToLocal);
        float start = figure.InverseTransformPoint(bones[0]!.Position).Y, joint = figure.InverseTransformPoint(bones[^1]!.Position).Y;
        for (int i = 0; i <= Rows; i++)
        {
            float v = (float)i / Rows, y = area.Y + area.Height * v;
            // The second bone's share is 0.5 at the joint and runs from 0 to 1 over one width of
            // the part. The sign makes it grow away from the first bone, upwards or downwards. For
            // a leg 0.36 wide with its joint at -0.85, it is 0 at -0.67 and 1 at -1.03.
            BoneWeight weight = bones.Count == 1 ? new BoneWeight(0) : new(0, 1, Math.Clamp(0.5f + (y - joint) / area.Width * MathF.Sign(joint - start), 0f, 1f));
            mesh.Positions.AddRange([new(area.X - area.Width / 2, y, 0), new(area.X + area.Width / 2, y, 0)]);
            mesh.Uvs.AddRange([new(0, v), new(1, v)]);
            mesh.Weights.AddRange([weight, weight]);
            // Two triangles join this pair of points to the next pair, so the last row adds none:
            // 21 rows give 42 points and 120 indices.
            if (i < Rows)
                mesh.Indices.AddRange([i * 2, i * 2 + 2, i * 2 + 3, i * 2, i * 2 + 3, i * 2 + 1]);
        }
        return mesh;
    }

    /// <summary>Round at both ends, with another colour at the lower one, and a clear edge against its neighbours in the atlas.</summary>
    private Texture PaintPart(string name, int width, int height, Color color, Color end)
    {
        float radius = Math.Min(width, height) / 2f;
        _textures.Add(Paint(name, width, height, (x, y) =>
        {
            var at = new Vector2(x + 0.5f, y + 0.5f);
            // The nearest point on the part's middle line, kept one radius away from each side.
            // Distance from it gives straight flanks and round ends: in 30 x 145, x is held at 15
            // and y between 15 and 130.
            var middle = Vector2.Clamp(at, new(radius), new Vector2(width, height) - new Vector2(radius));
            // Rows count from the top, so the other colour fills the lowest 18 percent. With a
            // radius of 15 the part is opaque up to 13 from the middle line and clear from 14,
            // which leaves a soft edge and a clear rim.
            return (y > height * 0.82f ? end : color).WithAlpha(Math.Clamp(radius - 1f - Vector2.Distance(at, middle), 0f, 1f));
        }));
        return _textures[^1];
    }

    private static void Walk(Transform figure)
    {
        void Swing(string bone, float from, float to, float seconds = Step)
        {
            // The path is built from the names given in MakeFigure and AddLimb, so renaming a bone
            // there breaks the walk. Merging must keep these bones too.
            Transform node = figure.Find(bone)!;
            // Set before the tween starts, so that it swings between the two given angles and not
            // from the rest position.
            node.LocalEulerAngles = new(0, 0, from);
            Tweens.LocalRotate(node, new(0, 0, to), seconds).SetEase(Ease.InOutSine).SetLoops(-1, LoopKind.Yoyo);
        }
        // Near and far leg start at opposite ends, and each arm swings against the leg on its
        // side.
        Swing("Hips/NearLeg", -30, 30);
        Swing("Hips/FarLeg", 30, -30);
        Swing("Hips/NearLeg/LowerNearLeg", -10, -50, Step / 2);
        Swing("Hips/FarLeg/LowerFarLeg", -10, -50, Step / 2);
        Swing("Hips/Chest/NearArm", 40, -40);
        Swing("Hips/Chest/FarArm", -40, 40);
        Swing("Hips/Chest/NearArm/LowerNearArm", 70, 15);
        Swing("Hips/Chest/FarArm/LowerFarArm", 15, 70);
        Swing("Hips/Chest", -8, 0, Step / 2);
        // Mirrors the chest above with the same time and ease, so the two angles cancel out and
        // the head stays level.
        Swing("Hips/Chest/Head", 8, 0, Step / 2);
    }
}
