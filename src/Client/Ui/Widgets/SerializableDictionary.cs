using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace ClientOnly.UI;

/// <summary>
/// A small table that templates store with a widget. An entry keeps its place for as long as it stays, and the order of the
/// entries is that of their places; a new one takes the place that was freed last.
/// </summary>
public partial class SerializableDictionary<TKey, TValue> : IDictionary<TKey, TValue> where TKey : notnull
{
    private const int Freed = -1;

    private readonly IEqualityComparer<TKey> _comparer;
    private int[] _buckets = [], _hashCodes = [], _next = [];
    private TKey[] _keys = [];
    private TValue[] _values = [];
    private int _count, _version, _freeList, _freeCount;

    public SerializableDictionary()
        : this(0, null)
    {
    }

    public SerializableDictionary(int capacity)
        : this(capacity, null)
    {
    }

    public SerializableDictionary(IEqualityComparer<TKey>? comparer)
        : this(0, comparer)
    {
    }

    public SerializableDictionary(int capacity, IEqualityComparer<TKey>? comparer)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(capacity);
        _comparer = comparer ?? EqualityComparer<TKey>.Default;
        Initialize(PrimeHelper.GetPrime(capacity));
    }

    public SerializableDictionary(IDictionary<TKey, TValue> dictionary, IEqualityComparer<TKey>? comparer = null)
        : this(dictionary?.Count ?? 0, comparer)
    {
        ArgumentNullException.ThrowIfNull(dictionary);
        foreach ((TKey key, TValue value) in dictionary)
            Add(key, value);
    }

    public int Count => _count - _freeCount;

    public bool IsReadOnly => false;

    public ICollection<TKey> Keys => Collect(_keys);

    public ICollection<TValue> Values => Collect(_values);

    public TValue this[TKey key]
    {
        get => FindIndex(key) is >= 0 and var slot ? _values[slot] : throw new KeyNotFoundException(key.ToString());
        set => Insert(key, value, add: false);
    }

    public bool ContainsKey(TKey key) => FindIndex(key) >= 0;

    public bool ContainsValue(TValue value)
    {
        foreach ((TKey _, TValue other) in this)
        {
            if (EqualityComparer<TValue>.Default.Equals(other, value))
                return true;
        }
        return false;
    }

    public void Add(TKey key, TValue value) => Insert(key, value, add: true);

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value)
    {
        int slot = FindIndex(key);
        value = slot >= 0 ? _values[slot] : default;
        return slot >= 0;
    }

    public bool Contains(KeyValuePair<TKey, TValue> item) =>
        FindIndex(item.Key) is >= 0 and var slot && EqualityComparer<TValue>.Default.Equals(_values[slot], item.Value);

    public bool Remove(TKey key)
    {
        int hash = HashOf(key), bucket = hash % _buckets.Length;
        for (int slot = _buckets[bucket], before = -1; slot >= 0; before = slot, slot = _next[slot])
        {
            if (_hashCodes[slot] != hash || !_comparer.Equals(_keys[slot], key))
                continue;
            if (before < 0)
                _buckets[bucket] = _next[slot];
            else
                _next[before] = _next[slot];
            (_hashCodes[slot], _next[slot], _keys[slot], _values[slot]) = (Freed, _freeList, default!, default!);
            _freeList = slot;
            _freeCount++;
            _version++;
            return true;
        }
        return false;
    }

    /// <summary>Whatever value the key has.</summary>
    public bool Remove(KeyValuePair<TKey, TValue> item) => Remove(item.Key);

    public void Clear()
    {
        if (_count == 0)
            return;
        Initialize(_buckets.Length);
        (_count, _freeCount) = (0, 0);
        _version++;
    }

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int index)
    {
        ArgumentNullException.ThrowIfNull(array);
        if (index < 0 || index > array.Length)
            throw new ArgumentOutOfRangeException($"index = {index} array.Length = {array.Length}");
        if (array.Length - index < Count)
        {
            throw new ArgumentException(
                $"The number of elements in the dictionary ({Count}) is greater than the available space from index to the end of the destination array {array.Length}.");
        }
        foreach (KeyValuePair<TKey, TValue> item in this)
            array[index++] = item;
    }

    public Dictionary<TKey, TValue> AsDictionary() => new(this);

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Initialize(int size)
    {
        _buckets = new int[size];
        Array.Fill(_buckets, -1);
        (_hashCodes, _next, _keys, _values) = (new int[size], new int[size], new TKey[size], new TValue[size]);
        _freeList = -1;
    }

    private int HashOf(TKey key)
    {
        ArgumentNullException.ThrowIfNull(key);
        return _comparer.GetHashCode(key) & int.MaxValue;
    }

    private int FindIndex(TKey key)
    {
        int hash = HashOf(key);
        for (int slot = _buckets[hash % _buckets.Length]; slot >= 0; slot = _next[slot])
        {
            if (_hashCodes[slot] == hash && _comparer.Equals(_keys[slot], key))
                return slot;
        }
        return -1;
    }

    private void Insert(TKey key, TValue value, bool add)
    {
        int slot = FindIndex(key);
        if (slot >= 0 && add)
            throw new ArgumentException("Key already exists: " + key);
        if (slot < 0)
        {
            slot = TakeSlot();
            int hash = HashOf(key), bucket = hash % _buckets.Length;
            (_hashCodes[slot], _next[slot], _keys[slot]) = (hash, _buckets[bucket], key);
            _buckets[bucket] = slot;
        }
        _values[slot] = value;
        _version++;
    }

    private int TakeSlot()
    {
        if (_freeCount > 0)
        {
            int slot = _freeList;
            _freeList = _next[slot];
            _freeCount--;
            return slot;
        }
        if (_count == _buckets.Length)
            Resize(PrimeHelper.ExpandPrime(_count));
        return _count++;
    }

    private void Resize(int size)
    {
        Array.Resize(ref _keys, size);
        Array.Resize(ref _values, size);
        Array.Resize(ref _hashCodes, size);
        Array.Resize(ref _next, size);
        _buckets = new int[size];
        Array.Fill(_buckets, -1);
        for (int slot = 0; slot < _count; slot++)
        {
            int bucket = _hashCodes[slot] % size;
            (_next[slot], _buckets[bucket]) = (_buckets[bucket], slot);
        }
    }

    private T[] Collect<T>(T[] slots)
    {
        var found = new T[Count];
        int next = 0;
        for (int slot = 0; slot < _count; slot++)
        {
            if (_hashCodes[slot] >= 0)
                found[next++] = slots[slot];
        }
        return found;
    }
}
