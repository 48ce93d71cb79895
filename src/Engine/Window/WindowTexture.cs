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

    /// <param name="id">Of what the card has already; else it makes room.</param>
    public WindowTexture(RaylibGraphics owner, string name, int width, int height, bool target = false, uint id = 0) : base(name, width, height)
    {
        _owner = owner;
        IsTarget = target;
        Id = id != 0 ? id : MakeRoom(width, height);
        Filter = TextureFilter.Linear;
        Repeat = false;
        if (!target)
            return;
        Framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(Framebuffer, Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.EnableFramebuffer(Framebuffer);
        _stencil = Gl.AttachStencil(width, height);
        Rlgl.DisableFramebuffer();
        using var nothing = new TexturePixels(width, height, default);
        nothing.Fill(Id, 0, height);
    }

    /// <summary>The file that it shows; none for a picture that the program has made or changed.</summary>
    public PictureSource? Source { get; set; }

    public static uint MakeRoom(int width, int height) => Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);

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
        if (Released || width <= 0 || height <= 0)
            return;
        if (x < 0 || y < 0 || x + width > Width || y + height > Height || rgba.Length < width * height * 4)
            throw new ArgumentOutOfRangeException(nameof(width), $"texture {Name}: part outside of the picture");
        Source = null;
        _owner.Flush();
        using var pixels = new TexturePixels(width, height, rgba);
        Rlgl.UpdateTexture(Id, x, Height - y - height, width, height, PixelFormat.UncompressedR8G8B8A8, pixels.Data);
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
}
