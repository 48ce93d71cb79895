namespace MVC.Scheduler;

/// <summary>
/// Hears the seconds since its previous call. The scheduler knows a callback by its object and method, so pass
/// methods, never lambdas.
/// </summary>
public delegate void SchedulerCallback(float elapsed);
