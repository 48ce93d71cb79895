using System.Collections;

namespace Ombrel.Base;

/// <summary>Work spread over frames: an enumerator that says with each yield what it waits for.</summary>
public sealed class Routine : IPending
{
    private readonly Stack<IEnumerator> _calls = new();
    private readonly RoutineRunner _runner;
    private object? _awaited;
    private int _resumeFrame;
    private bool _running, _stepping;

    internal Routine(RoutineRunner runner, IEnumerator steps)
    {
        _runner = runner;
        _calls.Push(steps);
        _running = true;
    }

    public bool IsRunning => _running;

    public bool IsDone => !_running;

    /// <summary>Ends it where it stands; nothing after the current yield runs.</summary>
    public void Stop()
    {
        if (!_running)
            return;
        _running = false;
        if (!_stepping)
            Release();
    }

    internal bool WaitsForEndOfFrame => ReferenceEquals(_awaited, Wait.EndOfFrame);

    internal void Resume()
    {
        if (!_running || _stepping || _runner.Frame < _resumeFrame || !IsOver(_awaited))
            return;
        Step();
    }

    internal void Step()
    {
        _stepping = true;
        try
        {
            while (_running && _calls.Count > 0)
            {
                IEnumerator current = _calls.Peek();
                if (!current.MoveNext())
                {
                    (_calls.Pop() as IDisposable)?.Dispose();
                    continue;
                }
                _awaited = current.Current;
                if (_awaited is IEnumerator nested)
                {
                    _calls.Push(nested);
                    continue;
                }
                _resumeFrame = WaitsForEndOfFrame ? _runner.Frame : _runner.Frame + 1;
                return;
            }
            _running = false;
        }
        catch (Exception error)
        {
            _running = false;
            Log.Error($"A routine failed: {error}");
        }
        finally
        {
            _stepping = false;
            if (!_running)
                Release();
        }
    }

    private void Release()
    {
        while (_calls.TryPop(out IEnumerator? call))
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
        _awaited = null;
    }

    private static bool IsOver(object? awaited) => awaited switch
    {
        IPending pending => pending.IsDone,
        Task task => task.IsCompleted,
        _ => true,
    };
}
