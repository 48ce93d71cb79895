using System.Numerics;

namespace Ombrel.Client.Tests.Engine;

public sealed class WorldTests : IDisposable
{
    private readonly HeadlessGraphics _graphics;
    private readonly Camera _camera;

    public WorldTests()
    {
        Clock.Reset();
        SceneManager.Reset();
        Platform.UseHeadless(540, 960);
        _graphics = (HeadlessGraphics)Platform.Graphics;
        _graphics.Recording = true;
        _camera = MakeCamera();
    }

    public void Dispose()
    {
        SceneManager.Reset();
        Platform.UseHeadless();
    }

    /// <summary>As in battle: x to the right, z up the screen, looking down.</summary>
    private static Camera MakeCamera()
    {
        Camera camera = new SceneObject("Camera") { Tag = "MainCamera" }.AddComponent<Camera>();
        camera.Transform.Position = new(10, 50, 20);
        camera.Transform.EulerAngles = new(90, 0, 0);
        camera.OrthographicSize = 4.8f;
        return camera;
    }

    private SpriteRenderer MakeSprite(string name, Vector3 position, int order = 0)
    {
        SpriteRenderer sprite = new SceneObject(name).AddComponent<SpriteRenderer>();
        sprite.Sprite = new(_graphics.CreateTexture(name, 100, 50, new byte[100 * 50 * 4]));
        sprite.Transform.Position = position;
        sprite.Transform.EulerAngles = new(90, 0, 0);
        sprite.SortingOrder = order;
        return sprite;
    }

    private string[] DrawnNames()
    {
        EngineLoop.Frame(0.02f);
        return _graphics.Draws.Select(draw => draw.Texture.Name).ToArray();
    }

    [Fact]
    public void TheBattleCameraShowsXToTheRightAndZUp()
    {
        Vector3 screen = _camera.WorldToScreenPoint(new(11, 3, 22));
        AssertNear(new(270 + 100, 480 + 200, 47), screen);
        AssertNear(new(11, 3, 22), _camera.ScreenToWorldPoint(screen));
        AssertNear(new(0.5f, 0.5f, 50), _camera.WorldToViewportPoint(new(10, 0, 20)));

        MakeSprite("s", new(11, 0, 22));
        EngineLoop.Frame(0.02f);
        Vertex[] corners = _graphics.Draws[0].Corners;
        AssertNear(new(370 - 50, 680 - 25, 0), new(corners[0].Position, 0));
        AssertNear(new(370 + 50, 680 + 25, 0), new(corners[2].Position, 0));
    }

    [Fact]
    public void DrawnByLayerOrderDistanceAndAge()
    {
        MakeSprite("ordered", new(10, 0, 20), order: 1);
        MakeSprite("near", new(10, 5, 20));
        MakeSprite("far", new(10, 1, 20));
        MakeSprite("far, younger", new(10, 1, 20));
        MakeSprite("ui", new(10, 0, 20), order: -5).SortingLayerName = "UI";
        MakeSprite("elsewhere", new(90, 0, 20));
        MakeSprite("hidden", new(10, 0, 20)).SceneObject.Layer = Layers.Invisible;
        _camera.CullingMask = 1;
        Assert.Equal(["far", "far, younger", "near", "ordered", "ui"], DrawnNames());
    }

    [Fact]
    public void AnEffectThatIsShownAgainBeginsWithoutItsOldParticles()
    {
        ParticleSystem sparks = new SceneObject("sparks").AddComponent<ParticleSystem>();
        (sparks.Transform.Position, sparks.Lifetime, sparks.Duration, sparks.Rate, sparks.Burst) = (new(10, 0, 20), new(9f), 9f, 0f, 3);
        sparks.Speed = default;
        sparks.Emit(20);
        EngineLoop.Frame(0.02f);
        Assert.Equal(20, _graphics.QuadCount);
        sparks.SceneObject.SetActive(false);
        sparks.SceneObject.SetActive(true);
        EngineLoop.Frame(0.02f);
        Assert.Equal(3, _graphics.QuadCount);
        sparks.Rate = 10.1f;
        for (int i = 0; i < 50; i++)
            EngineLoop.Frame(0.02f);
        Assert.Equal(13, _graphics.QuadCount);
    }

