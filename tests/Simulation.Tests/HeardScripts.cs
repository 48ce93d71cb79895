using CSCommon.Scripting;

namespace Ombrel.Simulation.Tests;

/// <summary>Stands in for the scripts: every call as a line, the name and the plain arguments.</summary>
public sealed class HeardScripts : IScriptFunctions
{
    public List<string> Heard { get; } = [];

    public void CallFunction(string name, ReadOnlySpan<ScriptValue> arguments)
    {
        foreach (ScriptValue argument in arguments)
        {
            name += " " + argument.Kind switch
            {
                ScriptValue.Kinds.Integer => argument.Integer,
                ScriptValue.Kinds.Number => argument.Number,
                ScriptValue.Kinds.Boolean => argument.Boolean,
                _ => argument.Reference,
            };
        }
        Heard.Add(name);
    }

    public string CallForText(string name, ScriptValue argument) => "";

    public object? CallForObject(string name, ScriptValue argument) => null;
}
