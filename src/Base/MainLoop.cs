using System.Collections.Concurrent;

namespace Ombrel.Base;

/// <summary>Hands work from any thread to the main loop, which does it once a frame in the order of posting.</summary>
public static class MainLoop
{
    private static readonly ConcurrentQueue<Action> Posted = new();
    private static readonly LoopContext Context = new();

    /// <summary>
    /// Makes the calling thread the main one: whatever it awaits goes on in <see cref="Drain"/>. So it must never block
    /// on a task.
    /// </summary>
    public static void Install() => SynchronizationContext.SetSynchronizationContext(Context);

    public static void Post(Action work) => Posted.Enqueue(work);

    /// <summary>Does what was posted before the call; what is posted meanwhile waits for the next frame.</summary>
    public static void Drain()
    {
        for (int left = Posted.Count; left > 0 && Posted.TryDequeue(out Action? work); left--)
        {
            try
            {
                work();
            }
            catch (Exception error)
            {
                Log.Error($"Work handed to the main loop failed: {error}");
            }
        }
    }

    private sealed class LoopContext : SynchronizationContext
    {
        public override void Post(SendOrPostCallback callback, object? state) => MainLoop.Post(() => callback(state));

        public override void Send(SendOrPostCallback callback, object? state)
        {
            if (Current == this)
            {
                callback(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            MainLoop.Post(() =>
            {
                try
                {
                    callback(state);
                }
                finally
                {
                    done.Set();
                }
            });
            done.Wait();
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
