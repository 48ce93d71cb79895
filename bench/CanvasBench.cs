/*
 * Builds a scrolling menu without a window and times the processor's share of a frame for it:
 * pointer events and layout. Run lets the menu settle, then calls Measure twice, once with nothing
 * changing and once with the list moved before each step. Only the still menu is held to a limit;
 * the moving one is logged for comparison.
 */
using System.Diagnostics;
using System.Numerics;

namespace Ombrel.Bench;

/// <summary>What a still menu of 300 elements costs a frame before anything is drawn, and the same menu in motion.</summary>
internal static class CanvasBench
{
    /// <summary>
    /// A row is six elements (frame, icon, two texts, button, button text), so 50 rows make the 300
    /// of the report.
    /// </summary>
    private const int Rows = 50, Frames = 2000;
    private const double Limit = 0.1;

    public static void Run()
    {
        Platform.UseHeadless(1080, 1920);
        SceneManager.Reset();
        RectTransform list = BuildMenu();
        Platform.Input.FeedMouse(new(300, 900));
        // Whole frames run first, so the costs of the first layout stay out of the measurement.
        for (int i = 0; i < 100; i++)
            EngineLoop.Frame(1f / 60);

        (double still, long stillBytes) = Measure(static () => { });
        Report.Line("canvas: 300 still elements, layout and events a frame", still, Limit, "ms", stillBytes);
        // The offset runs 1, 2, ... 99, 0 and so differs from the one before in each frame; an
        // unchanged position might cost no layout.
        int step = 0;
        (double moving, long movingBytes) = Measure(() => list.AnchoredPosition = new(0, ++step % 100));
        Log.Info($"canvas: the same while its list scrolls: {moving:0.000} ms, {movingBytes} bytes allocated");
        SceneManager.Reset();
        Platform.UseHeadless();
    }

    /// <summary>Rows of a frame, an icon, two texts and a button with its text.</summary>
    private static RectTransform BuildMenu()
    {
        var root = new SceneObject("Menu");
        root.AddComponent<Canvas>();
        ScrollRect view = Add<RectMask>(root.Transform, "View", new(1000, 1800)).SceneObject.AddComponent<ScrollRect>();
        VerticalLayout column = Add<VerticalLayout>(view.Transform, "Content", new(1000, 100));
        // The column starts 100 high, and the fitter then gives it the height that its rows ask
        // for.
        column.SceneObject.AddComponent<SizeFitter>().Vertical = FitMode.Preferred;
        view.Content = column.RectTransform;
        for (int i = 0; i < Rows; i++)
        {
            HorizontalLayout row = Add<Image>(column.Transform, "Row", new(1000, 36)).SceneObject.AddComponent<HorizontalLayout>();
            Add<Image>(row.Transform, "Icon", new(36, 36));
            Add<Label>(row.Transform, "Name", new(300, 36)).Text = $"英雄 {i}";
            Add<Label>(row.Transform, "Power", new(300, 36)).Text = $"战力 {i * 1234}";
            Button button = Add<Image>(row.Transform, "Button", new(200, 36)).SceneObject.AddComponent<Button>();
            Add<Label>(button.Transform, "Text", new(200, 36)).Text = "升级";
        }
        return column.RectTransform;
    }

    private static T Add<T>(Transform parent, string name, Vector2 size) where T : Component, new()
    {
        // The rect argument asks for a RectTransform, which the next line relies on.
        var made = new SceneObject(name, parent, rect: true);
        made.RectTransform!.SizeDelta = size;
        return made.AddComponent<T>();
    }

    private static (double Milliseconds, long Bytes) Measure(Action change)
    {
        long before = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        for (int i = 0; i < Frames; i++)
        {
            // Change, events, layout: the change comes first so that its cost falls into the same
            // frame.
            change();
            PointerEvents.Step();
            Canvas.UpdateAll();
        }
        // The bytes are divided as whole numbers: fewer than 2000 over the 2000 frames, such as
        // the stopwatch itself, show as 0.
        return (watch.Elapsed.TotalMilliseconds / Frames, (GC.GetAllocatedBytesForCurrentThread() - before) / Frames);
    }
}
