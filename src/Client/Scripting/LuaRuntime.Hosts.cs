using System.Collections;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static ClientOnly.Scripting.LuaApi;

namespace ClientOnly.Scripting;

// Objects of the host in the hands of the scripts. An object is always the same userdata there, as long as they hold it.
public sealed unsafe partial class LuaRuntime
{
    /// <summary>Tells our userdata from those of Lua's own libraries.</summary>
    private const int Mark = 0x4F4D4252;

    private readonly List<object?> _hosts = [];
    private readonly Stack<int> _freeHosts = new();
    private readonly Dictionary<object, int> _hostIds = new(ReferenceEqualityComparer.Instance);

    private readonly List<HostType> _types = [];
    private readonly Dictionary<(Type Type, bool IsStatic), int> _typeNumbers = [];
    private readonly Dictionary<Type, int> _metatables = [];
    private readonly List<HostReader> _readers = [];

    /// <summary>How many objects the scripts hold.</summary>
    internal int HostCount => _hosts.Count - _freeHosts.Count;

    private void PushHost(object value)
    {
        if (value is Delegate callback && ScriptFunction.Behind(callback) is { } function)
            value = function;
        if (value is ScriptReference own && own.Lua == this)
        {
            GetAt(_state, Registry, own.Reference);
            return;
        }
        if (value is Color color)
        {
            PushParts(("r", color.R), ("g", color.G), ("b", color.B), ("a", color.A));
            return;
        }
        GetAt(_state, Registry, _userdata);
        if (_hostIds.TryGetValue(value, out int id))
        {
            if (GetAt(_state, -1, id) != Nil)
            {
                DropBelow(_state);
                return;
            }
            // The scripts have let go of it, but it isn't collected yet.
            Pop(_state);
        }
        int metatable = MetatableOf(value.GetType());
        if (!_freeHosts.TryPop(out id))
        {
            id = _hosts.Count;
            _hosts.Add(null);
        }
        _hosts[id] = value;
        _hostIds[value] = id;
        int* userdata = (int*)NewUserdata(_state, 2 * sizeof(int), 0);
        (userdata[0], userdata[1]) = (id, Mark);
        GetAt(_state, Registry, metatable);
        SetMetatable(_state, -2);
        PushCopy(_state, -1);
        SetAt(_state, -3, id);
        DropBelow(_state);
    }

    private object? HostAt(int index)
    {
        object? host = IsHost(index) ? _hosts[*(int*)ToUserdata(_state, index)] : null;
        return host is WeakReference ended ? ended.Target : host;
    }

    private bool IsHost(int index) =>
        TypeAt(index) == Userdata && Length(_state, index) == 2 * sizeof(int) && ((int*)ToUserdata(_state, index))[1] == Mark;

    private object HostOrError(int index) => HostAt(index) ?? throw new ArgumentException($"a {KindAt(index)} is no object of the host");

    /// <summary>What the scripts still hold has ended and is no longer in memory. It does nothing and answers nil.</summary>
    internal bool IsGone(int index) => IsHost(index) && HostAt(index) == null;

    /// <summary>
    /// Scripts don't keep in memory what has ended: it may hold their functions, and these hold it, a ring that neither side's
    /// collector could undo.
    /// </summary>
    private void Forget(object ended)
    {
        if (_hostIds.Remove(ended, out int id))
            _hosts[id] = new WeakReference(ended);
    }

    /// <summary>Lua has collected a userdata.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int ReleaseHost(nint state)
    {
        LuaRuntime lua = Of(state);
        int id = *(int*)ToUserdata(state, 1);
        if (lua._hosts[id] is { } value)
        {
            // It may have got a new userdata meanwhile.
            if (lua._hostIds.TryGetValue(value, out int current) && current == id)
                lua._hostIds.Remove(value);
            lua._hosts[id] = null;
            lua._freeHosts.Push(id);
        }
        return 0;
    }

