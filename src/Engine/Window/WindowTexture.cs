using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>
/// A texture on the graphics card. Its rows lie with the lowest first, so that all textures have y upwards, and its colours
/// have their alpha multiplied in, as those of pictures that were drawn into have.
/// </summary>
internal sealed unsafe class WindowTexture : Texture
{
    private const int Wrap = 0x2802, WrapOther = 0x2803, Shrink = 0x2801, Grow = 0x2800;
    private const int WrapRepeat = 0x2901, WrapClamp = 0x812F, Nearest = 0x2600, Linear = 0x2601;

    private readonly RaylibGraphics _owner;
    private readonly uint _stencil;
    private TextureFilter _filter;
    private bool _repeat;

    public uint Id { get; }
    public uint Framebuffer { get; }

    public WindowTexture(RaylibGraphics owner, string name, int width, int height, ReadOnlySpan<byte> rgba, bool target = false)
        : base(name, width, height)
    {
        if (rgba.Length < width * height * 4 && !target) throw new ArgumentException($"texture {name}: {rgba.Length} bytes for {width} x {height} pixels");
        _owner = owner;
        IsTarget = target;
        byte[] rows = target ? new byte[width * height * 4] : Stored(rgba, width, height);
        fixed (byte* data = rows) Id = Rlgl.LoadTexture(data, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Filter = TextureFilter.Linear;
        Repeat = false;
        if (!target) return;
        Framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(Framebuffer, Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.EnableFramebuffer(Framebuffer);
        _stencil = Gl.AttachStencil(width, height);
        Rlgl.DisableFramebuffer();
    }

    public override TextureFilter Filter
    {
        get => _filter;
        set
        {
            _filter = value;
            _owner?.Flush();
            int mode = value == TextureFilter.Linear ? Linear : Nearest;
            Rlgl.TextureParameters(Id, Shrink, mode);
            Rlgl.TextureParameters(Id, Grow, mode);
        }
    }

    public override bool Repeat
    {
        get => _repeat;
        set
        {
            _repeat = value;
            _owner?.Flush();
            Rlgl.TextureParameters(Id, Wrap, value ? WrapRepeat : WrapClamp);
            Rlgl.TextureParameters(Id, WrapOther, value ? WrapRepeat : WrapClamp);
        }
    }

    public override void Update(int x, int y, int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (Released || width <= 0 || height <= 0) return;
        if (x < 0 || y < 0 || x + width > Width || y + height > Height || rgba.Length < width * height * 4)
            throw new ArgumentOutOfRangeException(nameof(width), $"texture {Name}: part outside of the picture");
        _owner.Flush();
        fixed (byte* data = Stored(rgba, width, height))
            Rlgl.UpdateTexture(Id, x, Height - y - height, width, height, PixelFormat.UncompressedR8G8B8A8, data);
    }

    protected override void Release() => _owner?.Release(this);

    public void Free()
    {
        if (IsTarget)
        {
            Rlgl.UnloadFramebuffer(Framebuffer);
            Gl.DeleteRenderbuffer(_stencil);
        }
        Rlgl.UnloadTexture(Id);
    }

    private static byte[] Stored(ReadOnlySpan<byte> rgba, int width, int height)
    {
        var stored = new byte[width * height * 4];
        int row = width * 4;
        for (int y = 0; y < height; y++)
        {
            var to = stored.AsSpan((height - 1 - y) * row, row);
            rgba.Slice(y * row, row).CopyTo(to);
            for (int i = 0; i < row; i += 4)
            {
                int alpha = to[i + 3];
                if (alpha == 255) continue;
                to[i] = (byte)((to[i] * alpha + 127) / 255);
                to[i + 1] = (byte)((to[i + 1] * alpha + 127) / 255);
                to[i + 2] = (byte)((to[i + 2] * alpha + 127) / 255);
            }
        }
        return stored;
    }
}
