using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>The objects of a scene: <code>{ "objects": [ { "name": "MainCamera", ... } ] }</code>, each as in <see cref="ObjectTemplate"/>.</summary>
internal sealed class SceneFile(ObjectTemplate[] objects)
{
    public ObjectTemplate[] Objects { get; } = objects;

    /// <summary>"8103" and "Res/Scene/8103" are both Assets/Res/Scene/8103.scene.</summary>
    public static string AddressOf(string name) =>
        name.StartsWith("Res/", StringComparison.Ordinal) ? $"Assets/{name}.scene" : $"{Content.AddressPrefix}Scene/{name}.scene";

    public static SceneFile Read(string address, JsonElement json)
    {
        var objects = new List<ObjectTemplate>();
        if (json.ValueKind == JsonValueKind.Object && json.TryGetProperty("objects", out JsonElement list) && list.ValueKind == JsonValueKind.Array)
        {
            foreach (JsonElement entry in list.EnumerateArray())
            {
                if (ObjectTemplate.Read(address, entry) is { } template)
                    objects.Add(template);
            }
        }
        else
        {
            Log.Error($"{address}: a scene has a list \"objects\"");
        }
        return new(objects.ToArray());
    }
}
