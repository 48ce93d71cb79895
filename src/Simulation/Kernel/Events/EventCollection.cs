namespace MVC.Event;

/// <summary>The listeners of one event, highest priority first.</summary>
public sealed class EventCollection
{
    private readonly List<EventData> eventList = [];

    public int Count => eventList.Count;
    public List<EventData> EventList => eventList;

    /// <summary>Behind all listeners of the same priority.</summary>
    public void Add(EventData listener)
    {
        int place = eventList.Count;
        while (place > 0 && eventList[place - 1].Priority < listener.Priority)
            place--;
        eventList.Insert(place, listener);
    }

    /// <summary>Takes one registration of the handler away.</summary>
    public void Remove(EventHandler handler)
    {
        for (int i = 0; i < eventList.Count; i++)
        {
            if (eventList[i].Handler == handler)
            {
                eventList.RemoveAt(i);
                return;
            }
        }
    }

    public void Clear() => eventList.Clear();
}
