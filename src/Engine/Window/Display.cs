using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>Whether a window can be opened at all: without a display the window library ends the process.</summary>
public static class Display
{
    public static bool Available()
    {
        if (!OperatingSystem.IsLinux())
            return true;
        try
        {
            nint display = XOpenDisplay(null);
            if (display != 0)
                XCloseDisplay(display);
            return display != 0;
        }
        catch (DllNotFoundException)
        {
            return false;
        }
    }

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(string? name);

    [DllImport("libX11.so.6")]
    private static extern int XCloseDisplay(nint display);
}
