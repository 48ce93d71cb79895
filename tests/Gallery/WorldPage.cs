using System.Numerics;

namespace Ombrel.Gallery;

/// <summary>A small battlefield seen from above: tiles, animated sprites sorted by height, lines, trails, particles and tweens.</summary>
public sealed class WorldPage : GalleryPage
{
    private const int Cell = 64, Steps = 4;

    private readonly List<Texture> _textures = [];
    private SceneObject? _root;

    public override string Name => "World";

    public override void Open()
    {
        _root = new SceneObject("WorldPage");
        Camera camera = Add<Camera>("Camera", new(0, 100, 0));
        camera.OrthographicSize = 4.8f;
        camera.Background = Color.FromBytes(30, 60, 40);
        MakeGround();
        MakeSoldiers();
        MakeLine();
        MakeComet();
        MakeFire();
        MakeTree();
    }

    public override void Close()
    {
        Tweens.KillAll();
        _root?.DestroyNow();
        foreach (Texture texture in _textures)
            texture.Dispose();
        _textures.Clear();
    }

    /// <summary>Lies flat on the ground, as the camera looks down.</summary>
    private T Add<T>(string name, Vector3 place) where T : Component, new()
    {
        var made = new SceneObject(name, _root!.Transform);
        made.Transform.Position = place;
        made.Transform.EulerAngles = new(90, 0, 0);
        return made.AddComponent<T>();
    }

    private Sprite Picture(string name, int width, int height, Vector2 pivot, Func<int, int, Color> color)
    {
        _textures.Add(Paint(name, width, height, color));
        return new(name, _textures[^1], new(0, 0, width, height), pivot);
    }

    private void MakeGround()
    {
        TileMap ground = Add<TileMap>("Ground", new(-3, -20, -5));
        ground.Palette =
        [
            Picture("grass", 100, 100, new(0.5f), static (x, y) => Color.FromBytes(70, (byte)(120 + (x * 7 + y * 13) % 17), 60)),
            Picture("path", 100, 100, new(0.5f), static (x, y) => Color.FromBytes((byte)(170 + (x * 5 + y * 11) % 13), 150, 110)),
        ];
        ground.Rows = ["000000", "001000", "001000", "001100", "000100", "000100", "001100", "001000", "001000", "000000"];
    }

    private void MakeSoldiers()
    {
        _textures.Add(Paint("soldier", Cell * Steps, Cell, PaintSoldier));
        var frames = new Sprite[Steps];
        for (int i = 0; i < Steps; i++)
            frames[i] = new($"{i}", _textures[^1], new(i * Cell, 0, Cell, Cell), new(0.5f, 0.1f));
        var walk = AnimationClip.OfSprites("walk", frames, frameRate: 8);
        for (int i = 0; i < 24; i++)
        {
            float x = -2f + i % 6 * 0.4f, z = 2.6f - i / 6 * 0.35f;
            SpriteRenderer soldier = Add<SpriteRenderer>($"Soldier {i}", new(x, (10 - z) * 0.01f, z));
            soldier.Color = i < 12 ? Color.FromBytes(120, 160, 255) : Color.FromBytes(255, 140, 120);
            soldier.SceneObject.AddComponent<Animator>().Play(walk, i * 0.17f);
        }
        SceneObject.Find("/WorldPage/Soldier 4")!.GetComponent<SpriteRenderer>()!.SetFloat("_HitEffectBlend", 0.7f);
        SceneObject.Find("/WorldPage/Soldier 16")!.GetComponent<SpriteRenderer>()!.SetFloat("_Grey", 1f);
    }

    private static Color PaintSoldier(int x, int y)
    {
        int step = x / Cell;
        var at = new Vector2(x % Cell - Cell / 2, y);
        if (Vector2.Distance(at, new(0, 14)) < 10)
            return Color.FromBytes(250, 220, 190);
        if (Math.Abs(at.X) < 9 && y is > 22 and < 44)
            return Color.White;
        float stride = step % 2 == 0 ? 0 : step == 1 ? 7 : -7;
        bool leg = y is >= 44 and < 60 && (Math.Abs(at.X - 4 - stride * (y - 44) / 16) < 3 || Math.Abs(at.X + 4 + stride * (y - 44) / 16) < 3);
        return leg ? Color.FromBytes(90, 70, 60) : Color.Clear;
    }

    private void MakeLine()
    {
        LineRenderer way = Add<LineRenderer>("Way", default);
        way.PointCount = 4;
        way.SetPoint(0, new(-2.3f, 1, -1));
        way.SetPoint(1, new(-0.8f, 1, -0.2f));
        way.SetPoint(2, new(0.8f, 1, -1.6f));
        way.SetPoint(3, new(2.3f, 1, -0.6f));
        (way.Width, way.StartColor, way.EndColor) = (0.12f, Color.Yellow, Color.Red);
    }

    private void MakeComet()
    {
        TrailRenderer comet = Add<TrailRenderer>("Comet", new(-2, 3, -2.5f));
        (comet.Lifetime, comet.StartWidth, comet.StartColor, comet.EndColor) = (0.6f, 0.3f, Color.White, Color.Blue.WithAlpha(0f));
        Tweens.Along(comet.Transform, [new(0, 3, -1.8f), new(2, 3, -2.5f), new(0, 3, -3.2f), new(-2, 3, -2.5f)], 2f).SetEase(Ease.Linear).SetLoops(-1);
    }

    private void MakeFire()
    {
        ParticleSystem fire = Add<ParticleSystem>("Fire", new(1.7f, 4, -4.3f));
        fire.Sprite = Picture("spark", 32, 32, new(0.5f), static (x, y) => Color.White.WithAlpha(Math.Clamp(1.3f - Vector2.Distance(new(x, y), new(15.5f)) / 12f, 0f, 1f)));
        fire.SharedMaterial = new() { Blend = BlendMode.Additive };
        (fire.Rate, fire.Spread, fire.Radius) = (60, 15, 0.2f);
        (fire.Lifetime, fire.Speed, fire.Size) = (new(0.5f, 1f), new(0.6f, 1.4f), new(0.2f, 0.5f));
        (fire.StartColor, fire.EndColor) = (Color.FromBytes(255, 200, 80), Color.FromBytes(200, 30, 0, 0));
    }

    /// <summary>Stands before the soldiers behind it, and sways.</summary>
    private void MakeTree()
    {
        SpriteRenderer tree = Add<SpriteRenderer>("Tree", new(0.35f, 0.09f, 1.2f));
        tree.Sprite = Picture("tree", 120, 200, new(0.5f, 0.05f), static (x, y) =>
            Vector2.Distance(new(x, y), new(60, 65)) < 55 ? Color.FromBytes(20, (byte)(90 + y / 2), 40)
            : Math.Abs(x - 60) < 9 && y > 65 ? Color.FromBytes(100, 70, 40) : Color.Clear);
        Tweens.LocalRotate(tree.Transform, new(90, 4, 0), 1.5f).SetEase(Ease.InOutSine).SetLoops(-1, LoopKind.Yoyo);
    }
}
