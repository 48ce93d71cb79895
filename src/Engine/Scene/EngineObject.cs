namespace Ombrel.Engine;

/// <summary>What can be destroyed while others still hold it: ask <see cref="Existence.Alive"/> before use.</summary>
public abstract class EngineObject
{
    private static int lastId;

    /// <summary>Unique in the process and never 0.</summary>
    public int InstanceId { get; } = ++lastId;

    /// <summary>Tells those who keep records of objects.</summary>
    public static event Action<EngineObject>? Destroyed;

    internal bool IsDestroyed { get; private set; }

    private protected void MarkDestroyed()
    {
        IsDestroyed = true;
        Destroyed?.Invoke(this);
    }
}
