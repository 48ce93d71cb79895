/*
 * Stores entries in an array of slots and uses a dictionary to find the slot of a key. Adding pops
 * the place freed last or, if there is none, takes the next one at the end; removing blanks the
 * slot and pushes its place. The Values and Keys walks go up through the array and skip blank
 * slots, so their order depends only on the sequence of adds and removes, not on hashing.
 */
using System.Diagnostics.CodeAnalysis;

namespace CSCommon.Common;

/// <summary>
/// A map that is walked in the order of its places, where the place freed last is taken again first. That order is
/// part of the battle, so it stands here and not in a library's accident. Entries may go while the map is walked;
/// one that comes meanwhile is met when its place still lies ahead.
/// </summary>
public sealed class SlotMap<TKey, TValue> where TKey : notnull
{
    private readonly Dictionary<TKey, int> _places = [];
    /// <summary>
    /// Freed places below _end, none of them Taken. After removing places 2 and then 5, the next
    /// new key gets 5 and the one after it 2.
    /// </summary>
    private readonly Stack<int> _free = [];
    private Slot[] _slots = new Slot[16];
    /// <summary>
    /// One past the highest place handed out since the last Clear; Remove does not lower it.
    /// </summary>
    private int _end;

    private struct Slot
    {
        public TKey Key;
        public TValue Value;
        public bool Taken;
    }

    public int Count => _places.Count;

    public TValue this[TKey key]
    {
        // A missing key throws here, from the dictionary; TryGetValue is the way to ask without
        // that.
        get => _slots[_places[key]].Value;
        set
        {
            if (_places.TryGetValue(key, out int place))
                _slots[place].Value = value;
            else
                Add(key, value);
        }
    }

    public ValueWalk Values => new(this);
    public KeyWalk Keys => new(this);

    public bool ContainsKey(TKey key) => _places.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        if (_places.TryGetValue(key, out int place))
        {
            value = _slots[place].Value;
            return true;
        }
        value = default;
        return false;
    }

    public void Add(TKey key, TValue value)
    {
        if (!TryAdd(key, value))
            throw new ArgumentException($"The key {key} is taken.", nameof(key));
    }

    public bool TryAdd(TKey key, TValue value)
    {
        if (_places.ContainsKey(key))
            return false;
        if (!_free.TryPop(out int place))
        {
            place = _end++;
            // Doubles the array when it is full: with 16 slots, the seventeenth place is 16, so
            // the length becomes 32 and places 0 to 15 keep their entries.
            if (place == _slots.Length)
                Array.Resize(ref _slots, 2 * place);
        }
        _slots[place] = new() { Key = key, Value = value, Taken = true };
        _places.Add(key, place);
        return true;
    }

    public bool Remove(TKey key) => Remove(key, out _);

    public bool Remove(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        if (!_places.Remove(key, out int place))
        {
            value = default;
            return false;
        }
        value = _slots[place].Value;
        // Blanking the slot resets Taken, so walks skip it, and drops the references to key and
        // value.
        _slots[place] = default;
        _free.Push(place);
        return true;
    }

    public void Clear()
    {
        _places.Clear();
        _free.Clear();
        Array.Clear(_slots, 0, _end);
        _end = 0;
    }

    /// <summary>
    /// Gives the first taken place at or after from; when there is none the answer is not below
    /// _end, which ends the walk.
    /// </summary>
    private int NextTaken(int from)
    {
        while (from < _end && !_slots[from].Taken)
            from++;
        return from;
    }

    public readonly struct ValueWalk(SlotMap<TKey, TValue> map)
    {
        public Enumerator GetEnumerator() => new(map);

        public struct Enumerator(SlotMap<TKey, TValue> map)
        {
            /// <summary>
            /// Starts before place 0, so MoveNext must run before Current is read. The walk holds
            /// the map and not its array, so it also sees an array that has grown.
            /// </summary>
            private int _place = -1;

            public readonly TValue Current => map._slots[_place].Value;

            public bool MoveNext() => (_place = map.NextTaken(_place + 1)) < map._end;
        }
    }

    public readonly struct KeyWalk(SlotMap<TKey, TValue> map)
    {
        public Enumerator GetEnumerator() => new(map);

        public struct Enumerator(SlotMap<TKey, TValue> map)
        {
            private int _place = -1;

            public readonly TKey Current => map._slots[_place].Key;

            public bool MoveNext() => (_place = map.NextTaken(_place + 1)) < map._end;
        }
    }
}
