using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>
/// Pixels as the graphics card gets them: the lowest row first, with their alpha multiplied in. They stand outside of managed
/// memory, where each large picture would set off a full collection. Any thread may make them.
/// </summary>
internal sealed unsafe class TexturePixels : IDisposable
{
    private uint* _data;

    public TexturePixels(int width, int height, ReadOnlySpan<byte> rgba)
    {
        (Width, Height) = (width, height);
        _data = (uint*)NativeMemory.AllocZeroed((nuint)Count, sizeof(uint));
        ReadOnlySpan<uint> pixels = MemoryMarshal.Cast<byte, uint>(rgba);
        for (int y = 0; y < height && !rgba.IsEmpty; y++)
            Multiply(pixels.Slice(y * width, width), new(_data + (long)(height - 1 - y) * width, width));
    }

    public int Width { get; }
    public int Height { get; }
    public void* Data => _data;
    private long Count => (long)Width * Height;

    /// <summary>From a picture file; null and a log line when it is none.</summary>
    public static TexturePixels? Read(string name, ReadOnlySpan<byte> file) =>
        PictureFile.Read(name, file, static (width, height, rgba) => new TexturePixels(width, height, rgba));

    /// <summary>Gives rows to a texture of the same size, counted from below.</summary>
    public void Fill(uint texture, int from, int rows) =>
        Rlgl.UpdateTexture(texture, 0, from, Width, rows, PixelFormat.UncompressedR8G8B8A8, _data + (long)from * Width);

    public void Dispose()
    {
        NativeMemory.Free(_data);
        _data = null;
        GC.SuppressFinalize(this);
    }

    ~TexturePixels() => NativeMemory.Free(_data);

    private static void Multiply(ReadOnlySpan<uint> from, Span<uint> to)
    {
        for (int x = 0; x < to.Length; x++)
        {
            uint pixel = from[x], alpha = pixel >> 24;
            to[x] = alpha switch
            {
                255 => pixel,
                0 => 0,
                _ => alpha << 24 | Times(pixel >> 16 & 255, alpha) << 16 | Times(pixel >> 8 & 255, alpha) << 8 | Times(pixel & 255, alpha),
            };
        }
    }

    private static uint Times(uint colour, uint alpha) => (colour * alpha + 127) / 255;
}
