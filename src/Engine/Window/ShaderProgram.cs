using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Raylib_cs;

namespace Ombrel.Engine;

/// <summary>A shader as the graphics card runs it. Colours leave it with their alpha multiplied in.</summary>
internal sealed unsafe class ShaderProgram
{
    private const string VertexCode = """
        #version 330
        layout(location = 0) in vec2 position; layout(location = 1) in vec2 corner;
        layout(location = 2) in vec4 color; layout(location = 3) in vec3 values;
        uniform vec2 size; uniform vec4 materialColor;
        out vec2 uv; out vec4 tint; out vec3 effect;
        void main() {
            uv = corner; effect = values;
            vec4 c = color * materialColor; tint = vec4(c.rgb * c.a, c.a);
            gl_Position = vec4(position * 2.0 / size - 1.0, 0.0, 1.0);
        }
        """;

    private const string Head = """
        #version 330
        in vec2 uv; in vec4 tint; in vec3 effect; out vec4 result;
        uniform sampler2D picture;

        """;

    private const string Plain = "void main() { result = texture(picture, uv) * tint; ";

    private const string Effects = """
        void main() {
            vec4 c = texture(picture, uv) * tint;
            c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), effect.x);
            c.rgb = mix(c.rgb, vec3(c.a), effect.y);
            result = vec4(c.rgb, c.a * (1.0 - effect.z));

        """;

    private readonly Dictionary<string, (int Place, int Components)> _uniforms = [];
    private readonly string _declarations;
    private readonly int _size, _color;

    public uint Id { get; }

    private ShaderProgram(string name, string declarations, string code, bool masking)
    {
        _declarations = declarations;
        // In a mask transparent pixels leave no trace.
        code = Head + code + (masking ? "if (result.a < 0.01) discard; }" : "}");
        fixed (byte* vertex = Text(VertexCode), fragment = Text(code))
            Id = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
        if (Id == 0 || Id == Rlgl.GetShaderIdDefault())
        {
            Log.Error($"shader {name} doesn't compile; its sprites are drawn plain");
            Id = 0;
            return;
        }
        _size = Place("size");
        _color = Place("materialColor");
    }

    public static ShaderProgram BuiltIn(bool effects, bool masking) =>
        new(effects ? "effects" : "plain", "", effects ? Effects : Plain, masking);

    public static ShaderProgram Custom(Shader shader, bool masking) => new(shader.Name, shader.Declarations, $$"""
        {{shader.Declarations}}
        vec4 shade(vec4 texel, vec4 tint, vec2 uv, vec3 effect) {
        {{shader.Body}}
        }
        vec4 straight(vec4 c) { return c.a > 0.0 ? vec4(c.rgb / c.a, c.a) : c; }
        void main() {
            vec4 c = shade(straight(texture(picture, uv)), straight(tint), uv, effect);
            result = vec4(c.rgb * c.a, c.a);

        """, masking);

    public void Use(int width, int height, Material? material)
    {
        Rlgl.EnableShader(Id);
        var size = new Vector2(width, height);
        Rlgl.SetUniform(_size, &size, (int)ShaderUniformDataType.Vec2, 1);
        // A shader that asks for the colour uses it in its own way.
        Color color = material == null || material.Shader?.Uniforms.Contains(Material.ColorName) == true ? Color.White : material.Color;
        Rlgl.SetUniform(_color, &color, (int)ShaderUniformDataType.Vec4, 1);
        if (material == null)
            return;
        ClearValues();
        SetValues(Shader.Globals);
        SetValues(material.Values);
        int slot = 0;
        foreach ((string name, Texture texture) in material.Textures)
        {
            if (Find(name).Place is var place && (place < 0 || texture.Released))
                continue;
            slot++;
            Rlgl.ActiveTextureSlot(slot);
            Rlgl.EnableTexture(((WindowTexture)texture).Id);
            Rlgl.SetUniform(place, &slot, (int)ShaderUniformDataType.Sampler2D, 1);
        }
    }

    /// <summary>The program still holds those of the material before.</summary>
    private void ClearValues()
    {
        Vector4 zero = default;
        foreach ((int place, int components) in _uniforms.Values)
        {
            if (place >= 0 && components > 0)
                Rlgl.SetUniform(place, &zero, (int)ShaderUniformDataType.Float + components - 1, 1);
        }
    }

    private void SetValues(Dictionary<string, Vector4> values)
    {
        foreach ((string name, Vector4 value) in values)
        {
            (int Place, int Components) uniform = Find(name);
            if (uniform.Place < 0 || uniform.Components == 0)
                continue;
            Vector4 copy = value;
            Rlgl.SetUniform(uniform.Place, &copy, (int)ShaderUniformDataType.Float + uniform.Components - 1, 1);
        }
    }

    private (int Place, int Components) Find(string name)
    {
        if (!_uniforms.TryGetValue(name, out (int Place, int Components) uniform))
            _uniforms[name] = uniform = (Place(name), Components(name));
        return uniform;
    }

    public void Free()
    {
        if (Id != 0)
            Rlgl.UnloadShaderProgram(Id);
    }

    private int Place(string name)
    {
        fixed (byte* text = Text(name))
            return Rlgl.GetLocationUniform(Id, (sbyte*)text);
    }

    /// <summary>Materials keep four numbers for each value; the declaration tells how many of them it takes. 0 is a picture.</summary>
    private int Components(string name)
    {
        Match found = System.Text.RegularExpressions.Regex.Match(_declarations, @"uniform\s+(float|vec[234])\s+" + name + @"\b");
        if (!found.Success)
            return 0;
        return found.Groups[1].Value == "float" ? 1 : found.Groups[1].Value[3] - '0';
    }

    private static byte[] Text(string text) => Encoding.UTF8.GetBytes(text + "\0");
}
