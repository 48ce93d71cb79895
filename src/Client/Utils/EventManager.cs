namespace ClientOnly.AotCommon;

/// <summary>Handlers by the name of their event, and events that wait for theirs.</summary>
public sealed class EventManager
{
    private readonly Dictionary<string, List<OnEventHandler>> _events = [];
    private readonly Dictionary<string, StickyEventData> _pendingEventDataDict = [];

    public delegate void OnEventHandler(EventDesc description, object[] arguments);

    public static EventManager Instance { get; } = new();

    /// <summary>Forgets both.</summary>
    public void Init()
    {
        _events.Clear();
        _pendingEventDataDict.Clear();
    }

    public sealed record EventDesc;

    public sealed record StickyEventData(EventDesc EventDesc, object[] Args);
}
