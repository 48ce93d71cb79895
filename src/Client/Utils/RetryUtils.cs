namespace ClientOnly.AotCommon;

public static class RetryUtils
{
    private const int MostTries = 10, Delay = 500, DelayWithoutNetwork = 3000;

    /// <summary>Tries ten times, with a pause between, which is longer without a network. The last error goes to the caller.</summary>
    public static async Task<T> RunWithRetry<T>(string name, Func<Task<T>> action, CancellationToken cancellation)
    {
        for (int tries = 1; ; tries++)
        {
            cancellation.ThrowIfCancellationRequested();
            try
            {
                return await action();
            }
            catch (Exception error) when (error is not OperationCanceledException && tries < MostTries)
            {
                int delay = Device.NetworkReachable ? Delay : DelayWithoutNetwork;
                Log.Warning($"[Init] {name} got error. retrying: {tries}/{MostTries}. delay: {delay}. detail: {error.Message}");
                await Task.Delay(delay, cancellation);
            }
        }
    }
}
