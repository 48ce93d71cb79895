using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>The few calls of the graphics library that the window library has no names for. Ready once a window is open.</summary>
internal static unsafe class Gl
{
    public const uint Blend = 0x0BE2, CullFace = 0x0B44, StencilTest = 0x0B90, ScissorTest = 0x0C11;
    public const uint ColorBuffer = 0x4000, StencilBuffer = 0x0400;
    public const uint Less = 0x0201, Equal = 0x0202, Keep = 0x1E00, Replace = 0x1E01, Increase = 0x1E02;
    public const uint Zero = 0, One = 1, SourceAlpha = 0x0302, OneMinusSourceAlpha = 0x0303, TargetColor = 0x0306;

    private static readonly nint Library = NativeLibraries.Load("raylib", typeof(Raylib).Assembly);

    private static delegate* unmanaged<uint, void> _enable, _disable, _clear;
    private static delegate* unmanaged<uint, uint, void> _blendFunc;
    private static delegate* unmanaged<uint, int, uint, void> _stencilFunc;
    private static delegate* unmanaged<uint, uint, uint, void> _stencilOp;
    private static delegate* unmanaged<byte, byte, byte, byte, void> _colorMask;
    private static delegate* unmanaged<float, float, float, float, void> _clearColor;
    private static delegate* unmanaged<int, int, int, int, uint, uint, void*, void> _readPixels;
    private static delegate* unmanaged<int, uint*, void> _genRenderbuffers, _deleteRenderbuffers;
    private static delegate* unmanaged<uint, uint, void> _bindRenderbuffer;
    private static delegate* unmanaged<uint, uint, int, int, void> _renderbufferStorage;
    private static delegate* unmanaged<uint, uint, uint, uint, void> _framebufferRenderbuffer;

    public static void Load()
    {
        _enable = (delegate* unmanaged<uint, void>)Find("glEnable");
        _disable = (delegate* unmanaged<uint, void>)Find("glDisable");
        _clear = (delegate* unmanaged<uint, void>)Find("glClear");
        _blendFunc = (delegate* unmanaged<uint, uint, void>)Find("glBlendFunc");
        _stencilFunc = (delegate* unmanaged<uint, int, uint, void>)Find("glStencilFunc");
        _stencilOp = (delegate* unmanaged<uint, uint, uint, void>)Find("glStencilOp");
        _colorMask = (delegate* unmanaged<byte, byte, byte, byte, void>)Find("glColorMask");
        _clearColor = (delegate* unmanaged<float, float, float, float, void>)Find("glClearColor");
        _readPixels = (delegate* unmanaged<int, int, int, int, uint, uint, void*, void>)Find("glReadPixels");
        _genRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glGenRenderbuffers");
        _deleteRenderbuffers = (delegate* unmanaged<int, uint*, void>)Find("glDeleteRenderbuffers");
        _bindRenderbuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindRenderbuffer");
        _renderbufferStorage = (delegate* unmanaged<uint, uint, int, int, void>)Find("glRenderbufferStorage");
        _framebufferRenderbuffer = (delegate* unmanaged<uint, uint, uint, uint, void>)Find("glFramebufferRenderbuffer");
    }

    private static nint Find(string name) => *(nint*)NativeLibrary.GetExport(Library, "glad_" + name);

    public static void Switch(uint what, bool on)
    {
        if (on)
            _enable(what);
        else
            _disable(what);
    }

    public static void Clear(uint buffers) => _clear(buffers);

    public static void ClearColor(Color c) => _clearColor(c.R * c.A, c.G * c.A, c.B * c.A, c.A);

    public static void BlendFactors(uint source, uint target) => _blendFunc(source, target);

    public static void Stencil(uint test, int level, uint onPass)
    {
        _stencilFunc(test, level, 0xFF);
        _stencilOp(Keep, Keep, onPass);
    }

    public static void WriteColor(bool on)
    {
        byte b = on ? (byte)1 : (byte)0;
        _colorMask(b, b, b, b);
    }

    /// <summary>Red, green, blue, alpha; the lowest row first.</summary>
    public static void ReadPixels(int width, int height, Span<byte> rgba)
    {
        fixed (byte* to = rgba)
            _readPixels(0, 0, width, height, 0x1908, 0x1401, to);
    }

    /// <summary>Gives the bound framebuffer a mask buffer.</summary>
    public static uint AttachStencil(int width, int height)
    {
        uint id;
        _genRenderbuffers(1, &id);
        _bindRenderbuffer(0x8D41, id);
        _renderbufferStorage(0x8D41, 0x88F0, width, height);
        _framebufferRenderbuffer(0x8D40, 0x821A, 0x8D41, id);
        return id;
    }

    public static void DeleteRenderbuffer(uint id) => _deleteRenderbuffers(1, &id);
}
