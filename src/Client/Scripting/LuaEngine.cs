using System.Collections;

namespace ClientOnly.Scripting;

/// <summary>Starts the scripts and ends them. There is one runtime at a time, and it lives as long as the game scene.</summary>
public sealed class LuaEngine
{
    /// <summary>Seconds after which the log says what the game waits for.</summary>
    private const float LongWait = 10f;

    private static LuaEngine? _instance;

    private LuaRuntime? _luaEnv;
    private ScriptTable? _functions;
    private ScriptBundle? _luaBundle;
    private Action<bool>? _launchDone;

    /// <summary>The wish for another server with which the scripts were started.</summary>
    private string _world = "";

    public static LuaEngine Instance => _instance ??= new();

    /// <summary>None before the start and after the end.</summary>
    public LuaRuntime? LuaEnv => _luaEnv;

    /// <summary>The answer is true when the scripts don't run; they may be started again then.</summary>
    public void Launch(Action<bool> launchDone)
    {
        _launchDone = launchDone;
        Close();
        if (AssetsFactory.Manifest is { } manifest && (_luaBundle = ScriptBundle.Load(manifest)) == null)
        {
            launchDone(true);
            return;
        }
        try
        {
            _luaEnv = new();
            _luaEnv.AddModule("rapidjson", JsonModule.Functions);
            _luaEnv.AddModule("pb", MessageModule.Functions);
            _luaEnv.Publish(nameof(HostLuaBridge), new HostFunctions(HostLuaBridge.Facade!).All);
            foreach (Type type in HostFunctions.Classes)
                _luaEnv.Publish(type);
            _luaEnv.AddLoader(LoadModule);
            HostLuaBridge.Functions = _functions = new(_luaEnv);
            StartMain(_luaEnv);
        }
        catch (Exception error)
        {
            Fail(error.Message);
            return;
        }
        RoutineRunner.Main.Start(WaitForScripts(_luaEnv, _functions));
    }

    /// <summary>A full collection of both worlds, at the borders of battles.</summary>
    public void GC()
    {
        _luaEnv?.Collect();
        System.GC.Collect();
    }

    public static void Destroy()
    {
        _instance?.Close();
        _instance = null;
    }

    /// <summary>The scripts start with the wish for another server, if there is one; it counts once.</summary>
    private void StartMain(LuaRuntime lua)
    {
        _world = GameGlobalSetting.SwitchServerWorldId;
        lua.Run("require ('Assets.Lua.Main')", "chunk");
        int main = lua.Find("Main");
        if (main == 0)
            throw new ScriptException("the scripts have no function Main");
        lua.Call(main, _world);
        lua.Drop(main);
        GameGlobalSetting.SwitchServerWorldId = "";
        SwitchServer.Destroy();
    }

    private IEnumerator WaitForScripts(LuaRuntime lua, ScriptTable functions)
    {
        float late = Clock.UnscaledTime + LongWait;
        bool isPublished = false;
        while (!isPublished || !HostToLua.TryInit(() => HostToLuaTable.Find(lua)))
        {
            isPublished = functions.IsPublished;
            yield return Wait.EndOfFrame;
            if (_luaEnv != lua)
                yield break;
            if (Clock.UnscaledTime > late)
            {
                Log.Error("The scripts have not published LuaHostBridge and HostToLua yet");
                late = float.PositiveInfinity;
            }
        }
        _launchDone?.Invoke(false);
    }

    private void Fail(string reason)
    {
        Log.Error("The scripts don't start: " + reason);
        Close();
        GameGlobalSetting.SwitchServerWorldId = _world; // for the next try
        _launchDone?.Invoke(true);
    }

    private void Close()
    {
        HostToLua.Instance = null;
        _functions?.Close();
        _functions = null;
        _luaBundle?.Dispose();
        _luaBundle = null;
        try
        {
            _luaEnv?.Dispose();
        }
        catch (Exception error)
        {
            Log.Error("LuaEngine.Destroy: " + error.Message);
        }
        _luaEnv = null;
    }

    /// <summary>"Assets.Lua.Main" is Assets/Lua/Main.bytes: in the bundle, else in the folder Lua of the content.</summary>
    private (byte[]? Code, string Path) LoadModule(string name)
    {
        if (BuildConfig.AssetBundleMode && _luaBundle == null)
            Log.Error("LuaBundle 已卸载或还没加载时请求加载lua文件");
        string path = name.Replace('.', '/') + ".bytes";
        byte[]? code = BuildConfig.AssetBundleMode ? _luaBundle?.Read(path) : ReadFile(path);
        if (code == null)
            Log.Error("找不到要加载的lua文件：" + path);
        return (code, path);
    }

    private static byte[]? ReadFile(string path)
    {
        const string Assets = "Assets/";
        try
        {
            return path.StartsWith(Assets, StringComparison.Ordinal) ? File.ReadAllBytes(Path.Combine(Content.Root, path[Assets.Length..])) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    }
}