    private int MetatableOf(Type type)
    {
        if (_metatables.TryGetValue(type, out int metatable))
            return metatable;
        GetAt(_state, Registry, _describe);
        PushInteger(_state, NumberOf(type, isStatic: false));
        CallBinding(1);
        return _metatables[type] = Reference(_state, Registry);
    }

    private HostType TypeOf(object host) => _types[NumberOf(host.GetType(), isStatic: false)];

    private int NumberOf(Type type, bool isStatic)
    {
        if (!_typeNumbers.TryGetValue((type, isStatic), out int number))
        {
            _typeNumbers[(type, isStatic)] = number = _types.Count;
            _types.Add(new(type, isStatic));
        }
        return number;
    }

    // What follows is called by the binding.

    private static int FindMember(LuaRuntime lua)
    {
        HostType type = lua._types[lua.Integer(1)];
        string name = lua.Text(2);
        if (type.FindReader(name) is { } reader)
        {
            lua._readers.Add(reader);
            return lua.Return(lua._readers.Count - 1);
        }
        if (type.FindMethods(name) is not { } methods)
            return lua.Return(false);
        lua.PushGuarded(methods.Call);
        return 1;
    }

    private static int GetMember(LuaRuntime lua) =>
        lua.Return(lua.IsGone(2) ? default : lua._readers[lua.Integer(1)](lua.HostAt(2)));

    private static int SetMember(LuaRuntime lua)
    {
        HostType type = lua._types[lua.Integer(1)];
        if (lua.IsGone(4))
            return 0;
        object? owner = type.IsStatic ? null : lua.HostOrError(4);
        if (owner is IList list && lua.TypeAt(2) == LuaApi.Number)
            throw new InvalidOperationException($"{list.GetType().Name}: items of the host's lists can't be replaced");
        type.Set(lua, owner, lua.Text(2), 3);
        return 0;
    }

    /// <summary>Lists count from 0, as in the host. What isn't there is nil.</summary>
    private static int GetItem(LuaRuntime lua)
    {
        if (lua.IsGone(1))
            return 0;
        object host = lua.HostOrError(1);
        if (host is IList list)
        {
            int index = lua.TypeAt(2) == LuaApi.Number ? lua.Integer(2) : -1;
            return lua.Return((uint)index < (uint)list.Count ? ScriptValue.From(list[index]) : default);
        }
        if (host is IDictionary dictionary && lua.Read(2, lua.TypeOf(host).KeyType, out object? key) < Converted && key != null)
            return lua.Return(ScriptValue.From(dictionary[key]));
        return lua.Return(default);
    }

    private static int GetLength(LuaRuntime lua) => lua.Return(((ICollection)lua.HostOrError(1)).Count);

    private static int GetPairs(LuaRuntime lua) => lua.Return(ScriptValue.Host(((IEnumerable)lua.HostOrError(1)).GetEnumerator()));

    /// <summary>Keys and values of a dictionary; of anything else, the places from 0 and the items.</summary>
    private static int NextPair(LuaRuntime lua)
    {
        var items = (IEnumerator)lua.HostOrError(1);
        if (!items.MoveNext())
            return 0;
        if (items is IDictionaryEnumerator entries)
        {
            lua.Push(ScriptValue.From(entries.Key));
            lua.Push(ScriptValue.From(entries.Value));
            return 2;
        }
        lua.Push(lua.TypeAt(2) == Nil ? 0 : lua.Integer(2) + 1);
        lua.Push(ScriptValue.From(items.Current));
        return 2;
    }

    private static int GetText(LuaRuntime lua) => lua.Return(lua.IsGone(1) ? "nil" : lua.HostOrError(1).ToString());

    private static int CreateObject(LuaRuntime lua) => lua._types[lua.Integer(1)].Constructors.Call(lua);

    private static int WriteLog(LuaRuntime lua)
    {
        Log.Info(lua.Text(1));
        return 0;
    }
}
