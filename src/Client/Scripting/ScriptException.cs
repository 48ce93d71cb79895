namespace ClientOnly.Scripting;

/// <summary>A script function has failed; the message is the scripts' own, with its place and the calls that led there.</summary>
public sealed class ScriptException(string message) : Exception(message);
