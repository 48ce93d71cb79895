using System.Numerics;
using Ombrel.Gallery;

namespace Ombrel.Client.Tests.Engine;

/// <summary>The world as the player sees it.</summary>
public class WorldViewTests : WindowTest
{
    /// <summary>Builds a scene around a battle camera 5.4 units wide and 9.6 high, lets it run and returns its picture.</summary>
    private static Picture SeeWorld(string name, Action<Camera> build, int frames = 1)
    {
        Picture? picture = null;
        InWindow(() =>
        {
            Clock.Reset();
            SceneManager.Reset();
            Camera camera = new SceneObject("Camera").AddComponent<Camera>();
            camera.Transform.Position = new(0, 100, 0);
            camera.Transform.EulerAngles = new(90, 0, 0);
            camera.OrthographicSize = 4.8f;
            camera.Background = new(0.1f, 0.2f, 0.1f);
            build(camera);
            for (int i = 0; i < frames; i++)
                EngineLoop.Frame(1f / 30);
            Platform.Graphics.BeginFrame(Color.Black);
            WorldPainter.DrawCameras(Platform.Graphics);
            picture = Platform.Graphics.Capture();
            Platform.Graphics.EndFrame();
            SceneManager.Reset();
        });
        if (Environment.GetEnvironmentVariable("PICTURES") is { Length: > 0 } folder)
            picture!.Save(Path.Combine(folder, name + ".png"));
        return picture!;
    }

    private static SpriteRenderer Square(Color color, Vector3 place, float size = 1f)
    {
        SpriteRenderer square = new SceneObject("square").AddComponent<SpriteRenderer>();
        square.Sprite = new("white", Platform.Graphics.White, new(0, 0, 1, 1), pixelsPerUnit: 1);
        square.Color = color;
        square.Transform.Position = place;
        square.Transform.EulerAngles = new(90, 0, 0);
        square.Transform.LocalScale = new(size);
        return square;
    }

    [Fact]
    public void NearerSpritesCoverThoseBehindAndEffectsStayWithTheirSprite()
    {
        Picture seen = SeeWorld("world sprites", _ =>
        {
            Square(Color.Red, new(0, 2, 0), 2);
            Square(Color.Green, new(0.5f, 1, 0.5f), 2);
            Square(Color.Red, new(-2, 0, -2)).SetFloat("_Grey", 1);
            Square(Color.Red, new(-1, 0, -2)).SetFloat("_HitEffectBlend", 1);
            Square(Color.Red, new(0, 0, -2)).SetFloat("_Alpha", 0.5f);
            Square(Color.Blue, new(1, 0, -2));
        });
        Near(Color.Red, seen[270 + 50, 480 - 50]);
        Near(Color.Green, seen[270 + 120, 480 - 120]);
        Color grey = seen[270 - 200, 480 + 200];
        Assert.Equal(grey.R, grey.G, 0.01f);
        Near(Color.White, seen[270 - 100, 480 + 200]);
        Near(new(0.55f, 0.1f, 0.05f), seen[270, 480 + 200]);
        Near(Color.Blue, seen[270 + 100, 480 + 200]);
    }

