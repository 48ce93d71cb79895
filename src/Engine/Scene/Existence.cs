using System.Diagnostics.CodeAnalysis;

namespace Ombrel.Engine;

public static class Existence
{
    /// <summary>False for null and for what has been destroyed.</summary>
    public static bool Alive([NotNullWhen(true)] this EngineObject? thing) => thing is { IsDestroyed: false };
}
