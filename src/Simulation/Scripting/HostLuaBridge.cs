/// <summary>
/// The host's calls to the scripts, a line for each function. Without a script runtime they do nothing, so a battle
/// runs as well on its own.
/// </summary>
public static partial class HostLuaBridge
{
    /// <summary>The scripts' functions; none while no runtime has started.</summary>
    public static IScriptFunctions? Functions { get; set; }

    /// <summary>The running application's facade, through which calls ask for modules.</summary>
    public static GameFacade? Facade { get; set; }

    public static void CallFunction(string name, params ReadOnlySpan<ScriptValue> arguments)
    {
        if (Functions is not { } functions)
            return;
        if (Facade is { } facade)
            facade.Tell(functions, name, arguments);
        else
            functions.CallFunction(name, arguments);
    }
}
