using Ombrel.Gallery;

var options = WindowOptions.Parse(args, out string error);
if (options == null || options.Rest.Count > 1 || options.Rest is ["--help" or "-h"])
{
    Console.WriteLine($"{error}\ndotnet run --project tests/Gallery [PAGE] [options]; the arrow keys turn pages\n{WindowOptions.Usage}");
    return 2;
}

int current = 0;
if (options.Rest is [var wanted])
{
    current = GalleryPages.All.ToList().FindIndex(page => page.Name.Equals(wanted, StringComparison.OrdinalIgnoreCase));
    if (current < 0)
    {
        Console.WriteLine("pages: " + string.Join(", ", GalleryPages.All.Select(page => page.Name)));
        return 2;
    }
}

void Turn(int step)
{
    GalleryPages.All[current].Close();
    current = (current + step + GalleryPages.All.Count) % GalleryPages.All.Count;
    GalleryPages.All[current].Open();
    Platform.Window.Title = "Gallery: " + GalleryPages.All[current].Name;
}

void ReadKeys()
{
    if (Platform.Input.WasKeyPressed(Key.Right))
        Turn(1);
    else if (Platform.Input.WasKeyPressed(Key.Left))
        Turn(-1);
}

return WindowLoop.Run("Gallery: " + GalleryPages.All[current].Name, options, () =>
{
    GalleryPages.All[current].Open();
    EngineLoop.Overlay += ReadKeys;
});
