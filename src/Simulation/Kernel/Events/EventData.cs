/*
 * Ties a handler to its event type and priority, unchangeable because EventCollection orders by
 * priority on insertion.
 */
namespace MVC.Event;

/// <summary>One listener of one event.</summary>
public sealed class EventData(int type, int priority, EventHandler handler)
{
    public int Type { get; } = type;
    public int Priority { get; } = priority;
    public EventHandler Handler { get; } = handler;
}
