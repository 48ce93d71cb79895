using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>A value over time. Before the first key and after the last it holds theirs.</summary>
public sealed class Curve
{
    /// <param name="InSlope">Value a second on arriving at the key; without slopes the way between keys is straight.</param>
    public readonly record struct Key(float Time, float Value, float? InSlope = null, float? OutSlope = null);

    private readonly Key[] _keys;

    /// <param name="keys">In the order of their times.</param>
    public Curve(params Key[] keys) => _keys = keys;

    public static Curve Linear(float from = 0f, float to = 1f) => new(new Key(0, from), new Key(1, to));

    public float Length => _keys.Length == 0 ? 0f : _keys[^1].Time;

    public float Evaluate(float time)
    {
        if (_keys.Length == 0)
            return 0f;
        if (time <= _keys[0].Time)
            return _keys[0].Value;
        if (time >= _keys[^1].Time)
            return _keys[^1].Value;
        int next = 1;
        while (_keys[next].Time <= time)
            next++;
        return Between(_keys[next - 1], _keys[next], time);
    }

    /// <summary>[[time, value], ...] or [[time, value, slope in, slope out], ...]; a single number stands still.</summary>
    internal static Curve Read(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Number)
            return new(new Key(0, json.GetSingle()));
        var keys = new List<Key>();
        foreach (JsonElement key in json.EnumerateArray())
        {
            int count = key.GetArrayLength();
            keys.Add(new(key[0].GetSingle(), key[1].GetSingle(),
                count > 2 ? key[2].GetSingle() : null, count > 3 ? key[3].GetSingle() : count > 2 ? key[2].GetSingle() : null));
        }
        // Two keys of one time are a jump: they keep their order.
        return new([.. keys.OrderBy(static key => key.Time)]);
    }

    private static float Between(Key from, Key to, float time)
    {
        float span = to.Time - from.Time, t = (time - from.Time) / span;
        if (from.OutSlope == null && to.InSlope == null)
            return from.Value + (to.Value - from.Value) * t;
        float straight = (to.Value - from.Value) / span;
        float start = (from.OutSlope ?? straight) * span, end = (to.InSlope ?? straight) * span;
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * start
            + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * end;
    }
}
