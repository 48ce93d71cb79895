using System.Runtime.InteropServices;

namespace ClientOnly.Scripting;

/// <summary>
/// Lua's own functions, from the library that the package KeraLua brings. Called directly, because a call to the scripts
/// must copy no strings. Only those stand here that raise no errors: an error would jump over frames of this program.
/// Those that are over at once and never collect garbage, which may call back, are called without the usual precautions.
/// </summary>
internal static unsafe partial class LuaApi
{
    public const int Registry = -1001000;
    public const int Globals = 2;
    public const int None = -1, Nil = 0, Boolean = 1, LightUserdata = 2, Number = 3, String = 4, Table = 5, Function = 6, Userdata = 7;
    public const int Collect = 2;
    public const int Count = 3;

    private const string Library = "lua54";

    public static int Upvalue(int index) => Registry - index;

    public static void Pop(nint state, int count = 1) => SetTop(state, -count - 1);

    /// <summary>Takes away the value below the top one.</summary>
    public static void DropBelow(nint state)
    {
        Rotate(state, -2, 1);
        SetTop(state, -2);
    }

    [LibraryImport(Library, EntryPoint = "luaL_newstate")] public static partial nint NewState();
    [LibraryImport(Library, EntryPoint = "luaL_openlibs")] public static partial void OpenLibraries(nint state);
    [LibraryImport(Library, EntryPoint = "lua_close")] public static partial void Close(nint state);
    [LibraryImport(Library, EntryPoint = "lua_gc")] public static partial int Garbage(nint state, int what);

    [LibraryImport(Library, EntryPoint = "lua_gettop"), SuppressGCTransition] public static partial int GetTop(nint state);
    [LibraryImport(Library, EntryPoint = "lua_settop"), SuppressGCTransition] public static partial void SetTop(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_checkstack")] public static partial int CheckStack(nint state, int count);
    [LibraryImport(Library, EntryPoint = "lua_rotate"), SuppressGCTransition] public static partial void Rotate(nint state, int index, int count);

    [LibraryImport(Library, EntryPoint = "lua_type"), SuppressGCTransition] public static partial int Type(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_isinteger"), SuppressGCTransition] public static partial int IsInteger(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_toboolean"), SuppressGCTransition] public static partial int ToBoolean(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_tointegerx"), SuppressGCTransition] public static partial long ToInteger(nint state, int index, int* isNumber);
    [LibraryImport(Library, EntryPoint = "lua_tonumberx"), SuppressGCTransition] public static partial double ToNumber(nint state, int index, int* isNumber);
    [LibraryImport(Library, EntryPoint = "lua_tolstring")] public static partial byte* ToText(nint state, int index, nuint* length);
    [LibraryImport(Library, EntryPoint = "lua_topointer"), SuppressGCTransition] public static partial nint ToPointer(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_touserdata"), SuppressGCTransition] public static partial nint ToUserdata(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_rawlen"), SuppressGCTransition] public static partial ulong Length(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_rawequal"), SuppressGCTransition] public static partial int Equal(nint state, int first, int second);

    [LibraryImport(Library, EntryPoint = "lua_pushnil"), SuppressGCTransition] public static partial void PushNil(nint state);
    [LibraryImport(Library, EntryPoint = "lua_pushboolean"), SuppressGCTransition] public static partial void PushBoolean(nint state, int value);
    [LibraryImport(Library, EntryPoint = "lua_pushinteger"), SuppressGCTransition] public static partial void PushInteger(nint state, long value);
    [LibraryImport(Library, EntryPoint = "lua_pushnumber"), SuppressGCTransition] public static partial void PushNumber(nint state, double value);
    [LibraryImport(Library, EntryPoint = "lua_pushlstring")] public static partial nint PushText(nint state, byte* text, nuint length);
    [LibraryImport(Library, EntryPoint = "lua_pushlightuserdata"), SuppressGCTransition] public static partial void PushLightUserdata(nint state, nint value);
    [LibraryImport(Library, EntryPoint = "lua_pushvalue"), SuppressGCTransition] public static partial void PushCopy(nint state, int index);
    [LibraryImport(Library, EntryPoint = "lua_pushcclosure")]
    public static partial void PushClosure(nint state, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues);
    [LibraryImport(Library, EntryPoint = "lua_newuserdatauv")] public static partial nint NewUserdata(nint state, nuint size, int values);

    [LibraryImport(Library, EntryPoint = "lua_createtable")] public static partial void NewTable(nint state, int items, int fields);
    [LibraryImport(Library, EntryPoint = "lua_rawget"), SuppressGCTransition] public static partial int Get(nint state, int table);
    [LibraryImport(Library, EntryPoint = "lua_rawgeti"), SuppressGCTransition] public static partial int GetAt(nint state, int table, long index);
    [LibraryImport(Library, EntryPoint = "lua_rawset")] public static partial void Set(nint state, int table);
    [LibraryImport(Library, EntryPoint = "lua_rawseti")] public static partial void SetAt(nint state, int table, long index);
    [LibraryImport(Library, EntryPoint = "lua_next")] public static partial int Next(nint state, int table);
    [LibraryImport(Library, EntryPoint = "lua_setmetatable")] public static partial int SetMetatable(nint state, int index);
    [LibraryImport(Library, EntryPoint = "luaL_ref")] public static partial int Reference(nint state, int table);
    [LibraryImport(Library, EntryPoint = "luaL_unref")] public static partial void Unreference(nint state, int table, int reference);

    [LibraryImport(Library, EntryPoint = "luaL_loadbufferx", StringMarshalling = StringMarshalling.Utf8)]
    public static partial int Load(nint state, byte* code, nuint length, string name, string mode);
    [LibraryImport(Library, EntryPoint = "lua_pcallk")]
    public static partial int Call(nint state, int arguments, int results, int handler, nint context, nint continuation);
}
