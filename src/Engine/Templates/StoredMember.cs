/*
 * Gives fields and properties one face, so that values can be read and written by reflection
 * without asking which of the two is behind them. Of collects a type's members on the first call
 * and keeps them in Known. Find and List both go through Of, so the names that List offers belong
 * to the same members that Find searches.
 */
using System.Reflection;
using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>A field or property that files can fill.</summary>
internal sealed class StoredMember
{
    private static readonly Dictionary<Type, StoredMember[]> Known = [];
    private static readonly NullabilityInfoContext Nullability = new();

    private readonly FieldInfo? _field;
    private readonly PropertyInfo? _property;

    private StoredMember(FieldInfo field)
    {
        _field = field;
        (Name, Type) = (field.Name, field.FieldType);
        // A value type can't hold null, so it is not required, and neither is a float?. A string
        // counts and a string? doesn't; code compiled without nullable annotations gives an
        // unknown state and counts as not required.
        IsRequired = !Type.IsValueType && Nullability.Create(field).WriteState == NullabilityState.NotNull;
    }

    private StoredMember(PropertyInfo property)
    {
        _property = property;
        (Name, Type) = (property.Name, property.PropertyType);
        IsRequired = !Type.IsValueType && Nullability.Create(property).WriteState == NullabilityState.NotNull;
    }

    public string Name { get; }

    public Type Type { get; }

    /// <summary>Its declared type has no room for null.</summary>
    public bool IsRequired { get; }

    public void Set(object owner, object? value)
    {
        if (_field != null)
            _field.SetValue(owner, value);
        else
            _property!.SetValue(owner, value);
    }

    public object? Get(object owner) => _field != null ? _field.GetValue(owner) : _property!.GetValue(owner);

    /// <summary>Base classes first, each in the order in which it declares them.</summary>
    public static StoredMember[] Of(Type type)
    {
        if (!Known.TryGetValue(type, out StoredMember[]? members))
            Known[type] = members = Collect(type);
        return members;
    }

    /// <summary>By exact name, else without its '_' or 'm_' and whatever the case of its letters.</summary>
    public static StoredMember? Find(Type type, string name)
    {
        StoredMember[] members = Of(type);
        foreach (StoredMember member in members)
        {
            if (member.Name == name)
                return member;
        }
        // The loose search runs only after the exact one has failed for all members. With _speed
        // declared before speed, "speed" still finds the second. Among loose matches the first in
        // Of's order wins, so a base class goes before its subclass.
        foreach (StoredMember member in members)
        {
            if (Plain(member.Name).Equals(name, StringComparison.OrdinalIgnoreCase))
                return member;
        }
        return null;
    }

    /// <summary>All that it takes, as files write it.</summary>
    public static string List(Type type) =>
        string.Join(", ", Of(type).Select(static member => JsonNamingPolicy.CamelCase.ConvertName(Plain(member.Name).ToString())));

    /// <summary>
    /// "m_speed" and "_speed" both become "speed". Only the member's name is stripped, not the one
    /// in the file.
    /// </summary>
    private static ReadOnlySpan<char> Plain(string name)
    {
        ReadOnlySpan<char> plain = name.AsSpan();
        if (plain.StartsWith("m_"))
            plain = plain[2..];
        return plain.TrimStart('_');
    }

    /// <summary>Components name what is stored; plain records store everything public.</summary>
    private static StoredMember[] Collect(Type type)
    {
        // Reading level by level with DeclaredOnly also reaches the private fields of base
        // classes, which reflection on the subclass leaves out, and doesn't list inherited members
        // again at each level.
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // Pushed from the subclass up and read from the top of the stack, the levels come out with
        // the base class first.
        var chain = new Stack<Type>();
        for (Type? level = type; level != null && level != typeof(object); level = level.BaseType)
            chain.Push(level);
        bool onlyMarked = typeof(EngineObject).IsAssignableFrom(type);
        var members = new List<StoredMember>();
        foreach (Type level in chain)
        {
            foreach (FieldInfo field in level.GetFields(Own))
            {
                // A readonly field is taken only when it is marked; a property without a setter is
                // skipped even then.
                if (field.IsDefined(typeof(StoredAttribute)) || (!onlyMarked && field.IsPublic && !field.IsInitOnly))
                    members.Add(new(field));
            }
            foreach (PropertyInfo property in level.GetProperties(Own))
            {
                if (property.CanWrite && (property.IsDefined(typeof(StoredAttribute)) || (!onlyMarked && property.SetMethod!.IsPublic)))
                    members.Add(new(property));
            }
        }
        return members.ToArray();
    }
}
