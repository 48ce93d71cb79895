/*
 * Stores a unit's attributes in an inline array indexed by Property number. ReadDefinitions fills
 * the percentage flags and power weights, which are static and shared by all sets; it has to run
 * before server atoms are copied, as they need the flags, and before CalculatePower, which sums
 * over the weights. Buff entries pass through Convert, which turns percentages of hit points,
 * damage and armour into amounts before Add stores them. TryGetValue, atoms and table rows check
 * the key first; the indexer and buff entries rely on the array's bounds check, which throws.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using Protocol;

namespace CSCommon.Role.Data;

/// <summary>One unit's attributes. Percentages are fractions in here (1 is 100 percent), ten-thousandths on the wire and in tables.</summary>
public partial class Properties : IEnumerable<KeyValuePair<Properties.Property, fix>>
{
    /// <summary>
    /// The highest key, 91. Slot 0 belongs to None, so arrays indexed by key need Count + 1
    /// elements.
    /// </summary>
    public const int Count = (int)Property.End;

    private const int DefinitionColumns = 3;

    /// <summary>Divisor of the ten-thousandths.</summary>
    public static readonly fix Scale = 10000;

    /// <summary>Which attributes are percentages.</summary>
    public static readonly PercentageFlags IsPercentage = new();

    /// <summary>What each attribute weighs in a unit's power, in table order; attributes without weight are left out.</summary>
    public static readonly List<KeyValuePair<Property, fix>> PowerFactor = [];

    private static readonly string[] Names = NamesOfKeys();

    // Within the record itself: every unit of a battle is asked for some in each frame.
    private Values _values;

    /// <summary>
    /// Accepts 0 to 91 and throws outside that range; use TryGetValue for a key that may be
    /// unknown.
    /// </summary>
    public fix this[Property key]
    {
        get => _values[(int)key];
        set => _values[(int)key] = value;
    }

    public static void ReadDefinitions() => ReadDefinitions(DesignDataLoader.Load("Assets/Res/Config/PropertyDef.txt"));

    /// <summary>Forgets the attribute definitions and reads them from the rows: key, weight in ten-thousandths, percentage flag.</summary>
    public static void ReadDefinitions(IEnumerable<string[]> rows)
    {
        // Both tables are emptied in place, so a second read leaves no flags or weights from the
        // first.
        IsPercentage.Clear();
        PowerFactor.Clear();
        foreach (string[] cells in rows)
        {
            if (cells.Length < DefinitionColumns)
            {
                Log.Error($"PropertyDef: the row {cells[0]} has {cells.Length} cells instead of {DefinitionColumns}");
                continue;
            }
            var row = new RowCells(cells, "PropertyDef");
            var key = (Property)row.Int(0);
            if (!IsValid(key))
                continue;
            // Set before the weight is looked at, so an attribute without weight still counts as
            // known and is not reported later.
            IsPercentage[key] = row.Bool(2);
            fix weight = row.TenThousandths(1);
            if (weight != fix.Zero)
                SetWeight(key, weight);
        }
    }

    /// <summary>The absolute attribute that a percentage of hit points, damage or armour ends in.</summary>
    public static Property Convert(Property key) =>
        key is Property.MaxHpPercentage or Property.DamagePercentage or Property.ArmorPercentage
            ? key + (Property.MaxHp - Property.MaxHpPercentage)
            : key;

    /// <summary>
    /// Logs a bad key, whereas IsKey tests silently.
    /// </summary>
    public static bool IsValid(Property key)
    {
        if (IsKey((int)key))
            return true;
        Log.Error("属性id配置错误：" + NameOf(key));
        return false;
    }

    public static bool IsKey(int id) => id is >= (int)Property.Begin and <= (int)Property.End;

    public bool TryGetValue(Property key, out fix value)
    {
        bool known = IsKey((int)key);
        // The key is tested before indexing, so an id such as LossHp (200) yields zero and false
        // instead of an exception.
        value = known ? _values[(int)key] : fix.Zero;
        return known;
    }

    public void Clear() => _values = default;

    /// <summary>
    /// Assigning the struct copies all slots, so later changes to one set do not reach the other.
    /// </summary>
    public void Copy(Properties other) => _values = other._values;

    /// <summary>Takes over what the server names; a zero leaves the value as it is.</summary>
    public void Copy(IReadOnlyList<CsAttrAtom> atoms)
    {
        for (int i = 0; i < atoms.Count; i++)
        {
            CsAttrAtom atom = atoms[i];
            // Unknown ids are skipped without a log entry. If an id occurs twice, the later
            // non-zero value wins, because values are set and not summed.
            if (!IsKey(atom.Id) || atom.Value == 0)
                continue;
            var key = (Property)atom.Id;
            fix value = Clamp(atom.Value);
            // Clamped first, then scaled: 2500 for a percentage is stored as 0.25, for an absolute
            // attribute as 2500.
            _values[atom.Id] = IsPercentage[key] ? value / Scale : value;
        }
    }

    public void Add(Properties other)
    {
        // Starts at 1 to leave out None. Percentages are added as they stand, without the
        // conversion that buff entries get.
        for (int i = 1; i <= Count; i++)
        {
            if (other._values[i] != fix.Zero)
                _values[i] += other._values[i];
        }
    }

    public void Add(BuffData.PropertyInfo?[]? entries)
    {
        if (entries == null)
            return;
        foreach (BuffData.PropertyInfo? entry in entries)
        {
            if (entry == null)
                continue;
            (Property key, fix value) = Convert(entry);
            // Entries do not compound: Convert reads slots 1 to 3 and the result goes to 47 to 49.
            // With 2000 in slot 1, entries of 0.1 and 0.2 add 200 and 400 to MaxHp.
            _values[(int)key] += value;
        }
    }

    public (Property Key, fix Value) Convert(BuffData.PropertyInfo entry) => Convert(entry.Id, entry.Value);

    /// <summary>Turns a percentage of hit points, damage or armour into an amount by this set's own value under that percentage.</summary>
    public (Property Key, fix Value) Convert(Property key, fix value)
    {
        Property target = Convert(key);
        // An unchanged key means that the value is already in its final form. Otherwise the base
        // is the slot of the percentage key, not that of the target.
        return target == key ? (key, value) : (target, value * _values[(int)key]);
    }

    public fix CalculatePower()
    {
        fix total = fix.Zero;
        for (int i = 0; i < PowerFactor.Count; i++)
        {
            (Property key, fix weight) = PowerFactor[i];
            // Zero as long as no definitions are read, since the list is then empty. A value of
            // 200 with weight 0.5 contributes 100.
            fix value = _values[(int)key];
            if (value != fix.Zero)
                total += value * weight;
        }
        return total;
    }

    public Properties Clone()
    {
        var copy = new Properties();
        copy.Copy(this);
        return copy;
    }

    /// <summary>Walks the attributes by ascending key.</summary>
    public Enumerator GetEnumerator() => new(this);

    IEnumerator<KeyValuePair<Property, fix>> IEnumerable<KeyValuePair<Property, fix>>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString()
    {
        var text = new StringBuilder();
        foreach ((Property key, fix value) in this)
            text.Append("属性：").Append(NameOf(key)).Append(" 值：").Append(((float)value).ToString("F2", CultureInfo.InvariantCulture));
        return text.ToString();
    }

    private static fix Clamp(long value)
    {
        if (value >= 0)
            return MathUtils.ClampAttributeUpLimit(value);
        // The negative of long.MinValue does not fit in a long, so long.MaxValue stands in for it
        // before clamping.
        return -MathUtils.ClampAttributeUpLimit(value == long.MinValue ? long.MaxValue : -value);
    }

    private static void SetWeight(Property key, fix weight)
    {
        // A repeated key replaces its weight in place; a second entry would make CalculatePower
        // count the attribute twice.
        int index = PowerFactor.FindIndex(entry => entry.Key == key);
        if (index < 0)
            PowerFactor.Add(new(key, weight));
        else
            PowerFactor[index] = new(key, weight);
    }

    private static string NameOf(Property key) =>
        (int)key is >= 0 and <= Count ? Names[(int)key] : ((int)key).ToString(CultureInfo.InvariantCulture);

    private static string[] NamesOfKeys()
    {
        string[] names = new string[Count + 1];
        foreach (string name in Enum.GetNames<Property>())
        {
            // Begin and End share the numbers 1 and 91 with real attributes and would otherwise
            // compete for their names.
            if (name is not (nameof(Property.Begin) or nameof(Property.End)))
                names[(int)Enum.Parse<Property>(name)] = name;
        }
        return names;
    }

    /// <summary>
    /// The runtime repeats the single field 92 times inside the struct, so a set needs no separate
    /// array object.
    /// </summary>
    [InlineArray(Count + 1)]
    private struct Values
    {
        private fix _first;
    }

    public struct Enumerator : IEnumerator<KeyValuePair<Property, fix>>
    {
        private readonly Properties _properties;
        private int _index;

        internal Enumerator(Properties properties) => _properties = properties;

        public readonly KeyValuePair<Property, fix> Current => new((Property)_index, _properties._values[_index]);

        readonly object IEnumerator.Current => Current;

        /// <summary>
        /// The index starts at 0, so the first call lands on key 1. Zero values are visited too.
        /// </summary>
        public bool MoveNext() => ++_index <= Count;

        public readonly void Reset() => throw new NotSupportedException();

        public readonly void Dispose()
        {
        }
    }

    /// <summary>An attribute that the table leaves out counts as absolute and is reported once.</summary>
    public sealed class PercentageFlags
    {
        /// <summary>
        /// Kept apart from the flags, because false alone cannot tell an absolute attribute from
        /// one without a row.
        /// </summary>
        private readonly bool[] _known = new bool[Count + 1];
        private readonly bool[] _flags = new bool[Count + 1];

        public bool this[Property key]
        {
            get
            {
                if (!_known[(int)key])
                {
                    // Marked before logging, so later reads stay silent until Clear.
                    _known[(int)key] = true;
                    Log.Error($"PropertyDef: no row for attribute {(int)key}, taken as absolute");
                }
                return _flags[(int)key];
            }
            set
            {
                _known[(int)key] = true;
                _flags[(int)key] = value;
            }
        }

        public void Clear()
        {
            Array.Clear(_known);
            Array.Clear(_flags);
        }
    }
}
