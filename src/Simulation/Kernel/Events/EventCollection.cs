namespace MVC.Event;

/// <summary>The listeners of one event, highest priority first.</summary>
public sealed class EventCollection
{
    private readonly List<EventData> _eventList = [];

    public int Count => _eventList.Count;
    public List<EventData> EventList => _eventList;

    /// <summary>Behind all listeners of the same priority.</summary>
    public void Add(EventData listener)
    {
        int place = _eventList.Count;
        while (place > 0 && _eventList[place - 1].Priority < listener.Priority)
            place--;
        _eventList.Insert(place, listener);
    }

    /// <summary>Takes one registration of the handler away.</summary>
    public void Remove(EventHandler handler)
    {
        for (int i = 0; i < _eventList.Count; i++)
        {
            if (_eventList[i].Handler == handler)
            {
                _eventList.RemoveAt(i);
                return;
            }
        }
    }

    public void Clear() => _eventList.Clear();
}
