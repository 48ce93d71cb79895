namespace Ombrel.Gallery;

public static class GalleryPages
{
    public static IReadOnlyList<GalleryPage> All { get; } =
        [new DrawingPage(), new WorldPage(), new FiguresPage(), new CanvasPage(), new ControlsPage(), new WidgetsPage(), new MenusPage()];
}
