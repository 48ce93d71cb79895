using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>
/// A tree of objects and components, read once and made as often as needed. Its file:
/// <code>
/// { "name": "Archer", "layer": "Scene", "position": [0, 0, 0], "rotation": [90, 0, 0], "scale": 1,
///   "components": [ { "type": "SpriteRenderer", "sprite": "Archer.sheet#idle0" } ],
///   "children": [ { "name": "Foot" } ] }
/// </code>
/// "rect" makes a rectangle: <code>"rect": { "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0] }</code>
/// Fields that point to objects or components hold a path below the template's root ("" is the root itself), all others values
/// or asset addresses; addresses without "Assets/Res/" start at the template's own folder.
/// </summary>
public sealed class ObjectTemplate
{
    private readonly TemplateNode[] _nodes;
    private bool _checkedForGaps;

    internal ObjectTemplate(string address, TemplateNode[] nodes) => (Address, _nodes) = (address, nodes);

    public string Address { get; }

    public string Name => _nodes[0].Name;

    /// <summary>The template's own placement holds below the parent. All its active components live when this returns.</summary>
    public SceneObject Instantiate(Transform? parent = null)
    {
        SceneObject made = MakeAsleep(parent, SceneManager.SceneOf(parent));
        made.WakeUp();
        return made;
    }

    internal SceneObject MakeAsleep(Transform? parent, Scene scene)
    {
        var objects = new SceneObject[_nodes.Length];
        for (int i = 0; i < _nodes.Length; i++)
            objects[i] = _nodes[i].MakeObject(i == 0 ? parent : objects[_nodes[i].Parent].Transform, scene, asleep: i == 0);
        for (int i = 0; i < _nodes.Length; i++)
            _nodes[i].MakeComponents(objects[i]);
        for (int i = 0; i < _nodes.Length; i++)
            _nodes[i].Fill(objects[i], objects);
        if (!_checkedForGaps)
            ReportGaps(objects);
        return objects[0];
    }

    internal static ObjectTemplate? Read(string address, JsonElement json) => new TemplateReader(address).Read(json);

    /// <summary>Fields that need a value and got none: once for each template.</summary>
    private void ReportGaps(SceneObject[] objects)
    {
        _checkedForGaps = true;
        for (int i = 0; i < _nodes.Length; i++)
            _nodes[i].ReportGaps(Address, objects[i]);
    }
}
