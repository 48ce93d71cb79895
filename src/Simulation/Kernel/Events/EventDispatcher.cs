/*
 * Keeps one EventCollection per event type and runs its listeners on the caller's thread before
 * DispatchEvent returns. The shorter overloads pass through to the one with three arguments.
 * Emptied collections and used snapshots wait in two queues to be taken again.
 */
using MVC.Interface;

namespace MVC.Event;

/// <summary>
/// The client's events: a dispatch calls the listeners at once, highest priority first. It works on a copy of the
/// list, so listeners may come and go while they run.
/// </summary>
public class EventDispatcher : IEventDispatcher, IEventListener
{
    private readonly Dictionary<int, EventCollection> _eventList = [];
    private readonly Queue<EventCollection> _eventCollectionCache = [];
    private readonly Queue<List<EventData>> _eventListCache = [];

    public virtual void DispatchEvent(int type) => DispatchEvent(type, null);

    public virtual void DispatchEvent(int type, object? data) => DispatchEvent(type, data, null);

    public virtual void DispatchEvent(int type, object? data, object? sender)
    {
        if (!_eventList.TryGetValue(type, out EventCollection? listeners))
            return;

        var args = new MEventArgs(type, data, sender);
        // The list is out of the cache while in use, so a listener that dispatches again gets a
        // different one.
        List<EventData> snapshot = _eventListCache.TryDequeue(out List<EventData>? spare) ? spare : [];
        // A listener removed during this dispatch is still called from the snapshot; one added now
        // waits for the next dispatch.
        snapshot.AddRange(listeners.EventList);
        foreach (EventData listener in snapshot)
        {
            try
            {
                listener.Handler(args);
            }
            catch (Exception e) when (e is not BattleLeftException)
            {
                // A failing listener is only logged and the next ones still run;
                // BattleLeftException isn't caught and ends the dispatch.
                Log.Error("DispatchEvent exception: " + e);
            }
        }
        snapshot.Clear();
        _eventListCache.Enqueue(snapshot);
    }

    public virtual void AddEventListener(int type, EventHandler handler, int priority)
    {
        if (!_eventList.TryGetValue(type, out EventCollection? listeners))
        {
            listeners = _eventCollectionCache.TryDequeue(out EventCollection? spare) ? spare : new();
            _eventList.Add(type, listeners);
        }
        listeners.Add(new(type, priority, handler));
    }

    public virtual void RemoveEventListener(int type)
    {
        if (_eventList.TryGetValue(type, out EventCollection? listeners))
            Recycle(type, listeners);
    }

    public virtual void RemoveEventListener(int type, EventHandler handler)
    {
        if (!_eventList.TryGetValue(type, out EventCollection? listeners))
            return;
        // Only one registration goes, so a handler added twice stays once and keeps the collection
        // alive.
        listeners.Remove(handler);
        if (listeners.Count == 0)
            Recycle(type, listeners);
    }

    private void Recycle(int type, EventCollection listeners)
    {
        // Must be empty before it is cached, since AddEventListener hands it to another type as it
        // is.
        listeners.Clear();
        _eventList.Remove(type);
        _eventCollectionCache.Enqueue(listeners);
    }
}
