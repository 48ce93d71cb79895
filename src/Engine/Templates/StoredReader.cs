/*
 * Turns JSON into StoredValues, which are recipes: their Make builds the real value later, and can
 * do so anew for each instance. Read tries the simple types first, then ReadObject goes on to
 * curves, assets, references, lists, maps and finally records, whose members lead back to Read.
 * The place grows on the way down, as in "waves[2].count", so that a log entry names the exact
 * field. A returned null means that there is nothing to store, while a JSON null becomes a
 * constant holding null; callers must keep the two apart.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>Turns JSON into values of a wanted type. What does not fit is logged with its file, object and field.</summary>
internal sealed class StoredReader(string file, Func<string, Type, StoredValue?>? findReference = null)
{
    /// <summary>A whole file as one record. Each entry that it has must have a value.</summary>
    public static T ReadRecord<T>(string file, JsonElement json) where T : class, new() => HasNull(json)
        ? throw new JsonException("a null stands in place of a value")
        : (T?)new StoredReader(file).Read(json, typeof(T), "")?.Make(null) ?? new T();

    /// <summary>
    /// Looks at any depth, so a single null deep inside an array makes ReadRecord refuse the whole
    /// file. Read on its own accepts nulls.
    /// </summary>
    private static bool HasNull(JsonElement json) => json.ValueKind switch
    {
        JsonValueKind.Array => json.EnumerateArray().Any(HasNull),
        JsonValueKind.Object => json.EnumerateObject().Any(static entry => HasNull(entry.Value)),
        var kind => kind == JsonValueKind.Null,
    };

    /// <param name="place">Names the field in the log.</param>
    /// <returns>null when the value doesn't fit; the log then says so.</returns>
    public StoredValue? Read(JsonElement json, Type type, string place)
    {
        // A float? is read as a float; its null is handled just below, before any getter could
        // stumble over it.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            type = inner;
        if (json.ValueKind == JsonValueKind.Null)
            return new StoredValue.Constant(null);
        try
        {
            // Null from ReadKnown only means that the type is not a simple one; a value that
            // doesn't fit throws instead. Getters throw on the wrong kind or range, and an index
            // beyond a short array does too. As nested values pass through Read themselves, a bad
            // one is caught at its own place and its neighbours survive.
            return ReadKnown(json, type) ?? ReadObject(json, type, place);
        }
        catch (Exception error) when (error is InvalidOperationException or FormatException or ArgumentException or OverflowException or IndexOutOfRangeException or JsonException)
        {
            return Fail(place, $"{json.GetRawText()} is no {type.Name}");
        }
    }

    /// <summary>
    /// An enum takes its member's name in exact letter case, or a number, which is not checked
    /// against the declared members.
    /// </summary>
    private static StoredValue.Constant? ReadKnown(JsonElement json, Type type)
    {
        object? value = null;
        if (type == typeof(float))
            value = json.GetSingle();
        else if (type == typeof(int))
            value = json.GetInt32();
        else if (type == typeof(bool))
            value = json.GetBoolean();
        else if (type == typeof(string))
            value = json.GetString();
        else if (type == typeof(double))
            value = json.GetDouble();
        else if (type == typeof(long))
            value = json.GetInt64();
        else if (type == typeof(uint))
            value = json.GetUInt32();
        else if (type == typeof(byte))
            value = json.GetByte();
        else if (type.IsEnum)
            value = json.ValueKind == JsonValueKind.Number ? Enum.ToObject(type, json.GetInt32()) : Enum.Parse(type, json.GetString()!);
        else if (type == typeof(Vector2))
            value = ReadVector2(json);
        else if (type == typeof(Vector3))
            value = ReadVector3(json);
        else if (type == typeof(Vector4))
            value = new Vector4(json[0].GetSingle(), json[1].GetSingle(), json[2].GetSingle(), json[3].GetSingle());
        else if (type == typeof(Color))
            value = ReadColor(json);
        return value == null ? null : new(value);
    }

    private StoredValue? ReadObject(JsonElement json, Type type, string place)
    {
        if (type == typeof(Curve))
            return new StoredValue.Constant(Curve.Read(json));
        // A clip written in place has no address of its own and is read under this file's. This
        // must come before the check for asset types below, which refuses anything but a string
        // for them.
        if (type == typeof(AnimationClip) && json.ValueKind == JsonValueKind.Object)
            return new StoredValue.Constant(AnimationClip.Read(file, json));
        if (json.ValueKind == JsonValueKind.String)
        {
            string text = json.GetString()!;
            // Content reads texts as well, but a string never gets here, since ReadKnown has taken
            // it literally. A byte[] does: a JSON string loads that file's bytes, while a JSON
            // array is read as a sequence further down.
            if (Content.CanRead(type))
                return ReadAsset(text, type, place);
            if (IsReference(type))
                return findReference?.Invoke(text, type) ?? Fail(place, $"the template has no {type.Name} at \"{text}\"");
        }
        if (type.IsArray)
            return ReadSequence(json, type, type.GetElementType()!, place);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return ReadSequence(json, type, type.GetGenericArguments()[0], place);
        if (StoredValue.Map.TypesOf(type) is var (keyType, valueType))
            return ReadMap(json, type, keyType, valueType, place);
        // These can't be built from their parts, so they must be stopped before ReadRecord would
        // try.
        if (IsReference(type) || Content.CanRead(type) || type.IsAbstract)
            return Fail(place, $"{json.GetRawText()} is no {type.Name}");
        return ReadRecord(json, type, place);
    }

    /// <summary>
    /// An interface counts as a reference, since a component may implement it.
    /// </summary>
    private static bool IsReference(Type type) => type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type.IsInterface;

    private StoredValue? ReadAsset(string address, Type type, string place)
    {
        // An empty address is a deliberate "no asset": it sets the field to null and logs nothing.
        if (address.Length == 0)
            return new StoredValue.Constant(null);
        // In "Assets/Res/Units/Archer.prefab" the address "Archer.sheet#idle0" becomes
        // "Assets/Res/Units/Archer.sheet#idle0".
        if (!Content.IsAddress(address))
            address = file[..(file.LastIndexOf('/') + 1)] + address;
        object? asset = Content.Load(address, type, out string? problem);
        if (problem != null)
            Fail(place, $"{address}: {problem}");
        // Content tells a problem at the first try only, so a later field with the same missing
        // asset is left out without another entry here.
        return asset == null ? null : new StoredValue.Constant(asset);
    }

    private StoredValue.Sequence ReadSequence(JsonElement json, Type type, Type itemType, string place)
    {
        var items = new List<StoredValue>();
        // A bad item is replaced by its type's default to keep the others at their index: [1, "x",
        // 3] as float[] gives 1, 0, 3.
        foreach (JsonElement item in json.EnumerateArray())
            items.Add(Read(item, itemType, $"{place}[{items.Count}]") ?? Default(itemType));
        return new(type, itemType, items.ToArray());
    }

    private StoredValue.Map ReadMap(JsonElement json, Type type, Type keyType, Type valueType, string place)
    {
        var entries = new List<(object, StoredValue)>();
        foreach (JsonProperty entry in json.EnumerateObject())
        {
            // Unlike in a sequence, a bad value drops its entry. A key that is no whole number
            // where int is wanted throws, and Read then rejects the whole map.
            if (Read(entry.Value, valueType, Join(place, entry.Name)) is { } value)
                entries.Add((keyType == typeof(int) ? int.Parse(entry.Name, CultureInfo.InvariantCulture) : entry.Name, value));
        }
        return new(type, entries.ToArray());
    }

    /// <summary>A value in place of an object fills the first field.</summary>
    private StoredValue.Record ReadRecord(JsonElement json, Type type, string place)
    {
        if (json.ValueKind == JsonValueKind.Object)
            return new(type, ReadMembers(json.EnumerateObject(), type, place));
        // If the first stored member is a float, a bare 5 fills that one. A type without stored
        // members throws at the index, which Read reports as a value that doesn't fit.
        StoredMember first = StoredMember.Of(type)[0];
        return new(type, Read(json, first.Type, Join(place, first.Name)) is { } value ? [(first, value)] : []);
    }

    /// <summary>
    /// An unknown key or a bad value is logged and skipped, and the rest still count. When a key
    /// occurs twice both are kept in file order, so the later one wins when the record is made.
    /// </summary>
    public (StoredMember, StoredValue)[] ReadMembers(IEnumerable<JsonProperty> entries, Type type, string place)
    {
        var members = new List<(StoredMember, StoredValue)>();
        foreach (JsonProperty entry in entries)
        {
            if (StoredMember.Find(type, entry.Name) is not { } member)
                Fail(Join(place, entry.Name), $"{type.Name} stores no such field but {StoredMember.List(type)}");
            else if (Read(entry.Value, member.Type, Join(place, entry.Name)) is { } value)
                members.Add((member, value));
        }
        return members.ToArray();
    }

    /// <summary>
    /// Returns null so that callers can log and give up in one expression.
    /// </summary>
    public StoredValue? Fail(string place, string problem)
    {
        Log.Error($"{file}: {place}: {problem}");
        return null;
    }

    private static StoredValue.Constant Default(Type type) => new(type.IsValueType ? Activator.CreateInstance(type) : null);

    private static string Join(string place, string name) => place.Length == 0 ? name : $"{place}.{name}";

    /// <summary>
    /// A single number fills all parts: 2 gives (2, 2). Items beyond those needed are ignored.
    /// </summary>
    private static Vector2 ReadVector2(JsonElement json) =>
        json.ValueKind == JsonValueKind.Number ? new(json.GetSingle()) : new(json[0].GetSingle(), json[1].GetSingle());

    private static Vector3 ReadVector3(JsonElement json) =>
        json.ValueKind == JsonValueKind.Number ? new(json.GetSingle()) : new(json[0].GetSingle(), json[1].GetSingle(), json[2].GetSingle());

    private static Color ReadColor(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.String)
            return Color.TryParse(json.GetString(), out Color color) ? color : throw new FormatException();
        // The fourth number is optional; with three the alpha is 1.
        return new(json[0].GetSingle(), json[1].GetSingle(), json[2].GetSingle(), json.GetArrayLength() > 3 ? json[3].GetSingle() : 1f);
    }
}
