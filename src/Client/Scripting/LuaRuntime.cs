using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static ClientOnly.Scripting.LuaApi;

namespace ClientOnly.Scripting;

/// <summary>A function for the scripts: it reads its arguments, pushes its results and says how many they are.</summary>
public delegate int HostFunction(LuaRuntime lua);

/// <summary>
/// One state of the scripts and everything that crosses its border. Errors cross it as values only: a failing host
/// function is an error in the script that called it, a failing script a <see cref="ScriptException"/> or a text.
/// </summary>
public sealed unsafe partial class LuaRuntime : IDisposable
{
    private readonly GCHandle _handle;

    /// <summary>An error's stack ends with the name: where a script returns what the function answers, Lua doesn't know the line any more.</summary>
    private readonly List<(HostFunction Function, string Name)> _hostFunctions = [];

    private readonly ConcurrentQueue<(int Reference, nint Address)> _dropped = new();
    private readonly int _guard, _describe, _class, _withGetters, _addLoader, _explain, _read, _userdata;

    /// <summary>What runs now: the main state, or the coroutine that has called the host. None after the end.</summary>
    private nint _state;

    /// <summary>How many host functions are running, one inside the other.</summary>
    private int _depth;

    public LuaRuntime()
    {
        _state = NewState();
        if (_state == 0)
            throw new InsufficientMemoryException("no memory for the scripts");
        _handle = GCHandle.Alloc(this);
        // Lua keeps room for a pointer before each state, and copies it to coroutines.
        *((nint*)_state - 1) = GCHandle.ToIntPtr(_handle);
        Existence.Ended += Forget;
        OpenLibraries(_state);
        LoadChunk(ReadBinding(), "=host");
        PushLightUserdata(_state, Failed);
        foreach (HostFunction function in (HostFunction[])[
            FindMember, GetMember, SetMember, GetItem, GetLength, GetPairs, NextPair, GetText, CreateObject, WriteLog])
        {
            PushRaw(function);
        }
        PushClosure(_state, &ReleaseHost, 0);
        if (LuaApi.Call(_state, 12, 8, 0, 0, 0) != 0)
            throw new ScriptException(ErrorText());
        _userdata = Reference(_state, Registry);
        _read = Reference(_state, Registry);
        _explain = Reference(_state, Registry);
        _addLoader = Reference(_state, Registry);
        _withGetters = Reference(_state, Registry);
        _class = Reference(_state, Registry);
        _describe = Reference(_state, Registry);
        _guard = Reference(_state, Registry);
    }

    public bool IsOpen => _state != 0;

    /// <summary>How many arguments the running host function was given.</summary>
    public int ArgumentCount => GetTop(_state);

    internal nint State => _state;

    /// <summary>The mark by which the scripts' side knows a failure: an address that nothing else has.</summary>
    private nint Failed => GCHandle.ToIntPtr(_handle);

    public void Dispose()
    {
        if (_state == 0)
            return;
        if (_depth > 0)
            throw new InvalidOperationException("the scripts are running");
        Existence.Ended -= Forget;
        Close(_state);
        _state = 0;
        _handle.Free();
    }

    /// <summary>Memory that the scripts use.</summary>
    public int Kilobytes => Garbage(_state, LuaApi.Count);

    public void Collect()
    {
        ReleaseDropped();
        Garbage(_state, LuaApi.Collect);
    }

    /// <summary>Runs a text as a chunk of that name.</summary>
    public void Run(string code, string name)
    {
        LoadChunk(System.Text.Encoding.UTF8.GetBytes(code), name);
        int function = Reference(_state, Registry);
        try
        {
            Call(function);
        }
        finally
        {
            Unreference(_state, Registry, function);
        }
    }

    public void Call(int function, params ReadOnlySpan<ScriptValue> arguments)
    {
        if (TryCall(function, arguments, 0) is { } error)
            throw new ScriptException(error);
    }

