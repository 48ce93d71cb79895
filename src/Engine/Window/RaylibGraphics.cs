using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>
/// Collects corners and hands them to the graphics card whenever texture, material, clipping or mask change.
/// The window library's own batch stays empty.
/// </summary>
internal sealed unsafe class RaylibGraphics : IGraphics
{
    private const int MaxQuads = 4096;

    private readonly Vertex[] _corners = new Vertex[MaxQuads * 4];
    /// <summary>Doesn't keep them from being forgotten.</summary>
    private readonly ConditionalWeakTable<WindowTexture, object?> _textures = [];

    /// <summary>Pictures on the card that nobody shows, the oldest first: fetched ones, and released ones that the next battle may want again.</summary>
    private readonly List<(PictureSource Source, int Width, int Height, uint Id)> _resting = [];
    private const long MostResting = 128 << 20;

    private const int BytesPerStep = 1 << 20;

    private readonly Dictionary<string, ShaderProgram?[]> _programs = [];
    private readonly ShaderProgram?[] _builtIn = new ShaderProgram?[4];
    private readonly Stack<Rect> _clips = new();
    private readonly uint _vertexArray, _vertexBuffer, _indexBuffer;
    private readonly int _thread = Environment.CurrentManagedThreadId;

    private readonly Action _flush;
    private int _count;
    private WindowTexture? _texture, _target;
    private Material? _batchMaterial;
    private BlendMode _batchBlend;
    private bool _effects, _masking, _plainTransform = true;
    private int _maskLevel;
    private Matrix3x2 _transform = Matrix3x2.Identity;

