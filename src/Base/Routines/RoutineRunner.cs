using System.Collections;

namespace Ombrel.Base;

/// <summary>Steps routines on the main loop, in the order in which they were started.</summary>
public sealed class RoutineRunner
{
    /// <summary>The runner that the main loop steps.</summary>
    public static RoutineRunner Main { get; } = new();

    private readonly List<Routine> routines = [];

    internal int Frame { get; private set; }

    /// <summary>Runs the first part at once.</summary>
    public Routine Start(IEnumerator steps)
    {
        var routine = new Routine(this, steps);
        routine.Step();
        if (routine.IsRunning) routines.Add(routine);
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
        for (int i = routines.Count - 1; i >= 0; i--) routines[i].Stop();
        routines.Clear();
    }

    private void ResumeAll(bool endOfFrame)
    {
        int count = routines.Count;
        for (int i = 0; i < count && i < routines.Count; i++)
            if (routines[i].WaitsForEndOfFrame == endOfFrame) routines[i].Resume();
        routines.RemoveAll(static routine => !routine.IsRunning);
    }
}