    /// <summary>The first result, read as that type.</summary>
    public object? CallFor(Type type, int function, params ReadOnlySpan<ScriptValue> arguments)
    {
        if (TryCall(function, arguments, 1) is { } error)
            throw new ScriptException(error);
        bool fits = Read(-1, type, out object? result) < Refused;
        string kind = KindAt(-1);
        Pop(_state);
        return fits ? result : throw new ScriptException($"the function answers a {kind}, not a {KindOf(type)}");
    }

    /// <summary>
    /// Calls a function by its reference. The results stay on the stack; after a failure nothing does, and the answer is
    /// the error's text.
    /// </summary>
    public string? TryCall(int function, ReadOnlySpan<ScriptValue> arguments, int results)
    {
        nint state = _state;
        if (CheckStack(state, arguments.Length + 8) == 0)
            return "stack overflow";
        GetAt(state, Registry, _explain);
        int handler = GetTop(state);
        GetAt(state, Registry, function);
        foreach (ref readonly ScriptValue argument in arguments)
            Push(argument);
        int status = LuaApi.Call(state, arguments.Length, results, handler, 0, 0);
        string? error = status == 0 ? null : ErrorText();
        Rotate(state, handler, -1);
        Pop(state);
        return error;
    }

    /// <summary>The reference to a function or table, global or in a table, by its name; 0 when there is none of that kind.</summary>
    public int Find(string name, int table = 0, bool isTable = false)
    {
        GetAt(_state, Registry, table == 0 ? Globals : table);
        int type = PushFieldOf(-1, name);
        DropBelow(_state);
        if (type == (isTable ? Table : Function))
            return Reference(_state, Registry);
        Pop(_state);
        return 0;
    }

    /// <summary>A table of host functions below the global "Host"; getters are read without a call.</summary>
    public void Publish(string className, IEnumerable<(string Name, HostFunction Function, bool IsGetter)> functions)
    {
        PushField(Globals, "Host");
        PushText(className);
        GetAt(_state, Registry, _withGetters);
        NewTable(_state, 0, 16);
        foreach ((string name, HostFunction function, bool isGetter) in functions)
        {
            if (isGetter)
                SetFunction(name, function);
        }
        CallBinding(1);
        foreach ((string name, HostFunction function, bool isGetter) in functions)
        {
            if (!isGetter)
                SetFunction(name, function);
        }
        Set(_state, -3);
        Pop(_state);
    }

    /// <summary>Lets the scripts use the public members of a class that belong to no object, and make objects of it.</summary>
    public void Publish(Type type)
    {
        PushField(Globals, "Host");
        PushText(type.Name);
        GetAt(_state, Registry, _class);
        PushInteger(_state, NumberOf(type, isStatic: true));
        Push(type.IsEnum ? type.Name : default(ScriptValue));
        CallBinding(2);
        Set(_state, -3);
        Pop(_state);
    }

    /// <summary>A module of host functions that scripts can require.</summary>
    public void AddModule(string name, params (string Name, HostFunction Function)[] functions)
    {
        HostFunction open = lua =>
        {
            NewTable(lua._state, 0, functions.Length);
            foreach ((string key, HostFunction function) in functions)
                lua.SetFunction(key, function);
            return 1;
        };
        PushField(Globals, "package");
        PushText("preload");
        Get(_state, -2);
        SetFunction(name, open);
        Pop(_state, 2);
    }

    /// <summary>Finds the code of a required module by its name; without code the path tells where it was looked for.</summary>
    public void AddLoader(Func<string, (byte[]? Code, string Path)> load)
    {
        GetAt(_state, Registry, _addLoader);
        PushGuarded(lua =>
        {
            (byte[]? code, string path) = load(lua.Text(1));
            lua.Push(code);
            lua.Push(path);
            return 2;
        });
        CallBinding(1, results: 0);
    }