    public RaylibGraphics()
    {
        Gl.Load();
        // Here and not in each frame, for textures may be drawn into before the first one.
        Gl.Switch(Gl.CullFace, false);
        Gl.Switch(Gl.Blend, true);
        _flush = Flush;
        _vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_vertexArray);
        _vertexBuffer = Rlgl.LoadVertexBuffer(null, _corners.Length * sizeof(Vertex), true);
        Attribute(0, 2, 0x1406, false, 0);
        Attribute(1, 2, 0x1406, false, 8);
        Attribute(2, 4, 0x1401, true, 16);
        Attribute(3, 3, 0x1406, false, 20);
        ushort[] indices = new ushort[MaxQuads * 6];
        for (int quad = 0; quad < MaxQuads; quad++)
        {
            int at = quad * 6, corner = quad * 4;
            (indices[at], indices[at + 1], indices[at + 2]) = ((ushort)corner, (ushort)(corner + 1), (ushort)(corner + 2));
            (indices[at + 3], indices[at + 4], indices[at + 5]) = ((ushort)corner, (ushort)(corner + 2), (ushort)(corner + 3));
        }
        fixed (ushort* data = indices)
            _indexBuffer = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
        White = CreateTexture("white", 1, 1, [255, 255, 255, 255]);
    }

    private static void Attribute(uint place, int components, int type, bool normalized, int offset)
    {
        Rlgl.SetVertexAttribute(place, components, type, normalized, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(place);
    }

    public int Width => _target?.Width ?? Raylib.GetScreenWidth();
    public int Height => _target?.Height ?? Raylib.GetScreenHeight();
    public Texture White { get; }
    public Material? Material { get; set; }
    public int QuadCount { get; private set; }

    /// <summary>Times the graphics card was called since the frame began.</summary>
    public int BatchCount { get; private set; }

    public Matrix3x2 Transform
    {
        get => _transform;
        set
        {
            _transform = value;
            _plainTransform = value.IsIdentity;
        }
    }

    public Texture CreateTexture(string name, int width, int height, ReadOnlySpan<byte> rgba)
    {
        if (rgba.Length < width * height * 4)
            throw new ArgumentException($"texture {name}: {rgba.Length} bytes for {width} x {height} pixels");
        using var pixels = new TexturePixels(width, height, rgba);
        WindowTexture texture = Keep(new(this, name, width, height));
        pixels.Fill(texture.Id, 0, height);
        return texture;
    }

    public Texture? LoadTexture(string name, ReadOnlySpan<byte> file)
    {
        var source = new PictureSource(name, file);
        if (Find(source) < 0)
        {
            using var pixels = TexturePixels.Read(name, file);
            if (pixels == null)
                return null;
            foreach (bool _ in Place(source, pixels))
            {
            }
        }
        int at = Find(source);
        (PictureSource _, int width, int height, uint id) = _resting[at];
        _resting.RemoveAt(at);
        return Keep(new(this, name, width, height, id: id) { Source = source });
    }

    public IEnumerator<Task?> Fetch(string name, Func<byte[]> read)
    {
        PictureSource source = default;
        byte[]? file = null;
        TexturePixels? pixels = null;
        yield return Task.Run(() => source = new(name, file = read()));
        if (file == null || Find(source) >= 0)
            yield break;
        yield return Task.Run(() => pixels = TexturePixels.Read(name, file));
        using TexturePixels? end = pixels;
        if (pixels == null || Find(source) >= 0)
            yield break;
        foreach (bool _ in Place(source, pixels))
            yield return null;
    }

    private int Find(PictureSource source) => _resting.FindIndex(picture => picture.Source == source);

    /// <summary>In steps that are short enough for a frame that is seen.</summary>
    private IEnumerable<bool> Place(PictureSource source, TexturePixels pixels)
    {
        uint id = WindowTexture.MakeRoom(pixels.Width, pixels.Height);
        int rows = Math.Max(1, BytesPerStep / 4 / pixels.Width);
        for (int y = 0; y < pixels.Height; y += rows)
        {
            pixels.Fill(id, y, Math.Min(rows, pixels.Height - y));
            yield return true;
        }
        Rest(source, pixels.Width, pixels.Height, id);
    }

    private void Rest(PictureSource source, int width, int height, uint id)
    {
        _resting.Add((source, width, height, id));
        while (_resting.Count > 1 && _resting.Sum(picture => 4L * picture.Width * picture.Height) > MostResting)
        {
            Rlgl.UnloadTexture(_resting[0].Id);
            _resting.RemoveAt(0);
        }
    }

    public Texture CreateTarget(string name, int width, int height)
    {
        Flush();
        WindowTexture texture = Keep(new(this, name, Math.Max(1, width), Math.Max(1, height), target: true));
        BindTarget();
        return texture;
    }

    private WindowTexture Keep(WindowTexture texture)
    {
        _textures.Add(texture, null);
        return texture;
    }

    public void Release(WindowTexture texture)
    {
        if (Environment.CurrentManagedThreadId != _thread)
            throw new InvalidOperationException($"texture {texture.Name} released on another thread");
        if (!_textures.Remove(texture))
            return; // the window is closed already
        Flush();
        if (_target == texture)
            SetTarget(null);
        if (_texture == texture)
            _texture = null;
        if (texture.Source is { } source)
            Rest(source, texture.Width, texture.Height, texture.Id);
        else
            texture.Free();
    }

    public void BeginFrame(Color background)
    {
        Raylib.BeginDrawing();
        QuadCount = BatchCount = 0;
        Material = null;
        SetTarget(null);
        Clear(background);
    }

    public void EndFrame()
    {
        SetTarget(null);
        Raylib.EndDrawing();
    }

    public void SetTarget(Texture? target)
    {
        Flush();
        _target = (WindowTexture?)target;
        Transform = Matrix3x2.Identity;
        _clips.Clear();
        _maskLevel = 0;
        _masking = false;
        Gl.Switch(Gl.ScissorTest, false);
        Gl.Switch(Gl.StencilTest, false);
        Gl.WriteColor(true);
        BindTarget();
    }

    private void BindTarget()
    {
        if (_target == null)
        {
            Rlgl.DisableFramebuffer();
            Rlgl.Viewport(0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
            return;
        }
        Rlgl.EnableFramebuffer(_target.Framebuffer);
        Rlgl.Viewport(0, 0, _target.Width, _target.Height);
    }

    public void Clear(Color color)
    {
        Flush();
        Gl.ClearColor(color);
        Gl.Clear(Gl.ColorBuffer);
    }

    public void DrawQuads(Texture texture, ReadOnlySpan<Vertex> corners)
    {
        QuadCount += corners.Length / 4;
        while (corners.Length > 0)
        {
            Prepare(texture, 4);
            int taken = Math.Min(corners.Length, _corners.Length - _count);
            Append(corners[..taken]);
            corners = corners[taken..];
        }
    }

    public void DrawTriangles(Texture texture, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> indices)
    {
        QuadCount += indices.Length / 3;
        Span<Vertex> quad = stackalloc Vertex[4];
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            quad[0] = corners[indices[i]];
            quad[1] = corners[indices[i + 1]];
            quad[2] = quad[3] = corners[indices[i + 2]];
            Prepare(texture, 4);
            Append(quad);
        }
    }

    private void Prepare(Texture texture, int room)
    {
        var own = (WindowTexture)texture;
        BlendMode blend = Material?.Blend ?? BlendMode.Alpha;
        if (own != _texture || Material != _batchMaterial || blend != _batchBlend
            || _count + room > _corners.Length)
        {
            Flush();
        }
        (_texture, _batchMaterial, _batchBlend) = (own, Material, blend);
        if (Material != null)
            Material.Waiting = _flush;
    }

    private void Append(ReadOnlySpan<Vertex> corners)
    {
        Span<Vertex> to = _corners.AsSpan(_count, corners.Length);
        corners.CopyTo(to);
        if (!_plainTransform)
        {
            foreach (ref Vertex corner in to)
                corner.Position = Vector2.Transform(corner.Position, _transform);
        }
        if (!_effects)
        {
            for (int i = 0; i < to.Length; i += 4)
                _effects |= to[i].Effect != Vector3.Zero;
        }
        _count += corners.Length;
    }

    /// <summary>Draws what has been collected.</summary>
    public void Flush()
    {
        if (_count == 0)
            return;
        int count = _count;
        bool effects = _effects;
        _count = 0;
        _effects = false;
        if (_batchMaterial != null)
            _batchMaterial.Waiting = null;
        if (_texture == null || _texture.Released)
            return;

        BatchCount++;
        Program(_batchMaterial?.Shader, effects).Use(Width, Height, _batchMaterial);
        SetBlend(_batchBlend);
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(_texture.Id);
        Rlgl.EnableVertexArray(_vertexArray);
        fixed (Vertex* data = _corners)
            Rlgl.UpdateVertexBuffer(_vertexBuffer, data, count * sizeof(Vertex), 0);
        Rlgl.DrawVertexArrayElements(0, count / 4 * 6, null);
        Rlgl.DisableVertexArray();
    }

    private static void SetBlend(BlendMode mode)
    {
        switch (mode)
        {
            case BlendMode.Additive: Gl.BlendFactors(Gl.One, Gl.One); break;
            case BlendMode.Multiply: Gl.BlendFactors(Gl.TargetColor, Gl.OneMinusSourceAlpha); break;
            case BlendMode.Replace: Gl.BlendFactors(Gl.One, Gl.Zero); break;
            case BlendMode.SoftMask: Gl.BlendFactors(Gl.Zero, Gl.SourceAlpha); break;
            default: Gl.BlendFactors(Gl.One, Gl.OneMinusSourceAlpha); break;
        }
    }

    private ShaderProgram Program(Shader? shader, bool effects)
    {
        if (shader != null)
        {
            if (!_programs.TryGetValue(shader.Name, out ShaderProgram?[]? variants))
                _programs[shader.Name] = variants = new ShaderProgram?[2];
            ShaderProgram custom = variants[_masking ? 1 : 0] ??= ShaderProgram.Custom(shader, _masking);
            if (custom.Id != 0)
                return custom;
        }
        return _builtIn[(_masking ? 1 : 0) + (effects ? 2 : 0)] ??= ShaderProgram.BuiltIn(effects, _masking);
    }

    public void PushClip(Rect pixels)
    {
        if (_clips.TryPeek(out Rect outer))
        {
            float x = Math.Max(outer.X, pixels.X), y = Math.Max(outer.Y, pixels.Y);
            pixels = new(x, y, Math.Max(0, Math.Min(outer.XMax, pixels.XMax) - x), Math.Max(0, Math.Min(outer.YMax, pixels.YMax) - y));
        }
        _clips.Push(pixels);
        ApplyClip();
    }

    public void PopClip()
    {
        _clips.Pop();
        ApplyClip();
    }

    private void ApplyClip()
    {
        Flush();
        Gl.Switch(Gl.ScissorTest, _clips.Count > 0);
        if (!_clips.TryPeek(out Rect clip))
            return;
        float scale = _target != null ? 1f : (float)Raylib.GetRenderWidth() / Math.Max(1, Raylib.GetScreenWidth());
        int x = (int)MathF.Round(clip.X * scale), y = (int)MathF.Round(clip.Y * scale);
        Rlgl.Scissor(x, y, Math.Max(0, (int)MathF.Round(clip.XMax * scale) - x), Math.Max(0, (int)MathF.Round(clip.YMax * scale) - y));
    }

    public void PushMask()
    {
        Flush();
        if (_maskLevel == 0)
        {
            Gl.Switch(Gl.StencilTest, true);
            Gl.Clear(Gl.StencilBuffer);
        }
        _masking = true;
        Gl.WriteColor(false);
        Gl.Stencil(Gl.Equal, _maskLevel, Gl.Increase);
    }

    public void UseMask()
    {
        Flush();
        _masking = false;
        Gl.WriteColor(true);
        Gl.Stencil(Gl.Equal, ++_maskLevel, Gl.Keep);
    }

    public void PopMask()
    {
        if (_maskLevel == 0)
            throw new InvalidOperationException("no mask to end");
        Flush();
        if (--_maskLevel == 0)
        {
            Gl.Switch(Gl.StencilTest, false);
            return;
        }
        LowerMaskTo(_maskLevel);
        Gl.Stencil(Gl.Equal, _maskLevel, Gl.Keep);
    }

    private void LowerMaskTo(int level)
    {
        Gl.WriteColor(false);
        Gl.Stencil(Gl.Less, level, Gl.Replace);
        (Matrix3x2 transform, Material? material) = (Transform, Material);
        (Transform, Material) = (Matrix3x2.Identity, null);
        this.DrawRect(White, new(0, 0, Width, Height), Color.White);
        Flush();
        (Transform, Material) = (transform, material);
        Gl.WriteColor(true);
    }

    public Picture Capture()
    {
        Flush();
        int width = _target?.Width ?? Raylib.GetRenderWidth(), height = _target?.Height ?? Raylib.GetRenderHeight();
        byte[] rows = new byte[width * height * 4];
        Gl.ReadPixels(width, height, rows);
        byte[] rgba = new byte[rows.Length];
        int row = width * 4;
        for (int y = 0; y < height; y++)
            rows.AsSpan((height - 1 - y) * row, row).CopyTo(rgba.AsSpan(y * row));
        for (int i = 0; i < rgba.Length; i += 4)
        {
            int alpha = rgba[i + 3];
            if (alpha == 255)
                continue;
            if (_target == null)
            {
                rgba[i + 3] = 255;
            }
            else if (alpha > 0)
            {
                for (int k = i; k < i + 3; k++)
                    rgba[k] = (byte)Math.Min(255, rgba[k] * 255 / alpha);
            }
        }
        return new(width, height, rgba);
    }

    /// <summary>Before the window closes; textures still held elsewhere count as released afterwards.</summary>
    public void Free()
    {
        foreach ((WindowTexture texture, object? _) in _textures.ToArray())
            texture.Dispose();
        foreach ((PictureSource Source, int Width, int Height, uint Id) picture in _resting)
            Rlgl.UnloadTexture(picture.Id);
        _resting.Clear();
        foreach (ShaderProgram?[] variants in _programs.Values)
        {
            foreach (ShaderProgram? program in variants)
                program?.Free();
        }
        foreach (ShaderProgram? program in _builtIn)
            program?.Free();
        Rlgl.UnloadVertexArray(_vertexArray);
        Rlgl.UnloadVertexBuffer(_vertexBuffer);
        Rlgl.UnloadVertexBuffer(_indexBuffer);
    }
}
