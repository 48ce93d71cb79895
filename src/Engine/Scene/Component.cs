using System.Collections;

namespace Ombrel.Engine;

/// <summary>
/// Behaviour of a scene object. Created once when its object first becomes active, enabled at each activation, started
/// once before its first frame, then called every frame; all of it inside the call that makes or activates the object.
/// </summary>
public abstract class Component : EngineObject
{
    private readonly ComponentKind _kind;
    private List<Routine>? _routines;
    private bool _enabled = true, _created, _running;
    private string? _lastFailure;

    internal bool Started;
    internal int StartSlot = -1, FrameSlot = -1, LateSlot = -1, AnimationSlot = -1;

    protected Component() => _kind = ComponentKind.Of(GetType());

    public SceneObject SceneObject { get; internal set; } = null!;

    public Transform Transform => SceneObject.Transform;

    public RectTransform? RectTransform => SceneObject.Transform as RectTransform;

    public string Name => SceneObject.Name;

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (SceneObject != null)
                Refresh();
        }
    }

    /// <summary>Enabled, on an object that is active together with all its parents.</summary>
    public bool IsRunning => _running;

    public T? GetComponent<T>() where T : class => SceneObject.GetComponent<T>();

    public Component? GetComponent(Type type) => SceneObject.GetComponent(type);

    /// <summary>The first part runs at once. The routine ends with the object, and when the object is made inactive.</summary>
    public Routine? StartRoutine(IEnumerator steps)
    {
        if (!CanRunRoutines)
        {
            Log.Warning($"{GetType().Name} on {SceneObject.Path} is inactive and starts no routine");
            return null;
        }
        Routine routine = RoutineRunner.Main.Start(steps);
        // Its first part may have ended the object.
        if (!CanRunRoutines)
            routine.Stop();
        if (!routine.IsRunning)
            return routine;
        _routines ??= [];
        _routines.RemoveAll(static old => !old.IsRunning);
        _routines.Add(routine);
        return routine;
    }

    /// <summary>After so many seconds of game time, unless the object is gone or inactive by then.</summary>
    public Routine? CallLater(float seconds, Action call)
    {
        ArgumentNullException.ThrowIfNull(call);
        return StartRoutine(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(seconds);
            call();
        }
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (_routines == null)
            return;
        for (int i = _routines.Count - 1; i >= 0 && i < _routines.Count; i--)
            _routines[i].Stop();
        _routines.Clear();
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

    private bool CanRunRoutines => !IsDestroyed && (KeepsRoutinesWhenInactive || SceneObject.ActiveInHierarchy);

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
        if (IsDestroyed)
            return;
        if (!_created && SceneObject.ActiveInHierarchy)
        {
            _created = true;
            if (_kind.HasCreated)
                Guard(static c => c.OnCreated(), "creation");
        }
        bool wanted = _enabled && _created && SceneObject.ActiveInHierarchy && !IsDestroyed;
        if (wanted == _running)
            return;
        _running = wanted;
        if (wanted)
        {
            FrameList.Register(this, _kind);
            OnRunningChanged(true);
            if (_kind.HasEnabled)
                Guard(static c => c.OnEnabled(), "enabling");
        }
        else
        {
            FrameList.Unregister(this);
            OnRunningChanged(false);
            if (_kind.HasDisabled)
                Guard(static c => c.OnDisabled(), "disabling");
        }
    }

    internal void OnObjectInactive()
    {
        if (!KeepsRoutinesWhenInactive)
            StopAllRoutines();
    }

    internal void DestroyNow()
    {
        if (IsDestroyed)
            return;
        if (_running)
        {
            _running = false;
            FrameList.Unregister(this);
            OnRunningChanged(false);
            if (_kind.HasDisabled)
                Guard(static c => c.OnDisabled(), "disabling");
        }
        StopAllRoutines();
        if (IsDestroyed)
            return;
        if (_created && _kind.HasDestroyed)
            Guard(static c => c.OnDestroyed(), "destroying");
        IsDestroyed = true;
        Existence.End(this);
    }

    private void Guard(Action<Component> step, string what)
    {
        try
        {
            step(this);
        }
        catch (Exception error)
        {
            // The same failure in every frame would bury everything else.
            string failure = what + error.Message;
            if (failure == _lastFailure)
                return;
            _lastFailure = failure;
            Log.Error($"{GetType().Name} on {SceneObject.Path} failed in {what}: {error}");
        }
    }
}
