using System.Numerics;

namespace Ombrel.Engine;

/// <summary>
/// A shader with its values, shared by all that is drawn with it. Each change of material starts a new batch:
/// values that differ from sprite to sprite belong into <see cref="Vertex.Effect"/>.
/// </summary>
public sealed class Material(Shader? shader = null)
{
    internal const string ColorName = "_Color";

    private readonly Dictionary<string, Vector4> _values = [];
    private readonly Dictionary<string, Texture> _textures = [];
    private Shader? _shader = shader;

    public Material(Material source) : this(source.Shader)
    {
        Blend = source.Blend;
        foreach ((string name, Vector4 value) in source._values)
            _values[name] = value;
        foreach ((string name, Texture texture) in source._textures)
            _textures[name] = texture;
    }

    /// <summary>null is the built-in shader.</summary>
    public Shader? Shader
    {
        get => _shader;
        set
        {
            if (_shader == value)
                return;
            Changing();
            _shader = value;
        }
    }

    public BlendMode Blend { get; set; }

    /// <summary>Multiplies everything that is drawn with it; also the value "_Color".</summary>
    public Color Color
    {
        get => _values.TryGetValue(ColorName, out Vector4 color) ? new(color.X, color.Y, color.Z, color.W) : Color.White;
        set => SetColor(ColorName, value);
    }

    /// <summary>Set while corners wait to be drawn with the present values; called before these change.</summary>
    internal Action? Waiting { get; set; }

    internal Dictionary<string, Vector4> Values => _values;

    internal Dictionary<string, Texture> Textures => _textures;

    /// <summary>It holds such a value, or its shader asks for one.</summary>
    public bool Has(string name) => _values.ContainsKey(name) || _shader?.Uniforms.Contains(name) == true;

    public float GetFloat(string name) => GetVector(name).X;

    public Vector4 GetVector(string name) => _values.GetValueOrDefault(name);

    public void SetFloat(string name, float value) => SetVector(name, new(value, 0, 0, 0));

    public void SetColor(string name, Color color) => SetVector(name, new(color.R, color.G, color.B, color.A));

    public void SetVector(string name, Vector4 value)
    {
        if (_values.TryGetValue(name, out Vector4 old) && old == value)
            return;
        Changing();
        _values[name] = value;
    }

    /// <summary>A picture besides the drawn one; the shader declares it as a sampler2D.</summary>
    public void SetTexture(string name, Texture? texture)
    {
        if (_textures.GetValueOrDefault(name) == texture)
            return;
        Changing();
        if (texture != null)
            _textures[name] = texture;
        else
            _textures.Remove(name);
    }

    private void Changing()
    {
        Action? waiting = Waiting;
        Waiting = null;
        waiting?.Invoke();
    }
}