    [Fact]
    public void AGroupIsDrawnAsOneItem()
    {
        var unit = new SceneObject("unit");
        unit.Transform.Position = new(10, 2, 20);
        unit.AddComponent<SortingGroup>();
        foreach ((string name, float y, int order) in new[] { ("weapon", 0f, 1), ("body", 9f, 0) })
            MakeSprite(name, new(10, y, 20), order).Transform.SetParent(unit.Transform);
        MakeSprite("behind", new(10, 1, 20));
        MakeSprite("before", new(10, 3, 20));
        Assert.Equal(["behind", "body", "weapon", "before"], DrawnNames());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TileMapsFindTheCellUnderAPointAndDrawWhatIsInView(bool hexagonal)
    {
        TileMap map = new SceneObject("map").AddComponent<TileMap>();
        map.Transform.Position = new(10, 0, 20);
        map.Transform.EulerAngles = new(90, 0, 0);
        (map.Hexagonal, map.CellSize) = (hexagonal, new(2, 2));
        map.Palette = [new("grass", _graphics.White, new(0, 0, 1, 1), pixelsPerUnit: 1)];
        map.Rows = Enumerable.Repeat(new string('0', 100), 100).ToArray();
        for (int y = 0; y < 4; y++)
        {
            for (int x = 0; x < 4; x++)
            {
                Assert.Equal((x, y), map.WorldToCell(map.CellToWorld(x, y)));
                Assert.Equal((x, y), map.WorldToCell(map.CellToWorld(x, y) + new Vector3(0.9f, 0, 0.1f)));
                Assert.Equal((x, y), map.WorldToCell(map.CellToWorld(x, y) + new Vector3(-0.4f, 0, -0.7f)));
            }
        }
        AssertNear(new(hexagonal ? 12 : 11, 0, hexagonal ? 22.5f : 23), map.CellToWorld(0, 1));
        map.SetColor(0, 0, Color.Red);
        Assert.Equal((Color.Red, Color.White), (map.GetColor(0, 0), map.GetColor(1, 0)));
        EngineLoop.Frame(0.02f);
        Assert.InRange(_graphics.QuadCount, 4, 30);
    }

    /// <summary>An arm along x whose elbow, at 1, turns upwards.</summary>
    [Fact]
    public void AMeshBendsWithItsBones()
    {
        SkinnedMeshRenderer arm = new SceneObject("arm").AddComponent<SkinnedMeshRenderer>();
        arm.Transform.Position = new(10, 0, 20);
        arm.Transform.EulerAngles = new(90, 0, 0);
        Transform shoulder = new SceneObject("shoulder", arm.Transform).Transform, elbow = new SceneObject("elbow", shoulder).Transform;
        elbow.LocalPosition = new(1, 0, 0);
        arm.Bones = [shoulder, elbow];
        arm.Mesh = new();
        arm.Mesh.Positions.AddRange([new(0, 0, 0), new(2, 0, 0), new(2, 0, 0), new(2, 0, 0)]);
        arm.Mesh.Weights.AddRange([new(0), new(1), new(0, 1, 0.5f), BoneWeight.None]);
        arm.Mesh.Indices.AddRange([0, 1, 2, 0, 2, 3]);
        arm.Mesh.BindPoses.AddRange([Matrix4x4.Identity, Matrix4x4.CreateTranslation(-1, 0, 0)]);

        Vector2[] Corners()
        {
            EngineLoop.Frame(0.02f);
            Vertex[] drawn = _graphics.Draws.Single().Corners;
            return [.. new[] { 0, 1, 2, 5 }.Select(i => Vector2.Round(drawn[i].Position - new Vector2(270, 480)) / 100)];
        }
        Assert.Equal([new(0, 0), new(2, 0), new(2, 0), new(2, 0)], Corners());
        elbow.LocalEulerAngles = new(0, 0, 90);
        Assert.Equal([new(0, 0), new(1, 1), new(1.5f, 0.5f), new(2, 0)], Corners());
        shoulder.LocalPosition = new(0, 20, 0);
        arm.Mesh.Weights[3] = new(0);
        arm.Transform.Position -= new Vector3(0, 0, 20); // out of sight, but for its bones
        Assert.Equal([new(0, 0), new(1, 1), new(1.5f, 0.5f), new(2, 0)], Corners());
        elbow.SceneObject.DestroyNow();
        arm.Transform.Position += new Vector3(0, 0, 20);
        shoulder.LocalPosition = default;
        Assert.Equal([new(0, 0), new(2, 0), new(2, 0), new(2, 0)], Corners());
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True((expected - actual).Length() < 1e-2f, $"expected {expected}, got {actual}");
}
