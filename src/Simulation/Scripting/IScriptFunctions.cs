namespace CSCommon.Scripting;

/// <summary>The functions that the scripts publish for the host. The script runtime implements it.</summary>
public interface IScriptFunctions
{
    /// <summary>Calls a function that answers nothing. A missing or failing function is logged, and play goes on.</summary>
    void CallFunction(string name, ReadOnlySpan<ScriptValue> arguments);

    /// <summary>The text that a function answers; empty when the scripts lack it.</summary>
    string CallForText(string name, ScriptValue argument);

    /// <summary>The host object that a function answers; none when the scripts lack it.</summary>
    object? CallForObject(string name, ScriptValue argument);
}
