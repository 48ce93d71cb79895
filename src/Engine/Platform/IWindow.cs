namespace Ombrel.Engine;

public interface IWindow
{
    /// <summary>In pixels, as <see cref="InputState"/> and <see cref="IGraphics"/> count them.</summary>
    int Width { get; }

    int Height { get; }

    string Title { get; set; }

    string Clipboard { get; set; }

    /// <summary>A picture file that stands for the program on the desktop.</summary>
    void SetIcon(ReadOnlySpan<byte> file);

    /// <summary>Nobody sees it; it goes on drawing.</summary>
    bool Minimized { get; }

    /// <summary>The player closed the window or <see cref="Close"/> was called: the main loop ends after this frame.</summary>
    bool Closing { get; }

    event Action? Resized;

    void Resize(int width, int height);

    void Close();

    /// <summary>Hands what happened since the last frame to <see cref="Platform.Input"/>.</summary>
    void Poll();
}
