using CSCommon.Scripting;

namespace Ombrel.Simulation.Tests;

/// <summary>Stands in for scripts that do something when they hear of something, for the first time or for a later one.</summary>
public sealed class ActingScripts(string call, Action act, int time = 1) : IScriptFunctions
{
    public bool HaveActed { get; private set; }

    public void CallFunction(string name, ReadOnlySpan<ScriptValue> arguments)
    {
        if (name != call || --time != 0)
            return;
        HaveActed = true;
        act();
    }

    public string CallForText(string name, ScriptValue argument) => "";

    public object? CallForObject(string name, ScriptValue argument) => null;
}
