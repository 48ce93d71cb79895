using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// Draws textured corners. Positions are pixels of the current target with y upwards, (0, 0) at the lower left,
/// after <see cref="Transform"/>. What shares texture, material and clipping is drawn in one batch.
/// </summary>
public interface IGraphics
{
    /// <summary>Size of the current target: the window's, outside of <see cref="SetTarget"/>.</summary>
    int Width { get; }

    int Height { get; }

    /// <summary>One white pixel, for plain colours.</summary>
    Texture White { get; }

    /// <summary>From rows of red, green, blue, alpha with the uppermost first.</summary>
    Texture CreateTexture(string name, int width, int height, ReadOnlySpan<byte> rgba);

    /// <summary>From the bytes of a PNG, JPEG or BMP file; null and a log line when they are none.</summary>
    Texture? LoadTexture(string name, ReadOnlySpan<byte> file);

    /// <summary>
    /// Brings a picture to the card in short steps, while another thread reads and unpacks it; each step tells what to wait for.
    /// <see cref="LoadTexture"/> finds it there, and does all the work itself when something went wrong.
    /// </summary>
    IEnumerator<Task?> Fetch(string name, Func<byte[]> read);

    /// <summary>An empty picture to draw into.</summary>
    Texture CreateTarget(string name, int width, int height);

    void BeginFrame(Color background);

    /// <summary>Shows the frame and waits for the screen.</summary>
    void EndFrame();

    /// <summary>Draws into a texture from now on; null is the window. Resets clipping, masks and transform of the frame.</summary>
    void SetTarget(Texture? target);

    void Clear(Color color);

    /// <summary>From the caller's coordinates to pixels; positions of clipping rectangles stay pixels.</summary>
    Matrix3x2 Transform { get; set; }

    /// <summary>null draws with the built-in shader and ordinary blending.</summary>
    Material? Material { get; set; }

    /// <summary>Four corners each: lower left, upper left, upper right, lower right.</summary>
    void DrawQuads(Texture texture, ReadOnlySpan<Vertex> corners);

    void DrawTriangles(Texture texture, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> indices);

    /// <summary>Clips to a rectangle in pixels, within the one that holds already.</summary>
    void PushClip(Rect pixels);

    void PopClip();

    /// <summary>
    /// What is drawn up to <see cref="UseMask"/> becomes a mask (its opaque pixels) and isn't seen; afterwards only
    /// pixels inside are drawn, up to <see cref="PopMask"/>. Masks nest and intersect.
    /// </summary>
    void PushMask();

    void UseMask();

    void PopMask();

    /// <summary>The window's or the target's pixels as they are now.</summary>
    Picture Capture();

    /// <summary>Quads handed in since the frame began.</summary>
    int QuadCount { get; }
}
