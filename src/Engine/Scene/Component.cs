using System.Collections;

namespace Ombrel.Engine;

/// <summary>
/// Behaviour of a scene object. Created once when its object first becomes active, enabled at each activation, started
/// once before its first frame, then called every frame; all of it inside the call that makes or activates the object.
/// </summary>
public abstract class Component : EngineObject
{
    private readonly ComponentKind kind;
    private List<Routine>? routines;
    private bool enabled = true, created, running;

    internal bool Started;
    internal int StartSlot = -1, FrameSlot = -1, LateSlot = -1, AnimationSlot = -1;

    protected Component() => kind = ComponentKind.Of(GetType());

    public SceneObject SceneObject { get; internal set; } = null!;

    public Transform Transform => SceneObject.Transform;

    public RectTransform? RectTransform => SceneObject.Transform as RectTransform;

    public string Name => SceneObject.Name;

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (SceneObject != null) Refresh();
        }
    }

    /// <summary>Enabled, on an object that is active together with all its parents.</summary>
    public bool IsRunning => running;

    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();

    /// <summary>The first part runs at once. The routine ends with the object, and when the object is made inactive.</summary>
    public Routine? StartRoutine(IEnumerator steps)
    {
        if (!KeepsRoutinesWhenInactive && !SceneObject.ActiveInHierarchy)
        {
            Log.Warning($"{GetType().Name} on {SceneObject.Path} is inactive and starts no routine");
            return null;
        }
        var routine = RoutineRunner.Main.Start(steps);
        if (!routine.IsRunning) return routine;
        routines ??= [];
        routines.RemoveAll(static old => !old.IsRunning);
        routines.Add(routine);
        return routine;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (routines == null) return;
        for (int i = routines.Count - 1; i >= 0 && i < routines.Count; i--) routines[i].Stop();
        routines.Clear();
    }

    /// <summary>Removes only this component, at the end of the frame.</summary>
    public void Destroy() => SceneManager.DestroyLater(this, 0f);

    protected virtual bool KeepsRoutinesWhenInactive => false;

    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    protected virtual void OnStarted() { }

    protected virtual void OnFrame() { }

    /// <summary>After the frame step of every component.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    /// <summary>For the engine's own lists, so that nobody's override can leave them out.</summary>
    private protected virtual void OnRunningChanged(bool running) { }

    /// <summary>Between the frame steps and the late steps of all components.</summary>
    private protected virtual void OnAnimate() { }

    internal void Start() => Guard(static c => c.OnStarted(), "its start");

    internal void StepFrame() => Guard(static c => c.OnFrame(), "its frame step");

    internal void Animate() => Guard(static c => c.OnAnimate(), "its animation");

    internal void StepLateFrame() => Guard(static c => c.OnLateFrame(), "its late step");

    /// <summary>Brings the component to the state its object asks for; safe to call from inside its own callbacks.</summary>
    internal void Refresh()
    {
        if (IsDestroyed) return;
        if (!created && SceneObject.ActiveInHierarchy)
        {
            created = true;
            if (kind.HasCreated) Guard(static c => c.OnCreated(), "creation");
        }
        bool wanted = enabled && created && SceneObject.ActiveInHierarchy && !IsDestroyed;
        if (wanted == running) return;
        running = wanted;
        if (wanted)
        {
            FrameList.Register(this, kind);
            OnRunningChanged(true);
            if (kind.HasEnabled) Guard(static c => c.OnEnabled(), "enabling");
        }
        else
        {
            FrameList.Unregister(this);
            OnRunningChanged(false);
            if (kind.HasDisabled) Guard(static c => c.OnDisabled(), "disabling");
        }
    }

    internal void OnObjectInactive()
    {
        if (!KeepsRoutinesWhenInactive) StopAllRoutines();
    }

    internal void DestroyNow()
    {
        if (IsDestroyed) return;
        if (running)
        {
            running = false;
            FrameList.Unregister(this);
            OnRunningChanged(false);
            if (kind.HasDisabled) Guard(static c => c.OnDisabled(), "disabling");
        }
        StopAllRoutines();
        if (IsDestroyed) return;
        if (created && kind.HasDestroyed) Guard(static c => c.OnDestroyed(), "destroying");
        IsDestroyed = true;
    }

    private void Guard(Action<Component> step, string what)
    {
        try
        {
            step(this);
        }
        catch (Exception error)
        {
            Log.Error($"{GetType().Name} on {SceneObject.Path} failed in {what}: {error}");
        }
    }
}
