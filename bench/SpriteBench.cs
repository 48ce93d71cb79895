/*
 * Compares a scene of moving, animated sprites with one call that draws as many quads, to show
 * what the engine adds to the bare drawing. Run builds both from one generated sheet, then
 * measures them in turn over several rounds and logs the medians and their ratio. Walker and the
 * Animator do the work of each unit inside EngineLoop.Frame, while DrawBare goes straight to the
 * graphics. It needs a display, and at the end it returns to headless with the frame rate reset.
 */
using System.Diagnostics;
using System.Numerics;

namespace Ombrel.Bench;

/// <summary>A thousand animated, moving sprites beside the bare cost of drawing as many quads.</summary>
internal static class SpriteBench
{
    private const int Sprites = 1000, Frames = 8, Cell = 64, Rounds = 7, FramesPerRound = 60;

    private sealed class Walker : Component
    {
        public Vector3 Speed;

        protected override void OnFrame()
        {
            Vector3 place = Transform.LocalPosition + Speed * Clock.DeltaTime;
            // Only the speed turns; the place beyond the border is still taken, and the next equal
            // step leads back. At 2.4 a second, 2.49 goes to 2.53 and then to 2.49 again.
            if (MathF.Abs(place.X) > 2.5f)
                Speed.X = -Speed.X;
            if (MathF.Abs(place.Z) > 4.5f)
                Speed.Z = -Speed.Z;
            Transform.LocalPosition = place;
        }
    }

    public static void Run()
    {
        if (!Display.Available())
        {
            Log.Warning("sprites: no display, skipped (start it with xvfb-run)");
            return;
        }
        Platform.OpenWindow("bench", 540, 960);
        Clock.TargetFrameRate = 10_000; // as fast as it goes: waiting for the screen would count too
        Texture sheet = MakeSheet();
        BuildScene(sheet);
        Vertex[] quads = MakeQuads(sheet);
        var scene = new List<double>();
        var bare = new List<double>();
        // Eight rounds, of which the first is dropped, leave seven times, so the median is a
        // measured value.
        for (int round = 0; round <= Rounds; round++)
        {
            double sceneTime = Measure(() => EngineLoop.Frame(1f / 60)), bareTime = Measure(() => DrawBare(sheet, quads));
            if (round == 0)
                continue; // warming up
            scene.Add(sceneTime);
            bare.Add(bareTime);
        }
        // A single frame after all the rounds, when the scene has long been running.
        long before = GC.GetAllocatedBytesForCurrentThread();
        EngineLoop.Frame(1f / 60);
        long bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        double sceneMs = Median(scene), bareMs = Median(bare);
        Log.Info($"sprites: {Sprites} animated {sceneMs:0.00} ms a frame ({1000 / sceneMs:0} frames a second), "
            + $"bare quads {bareMs:0.00} ms, ratio {sceneMs / bareMs:0.00}, {bytes} bytes a frame");
        SceneManager.Reset();
        Clock.TargetFrameRate = -1;
        Platform.UseHeadless();
    }

    private static Texture MakeSheet()
    {
        byte[] pixels = new byte[Frames * Cell * Cell * 4];
        for (int i = 0; i < pixels.Length; i += 4)
        {
            // Four bytes a pixel, row by row over a sheet 512 wide: byte 2400 is pixel 600, so x
            // is 88 and y is 1, which lies in the second cell at column 24.
            int x = i / 4 % (Frames * Cell), y = i / 4 / (Frames * Cell);
            float fromCenter = Vector2.Distance(new(x % Cell, y), new(Cell / 2f));
            (pixels[i], pixels[i + 1], pixels[i + 2]) = ((byte)(x / Cell * 30), 200, 100);
            // Leaves a round disc in each cell, with the corners transparent.
            pixels[i + 3] = (byte)(fromCenter < Cell / 2f ? 255 : 0);
        }
        return Platform.Graphics.CreateTexture("sheet", Frames * Cell, Cell, pixels);
    }

    private static void BuildScene(Texture sheet)
    {
        Camera camera = new SceneObject("Camera").AddComponent<Camera>();
        camera.Transform.Position = new(0, 100, 0);
        camera.Transform.EulerAngles = new(90, 0, 0);
        // Half the height of the view; at 540 x 960 half the width is 2.7. The walkers turn at 4.5
        // and 2.5, so their centres stay in the picture.
        camera.OrthographicSize = 4.8f;
        Sprite[] frames = Enumerable.Range(0, Frames).Select(i => new Sprite($"{i}", sheet, new(i * Cell, 0, Cell, Cell))).ToArray();
        var clip = AnimationClip.OfSprites("walk", frames);
        var random = new Random(1);
        for (int i = 0; i < Sprites; i++)
        {
            var unit = new SceneObject("unit");
            unit.Transform.Position = Scatter(random);
            unit.AddComponent<Walker>().Speed = Scatter(random) with { Y = 0 };
            // The picture is a child turned flat towards the camera above, so the walker can move
            // its parent along the ground without regard to that turn.
            var body = new SceneObject("body", unit.Transform);
            body.Transform.LocalEulerAngles = new(90, 0, 0);
            body.AddComponent<SpriteRenderer>().Sprite = frames[0];
            body.AddComponent<Animator>().Play(clip, random.NextSingle());
        }
    }

    private static Vector3 Scatter(Random random) =>
        new(random.NextSingle() * 4.8f - 2.4f, random.NextSingle() * 4f, random.NextSingle() * 8.8f - 4.4f);

    private static Vertex[] MakeQuads(Texture sheet)
    {
        var random = new Random(1);
        var corners = new Vertex[Sprites * 4];
        for (int i = 0; i < Sprites; i++)
        {
            // Places are in pixels here, and a cell's size is kept off the far edges so that each
            // quad lies wholly in the window.
            var at = new Vector2(random.Next(0, 540 - Cell), random.Next(0, 960 - Cell));
            // The part of the sheet that shows one cell: for i = 10 it is cell 2, from 0.25 to
            // 0.375.
            float left = i % Frames / (float)Frames, right = left + 1f / Frames;
            // The four corners go round the quad, from the one at its place by way of the far end
            // in y.
            corners[i * 4] = new(at, new(left, 0), ~0u);
            corners[i * 4 + 1] = new(at + new Vector2(0, Cell), new(left, 1), ~0u);
            corners[i * 4 + 2] = new(at + new Vector2(Cell), new(right, 1), ~0u);
            corners[i * 4 + 3] = new(at + new Vector2(Cell, 0), new(right, 0), ~0u);
        }
        return corners;
    }

    private static void DrawBare(Texture sheet, Vertex[] quads)
    {
        Platform.Window.Poll();
        Platform.Graphics.BeginFrame(Color.Black);
        Platform.Graphics.DrawQuads(sheet, quads);
        Platform.Graphics.EndFrame();
    }

    private static double Measure(Action frame)
    {
        var watch = Stopwatch.StartNew();
        // An average over 60 frames, which evens out single slow ones; the median over the rounds
        // then discards slow rounds.
        for (int i = 0; i < FramesPerRound; i++)
            frame();
        return watch.Elapsed.TotalMilliseconds / FramesPerRound;
    }

    /// <summary>
    /// Sorts a copy, so the list keeps its order; with seven times it takes index 3. An empty list
    /// would throw.
    /// </summary>
    private static double Median(List<double> times) => times.Order().ElementAt(times.Count / 2);
}
