namespace MVC.Interface;

public interface IScheduler
{
    uint DelayCall(float delay, SchedulerCallback callback);
    uint RepeatCall(float interval, SchedulerCallback callback);
    uint RepeatCall(float interval, int times, SchedulerCallback callback);
    uint RepeatCall(float delay, float interval, int times, SchedulerCallback callback);
    void CancelCallback(SchedulerCallback callback);
}
