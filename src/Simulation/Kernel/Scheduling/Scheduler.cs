using MVC.Interface;

namespace MVC.Scheduler;

/// <summary>
/// Delayed and repeated calls for presentation and network. What changes a battle counts logic frames instead.
/// </summary>
public sealed class Scheduler : IScheduler
{
    private static Scheduler? _instance;
    private static Scheduler? _neverPause;

    private readonly Queue<SchedulerData> _cache = [];
    private readonly SlotMap<SchedulerCallback, SchedulerData> _schedulerDic = new();
    private readonly List<SchedulerData> _schedulerList = [];
    private uint _schedulerId;

    /// <summary>View time: stands still with the battle and runs ahead while frames are caught up.</summary>
    public static Scheduler Instance => _instance ??= new();

    /// <summary>Drawn frames, paused or not.</summary>
    public static Scheduler NeverPause => _neverPause ??= new();

    public static void Destroy()
    {
        _instance?.Empty();
        _neverPause?.Empty();
        _instance = _neverPause = null;
    }

    private void Empty()
    {
        _cache.Clear();
        _schedulerDic.Clear();
        _schedulerList.Clear();
    }

    public uint DelayCall(float delay, SchedulerCallback callback) => Register(delay, 0f, 1, callback);

    public uint RepeatCall(float interval, SchedulerCallback callback) => Register(0f, interval, int.MaxValue, callback);

    public uint RepeatCallForever(float interval, SchedulerCallback callback) => RepeatCall(interval, callback);

    public uint RepeatCall(float interval, int times, SchedulerCallback callback) => Register(0f, interval, times, callback);

    public uint RepeatCall(float delay, float interval, int times, SchedulerCallback callback) =>
        Register(delay, interval, times, callback);

    public uint RepeatCallWithDelay(float delay, float interval, int times, SchedulerCallback callback) =>
        Register(delay, interval, times, callback);

    // A callback is registered once at most: a new registration replaces the old one and takes its place.
    private uint Register(float delay, float interval, int times, SchedulerCallback callback)
    {
        CancelCallback(callback);
        SchedulerData entry = GetAvailableData();
        entry.Set(++_schedulerId, delay, interval, times, callback);
        _schedulerDic.Add(callback, entry);
        return entry.Id;
    }

    private SchedulerData GetAvailableData()
    {
        SchedulerData entry = _cache.TryPeek(out SchedulerData? oldest) && !_schedulerList.Contains(oldest) ? _cache.Dequeue() : new();
        entry.IsUsing = true;
        return entry;
    }

    public void CancelCallback(SchedulerCallback callback)
    {
        if (!_schedulerDic.Remove(callback, out SchedulerData? entry))
            return;
        entry.IsUsing = false;
        _cache.Enqueue(entry);
    }

    public void CancelCallback(uint id)
    {
        if (id == 0)
            return;
        foreach (SchedulerData entry in _schedulerDic.Values)
        {
            if (entry.Id == id)
            {
                CancelCallback(entry.Callback);
                return;
            }
        }
    }

    public void Update(float dt)
    {
        foreach (SchedulerData entry in _schedulerDic.Values)
            _schedulerList.Add(entry);

        int count = _schedulerList.Count;
        for (int i = 0; i < count && i < _schedulerList.Count; i++)
        {
            SchedulerData entry = _schedulerList[i];
            if (!entry.IsUsing)
                continue;

            SchedulerCallback callback = entry.Callback;
            bool due = entry.Advance(dt, out float sinceLastCall);
            // Gone before its last call, so that the callback may register itself again.
            if (entry.IsDone)
                CancelCallback(callback);
            if (due)
                Call(callback, sinceLastCall);
        }
        _schedulerList.Clear();
    }

    private static void Call(SchedulerCallback callback, float sinceLastCall)
    {
        Profiler.BeginSample(callback);
        try
        {
            callback(sinceLastCall);
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
        }
        Profiler.EndSample();
    }
}
