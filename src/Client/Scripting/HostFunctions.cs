using ClientOnly.Tools;
using Ombrel.Kernal;

namespace ClientOnly.Scripting;

/// <summary>
/// What the scripts can call on the table "HostLuaBridge": a line for each function where a module does the work. The
/// names are the scripts' vocabulary.
/// </summary>
internal sealed partial class HostFunctions
{
    /// <summary>Classes whose own functions and values the scripts use by name.</summary>
    public static readonly Type[] Classes = [
        // The program and its surroundings.
        typeof(Platform), typeof(CrossPlatformAPI), typeof(GlobalConfig), typeof(VersionData), typeof(MicroClient), typeof(AssetsFactory),
        typeof(SwitchServer), typeof(LocalServer), typeof(MNetwork), typeof(HttpRequest), typeof(ChatServiceClient),
        typeof(Performance), typeof(DebuggerGUI), typeof(GmTools), typeof(CaptureImage), typeof(MoviePlayer),
        typeof(WechatUtils), typeof(HandlerNativeMsgInHost),
        // What is shown.
        typeof(SceneObject), typeof(UIFramework), typeof(GameGlobalSetting), typeof(InputManager), typeof(Key), typeof(UiEventTrigger),
        typeof(LuaCall), typeof(ComponentTypeLookup), typeof(SkeletalForUI), typeof(HoodleData.PathData), typeof(HelperUtils), typeof(TransformUtils),
        typeof(Tween), typeof(Ease), typeof(LoopKind),
        // Battles.
        typeof(LuaToHost), typeof(HeroBars), typeof(FightStatistics),
    ];

    private readonly GameFacade _facade;
    private readonly List<(string Name, HostFunction Function, bool IsGetter)> _all = [];

    public HostFunctions(GameFacade facade)
    {
        _facade = facade;
        AddPlatform();
        AddView();
        AddStage();
        AddMaps();
        AddTowerDefence();
    }

    public IReadOnlyList<(string Name, HostFunction Function, bool IsGetter)> All => _all;

    private T Get<T>() where T : Proxy => _facade.RetrieveProxy<T>();

    /// <summary>A call that needs a view module fails where there is no window.</summary>
    private T View<T>() where T : Mediator =>
        _facade.RetrieveMediator<T>() ?? throw new InvalidOperationException(typeof(T).Name + " is not there");

    private void Do(string name, Action<LuaRuntime> body) => _all.Add((name, lua =>
    {
        _facade.Work(body, lua);
        return 0;
    }, false));

    private void Answer(string name, Func<LuaRuntime, ScriptValue> body) => _all.Add((name, lua => lua.Return(body(lua)), false));

    /// <summary>Read like a field, without a call.</summary>
    private void Value(string name, Func<ScriptValue> body) => _all.Add((name, lua => lua.Return(body()), true));

    private void Object(string name, Func<object?> body) => Value(name, () => ScriptValue.Host(body()));
}
