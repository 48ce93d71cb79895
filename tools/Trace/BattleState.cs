using System.Text;
using CSCommon.FightSimulate;
using CSCommon.GroupAdapter.Data;
using CSCommon.Loading;
using CSCommon.Ping;
using CSCommon.Role;
using CSCommon.Role.Data;
using CSCommon.Stage;
using MVC.Patterns;
using Ombrel.Kernal;

namespace Ombrel.Trace;

/// <summary>
/// Tells what has changed in a battle since it was asked last, over everything that the logic modules hold. Fields are found
/// by reflection, so what a module gains is told too.
/// </summary>
public sealed partial class BattleState(GameFacade facade)
{
    private static readonly Dictionary<Type, Action<BattleState, object>> Writers = [];

    private readonly HashSet<object> _met = new(ReferenceEqualityComparer.Instance);
    private readonly StringBuilder _text = new();
    private readonly List<(string Name, long Index)> _path = [];
    private readonly Place _root = new();
    private Place _place = new();
    private int _slot;
    private Place? _named;

    /// <summary>Leaves out the modes: they also count what only their own player gets.</summary>
    public bool WithoutModes { get; init; }

    /// <summary>One line for each object that has changed, with its way from the module and its new values.</summary>
    public string Changes()
    {
        _text.Clear();
        _met.Clear();
        (_place, _slot, _named) = (_root, 0, null);
        // Asking for the generator counts as a draw.
        int draws = facade.LogicFrame.CallRandomTimes;
        Field("random", facade.LogicFrame.Random);
        facade.LogicFrame.CallRandomTimes = draws;
        RoleManager units = facade.RetrieveProxy<RoleProxy>().Manager;
        foreach (RoleData unit in units.RoleDic.Values)
            Part("unit", unit.Id, unit);
        Number("units", units.RoleDic.Count);
        foreach (GroupData group in facade.RetrieveProxy<GroupAdapterProxy>().Manager.GroupList)
            Part("group", group.Id, group);
        foreach (Proxy module in facade.Proxies)
        {
            if (module is not (PingProxy or LoadingProxy or FightSimulateProxy) && !(WithoutModes && module is IStage))
                Field(module.GetType().Name, module);
        }
        return _text.ToString();
    }

    // ---- called by the writers, in the same order each time: so the place of a value is enough to know the last one

    private void Number(string name, long value)
    {
        if (IsNew(value))
            Name(name).Append(' ').Append(value);
    }

    private void Attributes(string name, Properties? attributes)
    {
        if (attributes == null)
            return;
        foreach ((Properties.Property key, fix value) in attributes)
        {
            if (IsNew(value.RawValue))
                Name(name).Append('.').Append(key).Append(' ').Append(value.RawValue);
        }
    }

    private void Items<T>(string name, IEnumerable<T>? items)
    {
        long sum = 0;
        int count = 0;
        foreach (T item in items ?? [])
        {
            if (Values<T>.Read is { } read)
                sum = sum * 31 + read(item);
            else
                Part(name, count, item);
            count++;
        }
        if (IsNew(sum * 31 + count))
            Name(name).Append(" (").AppendJoin(' ', Values<T>.Read is { } read ? (items ?? []).Select(read) : [count]).Append(')');
    }

    private void Pairs<TKey, TValue>(string name, IEnumerable<KeyValuePair<TKey, TValue>>? items)
    {
        long sum = 0;
        int count = 0;
        foreach ((TKey key, TValue value) in items ?? [])
        {
            long index = Values<TKey>.Read?.Invoke(key) ?? count;
            if (Values<TValue>.Read is { } read)
                sum = sum * 31 + read(value);
            else
                Part(name, index, value);
            sum = sum * 31 + index;
            count++;
        }
        if (!IsNew(sum * 31 + count))
            return;
        Name(name).Append(" (").AppendJoin(
            ' ', (items ?? []).Select(item => $"{Values<TKey>.Read?.Invoke(item.Key)}:{Values<TValue>.Read?.Invoke(item.Value)}")).Append(')');
    }

    private void Field(string name, object? item)
    {
        Part(name, -1, item);
        _slot++;
    }

    private void Part(string name, long index, object? item)
    {
        if (item == null || (item is Proxy && _path.Count > 0) || !_met.Add(item))
            return;
        (Place place, int slot) = (_place, _slot);
        (_place, _slot) = (place.Inner(slot, index), 0);
        _path.Add((name, index));
        WriterOf(item.GetType())(this, item);
        _path.RemoveAt(_path.Count - 1);
        (_place, _slot) = (place, slot);
    }

    private bool IsNew(long value)
    {
        if (_slot >= _place.Numbers.Length)
            Array.Resize(ref _place.Numbers, 2 * _slot);
        ref long last = ref _place.Numbers[_slot++];
        if (last == value)
            return false;
        last = value;
        return true;
    }

    private StringBuilder Name(string name)
    {
        if (_named == _place)
            return _text.Append(' ').Append(name);
        _named = _place;
        _text.Append('\n');
        foreach ((string part, long index) in _path)
        {
            _text.Append(part.Length > 0 && _text[^1] != '\n' ? "." : "").Append(part);
            if (index >= 0)
                _text.Append('[').Append(index).Append(']');
        }
        return _text.Append(_path.Count > 0 ? " " : "").Append(name);
    }

    /// <summary>The last numbers at one place in the tree of objects, whichever object stood there.</summary>
    private sealed class Place
    {
        private readonly Dictionary<(int Slot, long Index), Place> _inner = [];

        public long[] Numbers = new long[8];

        public Place Inner(int slot, long index)
        {
            if (!_inner.TryGetValue((slot, index), out Place? place))
                _inner.Add((slot, index), place = new());
            return place;
        }
    }
}
