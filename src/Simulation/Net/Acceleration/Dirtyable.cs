namespace Tulvo.Runtime;

/// <summary>A value, and whether it has ever been written.</summary>
public sealed class Dirtyable<T>(T data)
{
    public T Data { get; } = data;

    public bool Dirty { get; set; }
}
