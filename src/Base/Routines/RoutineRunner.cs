using System.Collections;

namespace Ombrel.Base;

/// <summary>Steps routines on the main loop, in the order in which they were started.</summary>
public sealed class RoutineRunner
{
    /// <summary>The runner that the main loop steps.</summary>
    public static RoutineRunner Main { get; } = new();

    private readonly List<Routine> _routines = [];

    internal int Frame { get; private set; }

    /// <summary>Runs the first part at once.</summary>
    public Routine Start(IEnumerator steps)
    {
        var routine = new Routine(this, steps);
        routine.Step();
        if (routine.IsRunning)
            _routines.Add(routine);
        return routine;
    }

    /// <summary>Before everything else of a frame: what waits for the next frame may go on in this one.</summary>
    public void BeginFrame() => Frame++;

    /// <summary>Once a frame, after the frame steps of all components.</summary>
    public void StepFrame() => ResumeAll(endOfFrame: false);

    /// <summary>Once a frame, after drawing.</summary>
    public void StepEndOfFrame() => ResumeAll(endOfFrame: true);

    public void StopAll()
    {
        for (int i = _routines.Count - 1; i >= 0; i--)
            _routines[i].Stop();
        _routines.Clear();
    }

    private void ResumeAll(bool endOfFrame)
    {
        int count = _routines.Count;
        for (int i = 0; i < count && i < _routines.Count; i++)
        {
            if (_routines[i].WaitsForEndOfFrame == endOfFrame)
                _routines[i].Resume();
        }
        _routines.RemoveAll(static routine => !routine.IsRunning);
    }
}
