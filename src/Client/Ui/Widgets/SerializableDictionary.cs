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

    private readonly IEqualityComparer<TKey> _Comparer;
    private int[] _Buckets = [], _HashCodes = [], _Next = [];
    private TKey[] _Keys = [];
    private TValue[] _Values = [];
    private int _Count, _Version, _FreeList, _FreeCount;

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
        _Comparer = comparer ?? EqualityComparer<TKey>.Default;
        Initialize(PrimeHelper.GetPrime(capacity));
    }

    public SerializableDictionary(IDictionary<TKey, TValue> dictionary, IEqualityComparer<TKey>? comparer = null)
        : this(dictionary?.Count ?? 0, comparer)
    {
        ArgumentNullException.ThrowIfNull(dictionary);
        foreach (var (key, value) in dictionary)
            Add(key, value);
    }

    public int Count => _Count - _FreeCount;

    public bool IsReadOnly => false;

    public ICollection<TKey> Keys => Collect(_Keys);

    public ICollection<TValue> Values => Collect(_Values);

    public TValue this[TKey key]
    {
        get => FindIndex(key) is >= 0 and var slot ? _Values[slot] : throw new KeyNotFoundException(key.ToString());
        set => Insert(key, value, add: false);
    }

    public TValue this[TKey key, TValue defaultValue] => FindIndex(key) is >= 0 and var slot ? _Values[slot] : defaultValue;

    public bool ContainsKey(TKey key) => FindIndex(key) >= 0;

    public bool ContainsValue(TValue value)
    {
        foreach (var (_, other) in this)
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
        value = slot >= 0 ? _Values[slot] : default;
        return slot >= 0;
    }

    public bool Contains(KeyValuePair<TKey, TValue> item) =>
        FindIndex(item.Key) is >= 0 and var slot && EqualityComparer<TValue>.Default.Equals(_Values[slot], item.Value);

    public bool Remove(TKey key)
    {
        int hash = HashOf(key), bucket = hash % _Buckets.Length;
        for (int slot = _Buckets[bucket], before = -1; slot >= 0; before = slot, slot = _Next[slot])
        {
            if (_HashCodes[slot] != hash || !_Comparer.Equals(_Keys[slot], key))
                continue;
            if (before < 0)
                _Buckets[bucket] = _Next[slot];
            else
                _Next[before] = _Next[slot];
            (_HashCodes[slot], _Next[slot], _Keys[slot], _Values[slot]) = (Freed, _FreeList, default!, default!);
            _FreeList = slot;
            _FreeCount++;
            _Version++;
            return true;
        }
        return false;
    }

    /// <summary>Whatever value the key has.</summary>
    public bool Remove(KeyValuePair<TKey, TValue> item) => Remove(item.Key);

    public void Clear()
    {
        if (_Count == 0)
            return;
        Initialize(_Buckets.Length);
        (_Count, _FreeCount) = (0, 0);
        _Version++;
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
        foreach (var item in this)
            array[index++] = item;
    }

    public Dictionary<TKey, TValue> AsDictionary() => new(this);

    public Enumerator GetEnumerator() => new(this);

    IEnumerator<KeyValuePair<TKey, TValue>> IEnumerable<KeyValuePair<TKey, TValue>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void Initialize(int size)
    {
        _Buckets = new int[size];
        Array.Fill(_Buckets, -1);
        (_HashCodes, _Next, _Keys, _Values) = (new int[size], new int[size], new TKey[size], new TValue[size]);
        _FreeList = -1;
    }

    private int HashOf(TKey key)
    {
        ArgumentNullException.ThrowIfNull(key);
        return _Comparer.GetHashCode(key) & int.MaxValue;
    }

    private int FindIndex(TKey key)
    {
        int hash = HashOf(key);
        for (int slot = _Buckets[hash % _Buckets.Length]; slot >= 0; slot = _Next[slot])
        {
            if (_HashCodes[slot] == hash && _Comparer.Equals(_Keys[slot], key))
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
            int hash = HashOf(key), bucket = hash % _Buckets.Length;
            (_HashCodes[slot], _Next[slot], _Keys[slot]) = (hash, _Buckets[bucket], key);
            _Buckets[bucket] = slot;
        }
        _Values[slot] = value;
        _Version++;
    }

    private int TakeSlot()
    {
        if (_FreeCount > 0)
        {
            int slot = _FreeList;
            _FreeList = _Next[slot];
            _FreeCount--;
            return slot;
        }
        if (_Count == _Buckets.Length)
            Resize(PrimeHelper.ExpandPrime(_Count));
        return _Count++;
    }

    private void Resize(int size)
    {
        Array.Resize(ref _Keys, size);
        Array.Resize(ref _Values, size);
        Array.Resize(ref _HashCodes, size);
        Array.Resize(ref _Next, size);
        _Buckets = new int[size];
        Array.Fill(_Buckets, -1);
        for (int slot = 0; slot < _Count; slot++)
        {
            int bucket = _HashCodes[slot] % size;
            (_Next[slot], _Buckets[bucket]) = (_Buckets[bucket], slot);
        }
    }

    private T[] Collect<T>(T[] slots)
    {
        var found = new T[Count];
        int next = 0;
        for (int slot = 0; slot < _Count; slot++)
        {
            if (_HashCodes[slot] >= 0)
                found[next++] = slots[slot];
        }
        return found;
    }
}
