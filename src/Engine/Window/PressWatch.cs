using System.Runtime.InteropServices;

namespace Ombrel.Engine;

/// <summary>
/// Counts mouse presses that the window library never shows because the button was up again within one slow frame. It asks
/// the X server on a connection of its own; elsewhere, or without the input extension, it counts none.
/// </summary>
internal sealed unsafe class PressWatch : IDisposable
{
    private const int GenericEvent = 35, RawButtonPress = 15, AllMasterDevices = 1;

    private static readonly int[] ButtonOfDetail = [-1, 0, 2, 1];

    private readonly int[] _presses = new int[3];
    private readonly int _extension;
    private nint _display;

    public PressWatch()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _display = XOpenDisplay(null);
            if (_display == 0)
                return;
            int major = 2, minor = 1;
            if (XQueryExtension(_display, "XInputExtension", out _extension, out _, out _) == 0 || XIQueryVersion(_display, ref major, ref minor) != 0)
            {
                Dispose();
                return;
            }
            byte* bits = stackalloc byte[4];
            new Span<byte>(bits, 4).Clear();
            bits[RawButtonPress / 8] = 1 << RawButtonPress % 8;
            var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = bits };
            XISelectEvents(_display, XDefaultRootWindow(_display), &mask, 1);
            XFlush(_display);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            Dispose();
        }
    }

    /// <summary>Presses anywhere on the screen since the last call, for the left, right and middle button.</summary>
    public ReadOnlySpan<int> Take()
    {
        Array.Clear(_presses);
        if (_display == 0)
            return _presses;
        byte* buffer = stackalloc byte[192];
        while (XPending(_display) > 0)
        {
            XNextEvent(_display, buffer);
            var cookie = (Cookie*)buffer;
            if (cookie->Type != GenericEvent || cookie->Extension != _extension || XGetEventData(_display, buffer) == 0)
                continue;
            int detail = cookie->Kind == RawButtonPress ? ((RawEvent*)cookie->Data)->Detail : 0;
            if (detail is > 0 and < 4)
                _presses[ButtonOfDetail[detail]]++;
            XFreeEventData(_display, buffer);
        }
        return _presses;
    }

    public void Dispose()
    {
        if (_display != 0)
            XCloseDisplay(_display);
        _display = 0;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device, Length;
        public byte* Bits;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Cookie
    {
        public int Type;
        public nuint Serial;
        public int Sent;
        public nint Display;
        public int Extension, Kind;
        public uint Number;
        public void* Data;
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct RawEvent
    {
        public int Type;
        public nuint Serial;
        public int Sent;
        public nint Display;
        public int Extension, Kind;
        public nuint Time;
        public int Device, Source, Detail;
    }

    private const string X11 = "libX11.so.6", Xi = "libXi.so.6";

    [DllImport(X11)] private static extern nint XOpenDisplay(string? name);
    [DllImport(X11)] private static extern int XCloseDisplay(nint display);
    [DllImport(X11)] private static extern int XQueryExtension(nint display, string name, out int opcode, out int firstEvent, out int firstError);
    [DllImport(X11)] private static extern nuint XDefaultRootWindow(nint display);
    [DllImport(X11)] private static extern int XFlush(nint display);
    [DllImport(X11)] private static extern int XPending(nint display);
    [DllImport(X11)] private static extern int XNextEvent(nint display, void* target);
    [DllImport(X11)] private static extern int XGetEventData(nint display, void* cookie);
    [DllImport(X11)] private static extern void XFreeEventData(nint display, void* cookie);
    [DllImport(Xi)] private static extern int XIQueryVersion(nint display, ref int major, ref int minor);
    [DllImport(Xi)] private static extern int XISelectEvents(nint display, nuint window, EventMask* masks, int count);
}
