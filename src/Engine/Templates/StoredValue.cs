using System.Collections;

namespace Ombrel.Engine;

/// <summary>A value as a template keeps it: made anew for each instance where instances could change it.</summary>
internal abstract class StoredValue
{
    /// <param name="objects">The instance's objects by node number; null outside of templates.</param>
    public abstract object? Make(SceneObject[]? objects);

    /// <summary>Numbers, texts and assets, which all instances share.</summary>
    public sealed class Constant(object? value) : StoredValue
    {
        public override object? Make(SceneObject[]? objects) => value;
    }

    /// <summary>An object of the same instance, or a component on it.</summary>
    public sealed class Reference(int node, Type type, int place) : StoredValue
    {
        public override object? Make(SceneObject[]? objects)
        {
            SceneObject target = objects![node];
            if (type == typeof(SceneObject))
                return target;
            int left = place;
            foreach (Component component in target.Components)
            {
                if (type.IsInstanceOfType(component) && left-- == 0)
                    return component;
            }
            return null;
        }
    }

    public sealed class Sequence(Type type, Type itemType, StoredValue[] items) : StoredValue
    {
        public override object Make(SceneObject[]? objects)
        {
            var array = Array.CreateInstance(itemType, items.Length);
            for (int i = 0; i < items.Length; i++)
                array.SetValue(items[i].Make(objects), i);
            return type.IsArray ? array : Activator.CreateInstance(type, array)!;
        }
    }

    public sealed class Map(Type type, (object Key, StoredValue Value)[] entries) : StoredValue
    {
        /// <summary>What a dictionary class holds; null for any other type, and for keys that are no texts or whole numbers.</summary>
        public static (Type Key, Type Value)? TypesOf(Type type)
        {
            if (type.IsAbstract || !typeof(IDictionary).IsAssignableFrom(type))
                return null;
            Type? face = Array.Find(type.GetInterfaces(), static face => face.IsGenericType && face.GetGenericTypeDefinition() == typeof(IDictionary<,>));
            return face?.GetGenericArguments() is [var key, var value] && (key == typeof(string) || key == typeof(int)) ? (key, value) : null;
        }

        public override object Make(SceneObject[]? objects)
        {
            var map = (IDictionary)Activator.CreateInstance(type)!;
            foreach ((object key, StoredValue value) in entries)
                map[key] = value.Make(objects);
            return map;
        }
    }

    public sealed class Record(Type type, (StoredMember Member, StoredValue Value)[] members) : StoredValue
    {
        public override object Make(SceneObject[]? objects)
        {
            object record = Activator.CreateInstance(type, nonPublic: true)!;
            foreach ((StoredMember member, StoredValue value) in members)
                member.Set(record, value.Make(objects));
            return record;
        }
    }
}
