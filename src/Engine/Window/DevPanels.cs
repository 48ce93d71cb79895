using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using ImGuiNET;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>
/// Developer panels over the game's picture. Whoever has one adds its ImGui calls to <see cref="Layout"/>; they run once a
/// drawn frame. While a panel has the pointer or the keyboard, the game doesn't.
/// </summary>
public static unsafe class DevPanels
{
    private const float FontSize = 18f;

    private static readonly (KeyboardKey, ImGuiKey)[] Keys =
    [
        (KeyboardKey.Tab, ImGuiKey.Tab), (KeyboardKey.Left, ImGuiKey.LeftArrow), (KeyboardKey.Right, ImGuiKey.RightArrow),
        (KeyboardKey.Up, ImGuiKey.UpArrow), (KeyboardKey.Down, ImGuiKey.DownArrow), (KeyboardKey.PageUp, ImGuiKey.PageUp),
        (KeyboardKey.PageDown, ImGuiKey.PageDown), (KeyboardKey.Home, ImGuiKey.Home), (KeyboardKey.End, ImGuiKey.End),
        (KeyboardKey.Delete, ImGuiKey.Delete), (KeyboardKey.Backspace, ImGuiKey.Backspace), (KeyboardKey.Space, ImGuiKey.Space),
        (KeyboardKey.Enter, ImGuiKey.Enter), (KeyboardKey.Escape, ImGuiKey.Escape), (KeyboardKey.A, ImGuiKey.A),
        (KeyboardKey.C, ImGuiKey.C), (KeyboardKey.V, ImGuiKey.V), (KeyboardKey.X, ImGuiKey.X), (KeyboardKey.Z, ImGuiKey.Z),
        (KeyboardKey.LeftControl, ImGuiKey.ImGuiMod_Ctrl), (KeyboardKey.LeftShift, ImGuiKey.ImGuiMod_Shift),
    ];

    private static readonly List<Vertex> Corners = [];
    private static readonly List<int> Indices = [];
    private static Texture? _font;

    public static event Action? Layout;

    internal static bool WantsMouse => _font != null && Layout != null && ImGui.GetIO().WantCaptureMouse;

    internal static bool WantsKeys => _font != null && Layout != null && ImGui.GetIO().WantTextInput;

    internal static void Type(string text)
    {
        if (_font == null || Layout == null)
            return;
        foreach (Rune rune in text.EnumerateRunes())
            ImGui.GetIO().AddInputCharacter((uint)rune.Value);
    }

    /// <summary>Runs the panels and draws them; without a panel or a window it does nothing.</summary>
    internal static void Draw(IGraphics graphics)
    {
        if (Layout == null || graphics is not RaylibGraphics)
            return;
        _font ??= Open(graphics);
        FeedInput();
        ImGui.NewFrame();
        try
        {
            Layout.Invoke();
        }
        catch (Exception error)
        {
            Log.Error($"A developer panel failed: {error}");
        }
        ImGui.Render();
        Show(graphics, ImGui.GetDrawData());
    }

    internal static void Close()
    {
        if (_font == null)
            return;
        _font = null;
        ImGui.DestroyContext();
    }

    private static Texture Open(IGraphics graphics)
    {
        ImGui.CreateContext();
        ImGuiIOPtr io = ImGui.GetIO();
        ((ImGuiIO*)io.NativePtr)->IniFilename = null; // no file in the working folder
        if (SystemFonts.All.Count > 0)
        {
            ReadOnlySpan<byte> data = SystemFonts.All[0].Data;
            ImFontConfig* config = ImGuiNative.ImFontConfig_ImFontConfig();
            config->FontDataOwnedByAtlas = 0;
            fixed (byte* font = data)
            fixed (ushort* ranges = CharacterRanges())
            {
                io.Fonts.AddFontFromMemoryTTF((nint)font, data.Length, FontSize * 1.3f, config, (nint)ranges);
                io.Fonts.Build();
            }
            ImGuiNative.ImFontConfig_destroy(config);
        }
        io.Fonts.GetTexDataAsRGBA32(out byte* pixels, out int width, out int height);
        Texture texture = graphics.CreateTexture("panel font", width, height, new(pixels, width * height * 4));
        io.Fonts.SetTexID(1);
        io.Fonts.ClearTexData();
        return texture;
    }

    /// <summary>Latin letters, punctuation and the 3,755 characters of the first level of GB 2312, as pairs that end with 0.</summary>
    private static ushort[] CharacterRanges()
    {
        byte[] level = new byte[(0xD8 - 0xB0) * 94 * 2];
        for (int i = 0; i < level.Length; i += 2)
            (level[i], level[i + 1]) = ((byte)(0xB0 + i / 188), (byte)(0xA1 + i / 2 % 94));
        var ranges = new List<ushort> { 0x20, 0xFF, 0x2000, 0x206F, 0x3000, 0x30FF, 0xFF00, 0xFFEF };
        foreach (char character in CodePagesEncodingProvider.Instance.GetEncoding(936)!.GetString(level))
        {
            if (character is >= '\u4E00' and <= '\u9FFF')
                ranges.AddRange([character, character]);
        }
        return [.. ranges, 0];
    }

    private static void FeedInput()
    {
        ImGuiIOPtr io = ImGui.GetIO();
        io.DisplaySize = new(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        io.DeltaTime = Math.Max(Clock.UnscaledDeltaTime, 1e-4f);
        io.AddMousePosEvent(Raylib.GetMouseX(), Raylib.GetMouseY());
        for (int button = 0; button < 3; button++)
            io.AddMouseButtonEvent(button, Raylib.IsMouseButtonDown((MouseButton)button));
        Vector2 wheel = Raylib.GetMouseWheelMoveV();
        io.AddMouseWheelEvent(wheel.X, wheel.Y);
        foreach ((KeyboardKey key, ImGuiKey theirs) in Keys)
            io.AddKeyEvent(theirs, Raylib.IsKeyDown(key));
    }

    private static void Show(IGraphics graphics, ImDrawDataPtr data)
    {
        float height = graphics.Height;
        for (int n = 0; n < data.CmdListsCount; n++)
        {
            ImDrawListPtr list = data.CmdListsRange[n];
            var vertices = (ImDrawVert*)list.VtxBuffer.Data;
            ushort* indices = (ushort*)list.IdxBuffer.Data;
            Corners.Clear();
            for (int i = 0; i < list.VtxBuffer.Size; i++)
            {
                ImDrawVert v = vertices[i];
                Corners.Add(new(new(v.pos.X, height - v.pos.Y), new(v.uv.X, 1f - v.uv.Y), v.col));
            }
            for (int k = 0; k < list.CmdBuffer.Size; k++)
            {
                ImDrawCmdPtr command = list.CmdBuffer[k];
                Vector4 clip = command.ClipRect;
                Indices.Clear();
                for (uint i = 0; i < command.ElemCount; i++)
                    Indices.Add((int)(command.VtxOffset + indices[command.IdxOffset + i]));
                graphics.PushClip(new(clip.X, height - clip.W, clip.Z - clip.X, clip.W - clip.Y));
                graphics.DrawTriangles(_font!, CollectionsMarshal.AsSpan(Corners), CollectionsMarshal.AsSpan(Indices));
                graphics.PopClip();
            }
        }
    }
}
