using System.Collections;

namespace Ombrel.Base;

/// <summary>Work spread over frames: an enumerator that says with each yield what it waits for.</summary>
public sealed class Routine : IPending
{
    private readonly Stack<IEnumerator> calls = new();
    private readonly RoutineRunner runner;
    private object? awaited;
    private int resumeFrame;
    private bool running, stepping;

    internal Routine(RoutineRunner runner, IEnumerator steps)
    {
        this.runner = runner;
        calls.Push(steps);
        running = true;
    }

    public bool IsRunning => running;

    public bool IsDone => !running;

    /// <summary>Ends it where it stands; nothing after the current yield runs.</summary>
    public void Stop()
    {
        if (!running) return;
        running = false;
        if (!stepping) Release();
    }

    internal bool WaitsForEndOfFrame => ReferenceEquals(awaited, Wait.EndOfFrame);

    internal void Resume()
    {
        if (!running || stepping || runner.Frame < resumeFrame || !IsOver(awaited)) return;
        Step();
    }

    internal void Step()
    {
        stepping = true;
        try
        {
            while (running && calls.Count > 0)
            {
                var current = calls.Peek();
                if (!current.MoveNext())
                {
                    (calls.Pop() as IDisposable)?.Dispose();
                    continue;
                }
                awaited = current.Current;
                if (awaited is IEnumerator nested)
                {
                    calls.Push(nested);
                    continue;
                }
                resumeFrame = WaitsForEndOfFrame ? runner.Frame : runner.Frame + 1;
                return;
            }
            running = false;
        }
        catch (Exception error)
        {
            running = false;
            Log.Error($"A routine failed: {error}");
        }
        finally
        {
            stepping = false;
            if (!running) Release();
        }
    }

    private void Release()
    {
        while (calls.TryPop(out var call))
        {
            try
            {
                (call as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                Log.Error($"A routine failed while it was stopped: {error}");
            }
        }
        awaited = null;
    }

    private static bool IsOver(object? awaited) => awaited switch
    {
        IPending pending => pending.IsDone,
        Task task => task.IsCompleted,
        _ => true,
    };
}
