namespace Tulvo.Runtime;

public static class TaskExtensions
{
    /// <summary>Nobody waits for it; what goes wrong is logged.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task.ConfigureAwait(false);
        }
        catch (Exception e)
        {
            Log.Error("The acceleration service failed: " + e.Message);
        }
    }
}
