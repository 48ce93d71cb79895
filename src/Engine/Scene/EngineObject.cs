namespace Ombrel.Engine;

/// <summary>What can be destroyed while others still hold it: ask <see cref="Existence.Alive"/> before use.</summary>
public abstract class EngineObject
{
    private static int _lastId;

    /// <summary>Unique in the process and never 0.</summary>
    public int InstanceId { get; } = ++_lastId;

    internal bool IsDestroyed { get; private protected set; }
}
