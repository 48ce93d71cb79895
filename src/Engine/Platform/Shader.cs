using System.Numerics;
using System.Text.RegularExpressions;

namespace Ombrel.Engine;

/// <summary>
/// How pixels of a <see cref="Material"/> come about: the body of a function in the shader language,
/// <c>vec4 shade(vec4 texel, vec4 tint, vec2 uv, vec3 effect)</c>, with straight alpha. <see cref="Declarations"/> holds its
/// uniforms; <c>picture</c> is the drawn texture.
/// </summary>
public sealed partial class Shader(string name, string declarations, string body)
{
    /// <summary>Values that every shader which declares them gets, whatever its material.</summary>
    internal static Dictionary<string, Vector4> Globals { get; } = [];

    public string Name { get; } = name;
    public string Declarations { get; } = declarations;
    public string Body { get; } = body;

    /// <summary>Names of the values that it takes from its material.</summary>
    internal HashSet<string> Uniforms { get; } = [.. UniformName().Matches(declarations).Select(static match => match.Groups[1].Value)];

    public static void SetGlobalFloat(string name, float value) => Globals[name] = new(value, 0, 0, 0);

    [GeneratedRegex(@"\buniform\s+\w+\s+(\w+)")]
    private static partial Regex UniformName();
}
