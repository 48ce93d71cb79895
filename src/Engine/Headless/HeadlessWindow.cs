namespace Ombrel.Engine;

public sealed class HeadlessWindow(int width, int height) : IWindow
{
    public int Width { get; private set; } = width;
    public int Height { get; private set; } = height;
    public string Title { get; set; } = "";
    public string Clipboard { get; set; } = "";
    public bool Minimized { get; set; }
    public bool Closing { get; private set; }

    public event Action? Resized;

    public void Resize(int width, int height)
    {
        if (width == Width && height == Height)
            return;
        (Width, Height) = (width, height);
        Resized?.Invoke();
    }

    public void SetIcon(ReadOnlySpan<byte> file) { }

    public void Close() => Closing = true;

    public void Poll() { }
}