    [Fact]
    public void LinesTrailsParticlesAndMeshesAreSeenWhereTheyAre()
    {
        Picture seen = SeeWorld("world lines", _ =>
        {
            LineRenderer line = new SceneObject("line").AddComponent<LineRenderer>();
            line.PointCount = 3;
            line.SetPoint(0, new(-2, 0, 3));
            line.SetPoint(1, new(2, 0, 3));
            line.SetPoint(2, new(2, 0, 1));
            line.Width = 0.2f;
            line.EndColor = Color.Blue;

            TrailRenderer trail = Square(Color.Yellow, new(-2, 0, 0), 0.2f).SceneObject.AddComponent<TrailRenderer>();
            trail.Lifetime = 10;
            trail.StartColor = trail.EndColor = Color.Red;
            trail.EndWidth = 0.2f;
            Tweens.Move(trail.Transform, new(1, 0, 0), 0.3f);

            ParticleSystem smoke = new SceneObject("smoke").AddComponent<ParticleSystem>();
            smoke.Transform.Position = new(0, 0, -2);
            smoke.Transform.EulerAngles = new(90, 0, 0);
            (smoke.Burst, smoke.Radius, smoke.Speed, smoke.Rate) = (50, 0.5f, default, 0);
            (smoke.Size, smoke.Lifetime, smoke.EndColor) = (new(0.5f), new(100), Color.White);
            smoke.Emit(50);

            MeshRenderer mesh = new SceneObject("mesh").AddComponent<MeshRenderer>();
            mesh.Mesh = new();
            mesh.Mesh.Positions.AddRange([new(-1, 0, -4.5f), new(0, 0, -3.5f), new(1, 0, -4.5f)]);
            mesh.Mesh.Colors.AddRange([Color.Green.Packed, Color.Green.Packed, Color.Green.Packed]);
            mesh.Mesh.Indices.AddRange([0, 1, 2]);
        }, frames: 20);
        Near(Color.White, seen[270 - 195, 480 - 300], 0.05f);
        Near(Color.Blue, seen[270 + 200, 480 - 105], 0.05f);
        Near(Color.Red, seen[270 - 100, 480]);
        Near(Color.Yellow, seen[270 + 100, 480]);
        Near(Color.White, seen[270, 480 + 200]);
        Near(Color.Green, seen[270, 480 + 420]);
    }

    private sealed class Invert : IPostEffect
    {
        private readonly Material _material = new(new Shader("invert", "", "return vec4(vec3(1.0) - texel.rgb, texel.a);"));

        public bool Draw(IGraphics graphics, Texture source)
        {
            graphics.Material = _material;
            graphics.DrawRect(source, new(0, 0, source.Width, source.Height), Color.White);
            return true;
        }
    }

    private sealed class Declines : IPostEffect
    {
        public bool Draw(IGraphics graphics, Texture source) => false;
    }

    [Fact]
    public void PostEffectsChangeTheWholePictureOneAfterAnother()
    {
        Picture seen = SeeWorld("world post effects", camera =>
        {
            Square(Color.Red, new(0, 0, 1));
            camera.AddPostEffect(new Declines());
            camera.AddPostEffect(new Invert());
            Camera second = new SceneObject("Second").AddComponent<Camera>();
            second.Order = 1;
            second.CullingMask = 1 << Layers.Effect;
            second.Transform.Position = new(0, 0, -10);
            Square(Color.Red, new(0, -1, 0)).SceneObject.Layer = Layers.Effect;
            SceneObject.Find("/square")!.Layer = Layers.Scene;
            SpriteRenderer upright = Square(Color.Red, new(0, -3, 0));
            upright.Transform.EulerAngles = default;
            upright.SceneObject.Layer = Layers.Effect;
        });
        Near(new(0.9f, 0.8f, 0.9f), seen[20, 20]);
        Near(new(0, 1, 1), seen[270, 480 - 100]);
        Near(Color.Red, seen[270, 480 + 300]);
    }

    [Fact]
    public void TheGallerysBattlefieldShowsAllItsKinds()
    {
        Picture? seen = null;
        InWindow(() =>
        {
            SceneManager.Reset();
            GalleryPage page = GalleryPages.All.Single(page => page.Name == "World");
            page.Open();
            void Capture() => seen = Platform.Graphics.Capture();
            for (int i = 0; i < 30; i++)
                EngineLoop.Frame(1f / 30);
            EngineLoop.Drawn += Capture;
            EngineLoop.Frame(1f / 30);
            EngineLoop.Drawn -= Capture;
            page.Close();
            Assert.Empty(Camera.All);
        });
        Near(new(0.67f, 0.59f, 0.43f), seen![220, 120], 0.05f); // the path
        Assert.True(seen[270, 250] is { G: > 0.35f, R: < 0.15f }, "the tree stands before the soldiers");
        Near(Color.FromBytes(120, 160, 255), seen[70, 195], 0.05f); // a soldier's coat
        Assert.True(seen[440, 890].R > 0.8f, "the fire burns");
    }
}
