using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>Reads one template file. What is wrong in it is logged and left out; the rest still works.</summary>
internal sealed class TemplateReader
{
    private readonly string _file;
    private readonly List<TemplateNode> _nodes = [];
    private readonly List<JsonElement> _sources = [];
    private readonly StoredReader _values;

    public TemplateReader(string file)
    {
        _file = file;
        _values = new(file, FindReference);
    }

    public ObjectTemplate? Read(JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Object)
        {
            Log.Error($"{_file}: a template is an object");
            return null;
        }
        ReadNode(json, -1);
        // References look through the whole tree, so its components come second, and their types before their fields.
        for (int i = 0; i < _nodes.Count; i++)
            _nodes[i].Components = ReadComponentTypes(i);
        for (int i = 0; i < _nodes.Count; i++)
            _nodes[i].Components = ReadComponents(i);
        return new(_file, _nodes.ToArray());
    }

    private void ReadNode(JsonElement json, int parent)
    {
        var node = new TemplateNode { Parent = parent, Name = Path.GetFileNameWithoutExtension(_file) };
        if (json.TryGetProperty("name", out JsonElement name) && name.ValueKind == JsonValueKind.String)
            node.Name = name.GetString()!;
        if (parent >= 0)
        {
            node.Layer = _nodes[parent].Layer;
            node.Path = _nodes[parent].Path.Length == 0 ? node.Name : $"{_nodes[parent].Path}/{node.Name}";
        }
        int index = _nodes.Count;
        _nodes.Add(node);
        _sources.Add(json);
        foreach (JsonProperty entry in json.EnumerateObject())
            ReadEntry(node, entry);
        if (!json.TryGetProperty("children", out JsonElement children))
            return;
        foreach (JsonElement child in Items(children, node, "children"))
            ReadNode(child, index);
    }

    private void ReadEntry(TemplateNode node, JsonProperty entry)
    {
        switch (entry.Name)
        {
            case "name" or "components" or "children": break;
            case "tag": node.Tag = Value(node, entry, node.Tag); break;
            case "active": node.Active = Value(node, entry, true); break;
            case "position": node.Position = Value(node, entry, node.Position); break;
            case "rotation": node.Rotation = Value(node, entry, node.Rotation); break;
            case "scale": node.Scale = Value(node, entry, node.Scale); break;
            case "layer": node.Layer = ReadLayer(node, entry); break;
            case "rect":
                node.IsRect = true;
                if (entry.Value.ValueKind == JsonValueKind.Object)
                    node.Rect = _values.ReadMembers(entry.Value.EnumerateObject(), typeof(RectTransform), Place(node, "rect"));
                break;
            default: _values.Fail(Place(node, entry.Name), "objects have no such entry"); break;
        }
    }

    private int ReadLayer(TemplateNode node, JsonProperty entry)
    {
        int layer = entry.Value.ValueKind == JsonValueKind.String
            ? SceneLayers.ByName(entry.Value.GetString()!)
            : Value(node, entry, node.Layer);
        if (layer is >= 0 and < 32)
            return layer;
        _values.Fail(Place(node, "layer"), $"there is no layer {entry.Value.GetRawText()}");
        return node.Layer;
    }

    private TemplateComponent[] ReadComponentTypes(int index)
    {
        var components = new List<TemplateComponent>();
        foreach ((JsonElement _, Type type) in ComponentsOf(index, report: true))
        {
            components.Add(new(type, true, []));
            _nodes[index].IsRect |= typeof(RectComponent).IsAssignableFrom(type);
        }
        return components.ToArray();
    }

    private TemplateComponent[] ReadComponents(int index)
    {
        var components = new List<TemplateComponent>();
        foreach ((JsonElement json, Type type) in ComponentsOf(index, report: false))
        {
            string place = Place(_nodes[index], type.Name);
            bool enabled = !json.TryGetProperty("enabled", out JsonElement flag) || flag.ValueKind != JsonValueKind.False;
            IEnumerable<JsonProperty> fields = json.EnumerateObject().Where(static entry => entry.Name is not ("type" or "enabled"));
            components.Add(new(type, enabled, _values.ReadMembers(fields, type, place)));
        }
        return components.ToArray();
    }

    private IEnumerable<(JsonElement Json, Type Type)> ComponentsOf(int index, bool report)
    {
        if (!_sources[index].TryGetProperty("components", out JsonElement list))
            yield break;
        foreach (JsonElement json in Items(list, _nodes[index], "components"))
        {
            string name = json.TryGetProperty("type", out JsonElement type) && type.ValueKind == JsonValueKind.String ? type.GetString()! : "";
            if (ComponentRegistry.Find(name) is { } found && !typeof(Transform).IsAssignableFrom(found))
                yield return (json, found);
            else if (report)
                _values.Fail(Place(_nodes[index], "components"), $"there is no component type \"{name}\"");
        }
    }

    private StoredValue.Reference? FindReference(string path, Type type)
    {
        if (path == ".")
            path = "";
        int index = _nodes.FindIndex(node => node.Path == path);
        if (index < 0)
            return null;
        bool exists = type == typeof(SceneObject) || type.IsAssignableFrom(typeof(Transform))
            || (type == typeof(RectTransform) && _nodes[index].IsRect)
            || _nodes[index].Components.Any(component => type.IsAssignableFrom(component.Type));
        return exists ? new(index, type, 0) : null;
    }

    private IEnumerable<JsonElement> Items(JsonElement list, TemplateNode node, string what)
    {
        if (list.ValueKind == JsonValueKind.Array)
            return list.EnumerateArray().Where(static item => item.ValueKind == JsonValueKind.Object);
        _values.Fail(Place(node, what), "is no list");
        return [];
    }

    private T Value<T>(TemplateNode node, JsonProperty entry, T fallback) =>
        _values.Read(entry.Value, typeof(T), Place(node, entry.Name))?.Make(null) is T value ? value : fallback;

    private static string Place(TemplateNode node, string what) => node.Path.Length == 0 ? $"{node.Name}: {what}" : $"{node.Path}: {what}";
}
