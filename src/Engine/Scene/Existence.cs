using System.Diagnostics.CodeAnalysis;

namespace Ombrel.Engine;

public static class Existence
{
    /// <summary>For those who keep records of objects: it does nothing any more, whoever still holds it.</summary>
    public static event Action<object>? Ended;

    public static void End(object thing) => Ended?.Invoke(thing);

    /// <summary>False for null and for what has been destroyed.</summary>
    public static bool Alive([NotNullWhen(true)] this EngineObject? thing) => thing is { IsDestroyed: false };
}