    /// <summary>Lets go of a function or table; from any thread.</summary>
    internal void Drop(int reference, nint address = 0)
    {
        if (reference != 0)
            _dropped.Enqueue((reference, address));
    }

    private void ReleaseDropped()
    {
        while (_dropped.TryDequeue(out (int Reference, nint Address) dropped))
        {
            Unreference(_state, Registry, dropped.Reference);
            // The host may have got the value anew meanwhile.
            if (_held.TryGetValue(dropped.Address, out WeakReference<ScriptReference>? held) && !held.TryGetTarget(out _))
                _held.Remove(dropped.Address);
        }
    }

    private void PushField(int table, string name)
    {
        GetAt(_state, Registry, table);
        PushText(name);
        Get(_state, -2);
        DropBelow(_state);
    }

    /// <summary>As scripts see it: a metatable may bring it, too. An error there finds nothing.</summary>
    private int PushFieldOf(int table, string name)
    {
        PushCopy(_state, table);
        PushText(name);
        int type = Get(_state, -2);
        DropBelow(_state);
        if (type != Nil)
            return type;
        Pop(_state);
        GetAt(_state, Registry, _read);
        PushCopy(_state, table < 0 ? table - 1 : table);
        PushText(name);
        if (LuaApi.Call(_state, 2, 1, 0, 0, 0) != 0)
        {
            Pop(_state);
            PushNil(_state);
        }
        return TypeAt(-1);
    }

    /// <summary>Into the table on top.</summary>
    private void SetFunction(string name, HostFunction function)
    {
        PushText(name);
        PushGuarded(function, "\n   at " + name);
        Set(_state, -3);
    }

    private void PushGuarded(HostFunction function, string name = "")
    {
        GetAt(_state, Registry, _guard);
        PushRaw(function, name);
        CallBinding(1);
    }

    private void PushRaw(HostFunction function, string name = "")
    {
        PushInteger(_state, _hostFunctions.Count);
        _hostFunctions.Add((function, name));
        PushClosure(_state, &CallHost, 1);
    }

    /// <summary>Calls a function of the binding, which fails only for want of memory.</summary>
    private void CallBinding(int arguments, int results = 1)
    {
        if (LuaApi.Call(_state, arguments, results, 0, 0, 0) != 0)
            throw new ScriptException(ErrorText());
    }

    private void LoadChunk(byte[] code, string name)
    {
        fixed (byte* start = code)
        {
            if (Load(_state, start, (nuint)code.Length, name, "t") != 0)
                throw new ScriptException(ErrorText());
        }
    }

    /// <summary>Takes the error off the stack.</summary>
    private string ErrorText()
    {
        string text = Text(-1);
        Pop(_state);
        return text;
    }

    private static byte[] ReadBinding()
    {
        using Stream file = typeof(LuaRuntime).Assembly.GetManifestResourceStream("binding.lua")!;
        byte[] code = new byte[file.Length];
        file.ReadExactly(code);
        return code;
    }

    private static LuaRuntime Of(nint state) => (LuaRuntime)GCHandle.FromIntPtr(*((nint*)state - 1)).Target!;

    /// <summary>The door from the scripts to the host. Nothing may be thrown through it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int CallHost(nint state)
    {
        LuaRuntime lua = Of(state);
        (HostFunction function, string name) = lua._hostFunctions[(int)ToInteger(state, Upvalue(1), null)];
        nint caller = lua._state;
        lua._state = state;
        lua._depth++;
        try
        {
            // Scripts and host that call each other without end must not use up the program's stack.
            RuntimeHelpers.EnsureSufficientExecutionStack();
            return function(lua);
        }
        catch (Exception error)
        {
            SetTop(state, 0);
            PushLightUserdata(state, lua.Failed);
            lua.PushText($"host exception:{error}{name}");
            return 2;
        }
        finally
        {
            lua._state = caller;
            lua._depth--;
        }
    }
}
