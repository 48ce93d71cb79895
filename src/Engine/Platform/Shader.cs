namespace Ombrel.Engine;

/// <summary>
/// How pixels of a <see cref="Material"/> come about: the body of a function in the shader language,
/// <c>vec4 shade(vec4 texel, vec4 tint, vec2 uv, vec3 effect)</c>, with straight alpha. <see cref="Declarations"/> holds its
/// uniforms; <c>picture</c> is the drawn texture.
/// </summary>
public sealed class Shader(string name, string declarations, string body)
{
    public string Name { get; } = name;
    public string Declarations { get; } = declarations;
    public string Body { get; } = body;
}
