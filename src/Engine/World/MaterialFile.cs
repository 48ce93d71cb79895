using System.Numerics;
using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>A material as a file: <code>{ "shader": "Grey", "blend": "Additive", "floats": { "_Power": 2 }, "vectors": { } }</code></summary>
internal sealed class MaterialFile
{
    public string Shader = "";
    public BlendMode Blend;
    public Dictionary<string, float> Floats = [];
    public Dictionary<string, Vector4> Vectors = [];

    public static Material Read(string address, JsonElement json)
    {
        MaterialFile file = StoredReader.ReadRecord<MaterialFile>(address, json);
        var material = new Material(file.Shader.Length == 0 ? null : Content.Load<Shader>(file.Shader)) { Blend = file.Blend };
        foreach ((string name, float value) in file.Floats)
            material.SetFloat(name, value);
        foreach ((string name, Vector4 value) in file.Vectors)
            material.SetVector(name, value);
        return material;
    }
}
