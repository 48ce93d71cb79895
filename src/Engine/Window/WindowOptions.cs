namespace Ombrel.Engine;

/// <summary>How a program with a window runs, as its command line says.</summary>
public sealed class WindowOptions
{
    public const string Usage = """
          --size WxH          size of the window in pixels (540x960)
          --frames N          end after N drawn frames
          --screenshot PATH   write the last of these frames, or else the 60th, as a PNG or JPEG file
        """;

    public int Width { get; private set; } = 540;
    public int Height { get; private set; } = 960;

    /// <summary>0 runs until the window closes.</summary>
    public int Frames { get; private set; }

    public string? Screenshot { get; private set; }

    /// <summary>What isn't about the window, in its order.</summary>
    public List<string> Rest { get; } = [];

    /// <summary>null when the command line is wrong; <paramref name="error"/> says how.</summary>
    public static WindowOptions? Parse(string[] arguments, out string error)
    {
        var options = new WindowOptions();
        error = "";
        for (int i = 0; i < arguments.Length; i++)
        {
            string name = arguments[i];
            if (name is not ("--size" or "--frames" or "--screenshot"))
            {
                options.Rest.Add(name);
                continue;
            }
            string value = ++i < arguments.Length ? arguments[i] : "";
            if (options.Set(name, value))
                continue;
            error = $"{name} doesn't take \"{value}\"";
            return null;
        }
        return options;
    }

    private bool Set(string name, string value)
    {
        switch (name)
        {
            case "--frames":
                Frames = int.TryParse(value, out int frames) ? frames : 0;
                return Frames > 0;
            case "--size":
                string[] sides = value.Split('x');
                if (sides.Length != 2 || !int.TryParse(sides[0], out int width) || !int.TryParse(sides[1], out int height))
                    return false;
                (Width, Height) = (width, height);
                return width is > 0 and <= 8192 && height is > 0 and <= 8192;
            default:
                Screenshot = value;
                return Path.GetExtension(value).ToLowerInvariant() is ".png" or ".jpg" or ".jpeg";
        }
    }
}
