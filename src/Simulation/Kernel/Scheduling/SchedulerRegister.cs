using MVC.Interface;

namespace MVC.Scheduler;

/// <summary>Base of what waits in view time. It keeps no list: its owner cancels what it registered.</summary>
public class SchedulerRegister : IScheduler
{
    public virtual uint DelayCall(float delay, SchedulerCallback callback) => Scheduler.Instance.DelayCall(delay, callback);

    public virtual uint RepeatCall(float interval, SchedulerCallback callback) =>
        Scheduler.Instance.RepeatCall(interval, callback);

    public virtual uint RepeatCall(float interval, int times, SchedulerCallback callback) =>
        Scheduler.Instance.RepeatCall(interval, times, callback);

    public virtual uint RepeatCall(float delay, float interval, int times, SchedulerCallback callback) =>
        Scheduler.Instance.RepeatCall(delay, interval, times, callback);

    public virtual void CancelCallback(SchedulerCallback callback) => Scheduler.Instance.CancelCallback(callback);
}
