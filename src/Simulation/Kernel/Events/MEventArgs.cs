namespace MVC.Event;

/// <summary>What a listener hears. Every listener gets its own copy; the data object itself is shared.</summary>
public readonly struct MEventArgs(int type, object? data, object? sender)
{
    public int Type { get; } = type;
    public object? Data { get; } = data;
    public object? Sender { get; } = sender;

    /// <summary>The data as a <typeparamref name="T"/>; data of another type is an error of the caller.</summary>
    public T GetData<T>() => (T)Data!;
}
