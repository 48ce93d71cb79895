using CSCommon.Scripting;

namespace Ombrel.Simulation.Tests;

/// <summary>Stands in for scripts that do something when they first hear of something.</summary>
public sealed class ActingScripts(string call, Action act) : IScriptFunctions
{
    public bool HaveActed { get; private set; }

    public void CallFunction(string name, ReadOnlySpan<ScriptValue> arguments)
    {
        if (HaveActed || name != call)
            return;
        HaveActed = true;
        act();
    }

    public string CallForText(string name, ScriptValue argument) => "";

    public object? CallForObject(string name, ScriptValue argument) => null;
}
