using System.Numerics;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>The desktop window. Its whole life stands on one thread, and there is one at a time.</summary>
internal sealed class RaylibWindow : IWindow, IDisposable
{
    private static int _open;

    private readonly InputState _input;
    private readonly HashSet<int> _keysDown = [];
    private readonly int[] _touchIds = new int[10];
    private readonly bool[] _buttonsDown = new bool[3];
    private readonly int[] _unexplained = new int[3];
    private readonly PressWatch _presses;
    private int _touches;
    private string _title;
    private bool _closed;
    private (int Width, int Height) _size;
    private int _frameRate = int.MinValue;

    public RaylibWindow(string title, int width, int height, InputState input)
    {
        if (Interlocked.Exchange(ref _open, 1) == 1)
            throw new InvalidOperationException("a window is open already");
        _title = title;
        _input = input;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
        {
            _open = 0;
            throw new InvalidOperationException("the window can't be opened");
        }
        _presses = new();
        Raylib.SetExitKey(KeyboardKey.Null);
        _size = (Width, Height);
    }

    public int Width => Raylib.GetScreenWidth();
    public int Height => Raylib.GetScreenHeight();
    public bool Minimized => Raylib.IsWindowMinimized();
    public bool Closing { get; private set; }

    public event Action? Resized;

    public string Title
    {
        get => _title;
        set => Raylib.SetWindowTitle(_title = value);
    }

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public unsafe void SetIcon(ReadOnlySpan<byte> file)
    {
        if (PictureFile.Read("icon", file) is not { } picture)
            return;
        fixed (byte* pixels = picture.Rgba)
            Raylib.SetWindowIcon(new() { Data = pixels, Width = picture.Width, Height = picture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });
    }

    public void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    public void Close() => Closing = true;

    public void Poll()
    {
        Closing |= Raylib.WindowShouldClose();
        if (_size != (Width, Height))
        {
            _size = (Width, Height);
            Resized?.Invoke();
        }
        if (_frameRate != Clock.TargetFrameRate)
            SetFrameRate(_frameRate = Clock.TargetFrameRate);
        FeedMouse();
        FeedKeys();
        FeedTouches();
    }

    private static void SetFrameRate(int wanted)
    {
        int screen = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor());
        Raylib.SetTargetFPS(wanted > 0 ? wanted : screen > 0 ? screen : 60);
    }

    private Vector2 Upward(Vector2 position) => new(position.X, _size.Height - position.Y);

    private void FeedMouse()
    {
        _input.FeedMouse(Upward(Raylib.GetMousePosition()));
        bool taken = DevPanels.WantsMouse;
        if (!taken)
            _input.FeedWheel(Raylib.GetMouseWheelMoveV());
        ReadOnlySpan<int> presses = _presses.Take();
        bool inside = Raylib.IsCursorOnScreen() && Raylib.IsWindowFocused() && !taken;
        for (int button = 0; button < 3; button++)
        {
            bool down = Raylib.IsMouseButtonDown((MouseButton)button), before = _buttonsDown[button];
            for (int lost = CountLost(button, down && !before, inside ? presses[button] : 0); lost > 0; lost--)
            {
                _input.FeedButton(button, !before);
                _input.FeedButton(button, before);
            }
            _buttonsDown[button] = down;
            if (!taken || !down)
                _input.FeedButton(button, down);
        }
    }

    /// <summary>
    /// Presses that the window library missed. It may learn of one a frame earlier or later than the watch does, so a press
    /// counts as missed only in the frame after.
    /// </summary>
    private int CountLost(int button, bool seen, int watched)
    {
        int open = _unexplained[button] - (seen ? 1 : 0);
        _unexplained[button] = Math.Max(-1, watched + Math.Min(0, open));
        return Math.Max(0, open);
    }

    private void FeedKeys()
    {
        bool taken = DevPanels.WantsKeys;
        // The queue also holds keys that were pressed and released within the frame.
        for (int key; (key = Raylib.GetKeyPressed()) != 0;)
        {
            if (taken)
                continue;
            if (!_keysDown.Add(key))
                _input.FeedKey((Key)key, false); // pressed anew
            _input.FeedKey((Key)key, true);
        }
        foreach (int key in _keysDown)
        {
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
                _input.FeedKeyRepeat((Key)key);
            if (Raylib.IsKeyDown((KeyboardKey)key))
                continue;
            _input.FeedKey((Key)key, false);
            _keysDown.Remove(key);
        }
        for (int rune; (rune = Raylib.GetCharPressed()) != 0;)
        {
            if (!System.Text.Rune.IsValid(rune))
                continue;
            string text = char.ConvertFromUtf32(rune);
            DevPanels.Type(text);
            if (!taken)
                _input.FeedText(text);
        }
    }

    private void FeedTouches()
    {
        int count = Math.Min(Raylib.GetTouchPointCount(), _touchIds.Length);
        for (int i = 0; i < _touches; i++)
        {
            int id = _touchIds[i];
            bool held = false;
            for (int k = 0; k < count; k++)
                held |= Raylib.GetTouchPointId(k) == id;
            if (!held)
                _input.LiftTouch(id + 1);
        }
        for (int i = 0; i < count; i++)
        {
            _touchIds[i] = Raylib.GetTouchPointId(i);
            _input.FeedTouch(_touchIds[i] + 1, Upward(Raylib.GetTouchPosition(i)), true);
        }
        _touches = count;
    }

    public void Dispose()
    {
        if (_closed)
            return;
        _closed = true;
        _presses.Dispose();
        Raylib.CloseWindow();
        _open = 0;
    }
}
