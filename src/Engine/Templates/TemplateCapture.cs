/*
 * Copies a living tree of objects into an ObjectTemplate. Take makes two passes: AddNode gives
 * each object a number and stores its placement, then TakeComponent reads the stored members of
 * the components. TakeValue takes values apart recursively: pointers into the tree become node
 * numbers, containers and data classes become recipes, and the rest is kept as it is and shared by
 * the clones. A number in _numbers is the index of that object's node in _nodes.
 */
using System.Collections;

namespace Ombrel.Engine;

/// <summary>Makes a template of living objects, so that they can be cloned: placement and stored fields go along.</summary>
internal sealed class TemplateCapture
{
    private readonly List<TemplateNode> _nodes = [];
    private readonly Dictionary<SceneObject, int> _numbers = [];

    public static ObjectTemplate Take(SceneObject root)
    {
        var capture = new TemplateCapture();
        // The whole tree must be numbered before any component is read, since a field may point to
        // an object further down. Without its number that target would be stored as a constant,
        // and clones would point to the original. The root's parent -1 is not looked up when the
        // template is made.
        capture.AddNode(root, -1);
        foreach ((SceneObject source, int number) in capture._numbers)
            capture._nodes[number].Components = source.Components.Skip(1).Select(capture.TakeComponent).ToArray();
        return new(root.Path, capture._nodes.ToArray());
    }

    private void AddNode(SceneObject source, int parent)
    {
        Transform transform = source.Transform;
        var node = new TemplateNode
        {
            Name = source.Name, Tag = source.Tag, Layer = source.Layer, Active = source.ActiveSelf, Parent = parent,
            Position = transform.LocalPosition, Rotation = transform.LocalEulerAngles, Scale = transform.LocalScale,
            IsRect = transform is RectTransform,
        };
        if (transform is RectTransform rect)
        {
            node.Rect = StoredMember.Of(typeof(RectTransform))
                .Where(static member => !member.Name.StartsWith("Offset"))
                .Select(member => (member, (StoredValue)new StoredValue.Constant(member.Get(rect)))).ToArray();
        }
        // Taken before the node is added, the count is its index. Parents so get lower numbers
        // than their children, which MakeAsleep relies on when it looks up a parent's object. A
        // root with children A and B, and C below A, gives root 0, A 1, C 2, B 3.
        int number = _nodes.Count;
        _nodes.Add(node);
        _numbers.Add(source, number);
        foreach (Transform child in transform.Children)
            AddNode(child.SceneObject, number);
    }

    private TemplateComponent TakeComponent(Component component)
    {
        (StoredMember member, StoredValue)[] values = StoredMember.Of(component.GetType())
            .Select(member => (member, TakeValue(member.Get(component), member.Type))).ToArray();
        return new(component.GetType(), component.Enabled, values);
    }

    private StoredValue TakeValue(object? value, Type type)
    {
        // Order matters: pointers into the tree are caught first. A SceneObject field that points
        // outside of it finds no number and ends as a constant, so clones share that target.
        switch (value)
        {
            case SceneObject target when _numbers.TryGetValue(target, out int number):
                return new StoredValue.Reference(number, typeof(SceneObject), 0);
            case Component target when _numbers.TryGetValue(target.SceneObject, out int number):
                return new StoredValue.Reference(number, target.GetType(), PlaceAmongSameType(target));
            case Array array:
                return TakeSequence(array, type, type.GetElementType()!);
            case IList list when type.IsGenericType:
                return TakeSequence(list, type, type.GetGenericArguments()[0]);
            case IDictionary map when StoredValue.Map.TypesOf(type) is var (_, valueType):
                var entries = new List<(object, StoredValue)>();
                // Keys are strings or whole numbers here and can be kept as they are; only the
                // values need copying.
                foreach (DictionaryEntry entry in map)
                    entries.Add((entry.Key, TakeValue(entry.Value, valueType)));
                return new StoredValue.Map(type, entries.ToArray());
            case not null when IsRecord(type):
                // The declared type, not the value's own class, decides which members are read and
                // what is made.
                return new StoredValue.Record(type, StoredMember.Of(type)
                    .Select(member => (member, TakeValue(member.Get(value), member.Type))).ToArray());
            default:
                return new StoredValue.Constant(value);
        }
    }

    private StoredValue.Sequence TakeSequence(IList items, Type type, Type itemType)
    {
        var values = new StoredValue[items.Count];
        for (int i = 0; i < values.Length; i++)
            values[i] = TakeValue(items[i], itemType);
        return new(type, itemType, values);
    }

    private static int PlaceAmongSameType(Component component)
    {
        int place = 0;
        foreach (Component other in component.SceneObject.Components)
        {
            if (other == component)
                break;
            // Must count just as StoredValue.Reference.Make does, subclasses included. For the
            // second of two components of one class this gives 1, and Make passes over one match
            // before it answers.
            if (component.GetType().IsInstanceOfType(other))
                place++;
        }
        return place;
    }

    /// <summary>Data classes that belong to one component; assets and engine classes are shared instead.</summary>
    private static bool IsRecord(Type type) =>
        type.IsClass && type != typeof(string) && !typeof(EngineObject).IsAssignableFrom(type) && !typeof(Delegate).IsAssignableFrom(type)
        && type.Assembly != typeof(EngineObject).Assembly && !Content.CanRead(type) && type.GetConstructor(Type.EmptyTypes) != null;
}
