using System.Collections;

namespace ClientOnly.UI;

// Walking through the table, and the form in which templates and scripts use it.
public partial class SerializableDictionary<TKey, TValue> : IDictionary
{
    bool IDictionary.IsFixedSize => false;

    ICollection IDictionary.Keys => (ICollection)Keys;

    ICollection IDictionary.Values => (ICollection)Values;

    bool ICollection.IsSynchronized => false;

    object ICollection.SyncRoot => this;

    object? IDictionary.this[object key]
    {
        get => key is TKey known && TryGetValue(known, out TValue? value) ? value : null;
        set => this[(TKey)key] = (TValue)value!;
    }

    void IDictionary.Add(object key, object? value) => Add((TKey)key, (TValue)value!);

    bool IDictionary.Contains(object key) => key is TKey known && ContainsKey(known);

    void IDictionary.Remove(object key)
    {
        if (key is TKey known)
            Remove(known);
    }

    IDictionaryEnumerator IDictionary.GetEnumerator() => new Enumerator(this, givesEntries: true);

    void ICollection.CopyTo(Array array, int index) => CopyTo((KeyValuePair<TKey, TValue>[])array, index);

    /// <param name="givesEntries">For those who know neither kind of the pairs.</param>
    public struct Enumerator(SerializableDictionary<TKey, TValue> dictionary, bool givesEntries = false)
        : IEnumerator<KeyValuePair<TKey, TValue>>, IDictionaryEnumerator
    {
        private readonly int _version = dictionary._version;
        private int _index;

        public KeyValuePair<TKey, TValue> Current { get; private set; }

        readonly object IEnumerator.Current => givesEntries ? ((IDictionaryEnumerator)this).Entry : Current;

        readonly DictionaryEntry IDictionaryEnumerator.Entry => new(Current.Key, Current.Value);

        readonly object IDictionaryEnumerator.Key => Current.Key;

        readonly object? IDictionaryEnumerator.Value => Current.Value;

        public bool MoveNext()
        {
            CheckVersion();
            while (_index < dictionary._count)
            {
                int slot = _index++;
                if (dictionary._hashCodes[slot] < 0)
                    continue;
                Current = new(dictionary._keys[slot], dictionary._values[slot]);
                return true;
            }
            Current = default;
            return false;
        }

        public void Reset()
        {
            CheckVersion();
            _index = 0;
            Current = default;
        }

        public readonly void Dispose()
        {
        }

        private readonly void CheckVersion()
        {
            if (_version != dictionary._version)
                throw new InvalidOperationException($"Enumerator version {_version} != Dictionary version {dictionary._version}");
        }
    }
}
