namespace Ombrel.Engine;

/// <summary>The running components that want one of the frame callbacks, in the order in which they were enabled.</summary>
internal sealed class FrameList
{
    private static readonly FrameList Starts = new(static (c, slot) => c.StartSlot = slot);
    private static readonly FrameList Frames = new(static (c, slot) => c.FrameSlot = slot);
    private static readonly FrameList Animations = new(static (c, slot) => c.AnimationSlot = slot);
    private static readonly FrameList LateFrames = new(static (c, slot) => c.LateSlot = slot);

    private readonly List<Component?> _components = [];
    private readonly Action<Component, int> _setSlot;
    private int _holes;

    private FrameList(Action<Component, int> setSlot) => _setSlot = setSlot;

    public static void Register(Component component, ComponentKind kind)
    {
        if (kind.HasStarted && !component.Started)
            Starts.Add(component);
        if (kind.HasFrame)
            Frames.Add(component);
        if (kind.HasAnimation)
            Animations.Add(component);
        if (kind.HasLateFrame)
            LateFrames.Add(component);
    }

    public static void Unregister(Component component)
    {
        Starts.Remove(component, component.StartSlot);
        Frames.Remove(component, component.FrameSlot);
        Animations.Remove(component, component.AnimationSlot);
        LateFrames.Remove(component, component.LateSlot);
    }

    public static void StepFrames()
    {
        StartNewOnes();
        Frames.Run(static c => c.StepFrame());
    }

    public static void StepAnimations() => Animations.Run(static c => c.Animate());

    public static void StepLateFrames()
    {
        StartNewOnes();
        LateFrames.Run(static c => c.StepLateFrame());
    }

    private static void StartNewOnes()
    {
        // Starting one may enable others: they start in the same pass.
        for (int i = 0; i < Starts._components.Count; i++)
        {
            if (Starts._components[i] is not { } component)
                continue;
            Starts.Remove(component, i);
            component.Started = true;
            component.Start();
        }
        Starts.Compact();
    }

    private void Add(Component component)
    {
        _setSlot(component, _components.Count);
        _components.Add(component);
    }

    private void Remove(Component component, int slot)
    {
        if (slot < 0)
            return;
        _components[slot] = null;
        _setSlot(component, -1);
        _holes++;
    }

    private void Run(Action<Component> step)
    {
        Compact();
        int count = _components.Count;
        for (int i = 0; i < count; i++)
        {
            if (_components[i] is { } component)
                step(component);
        }
    }

    private void Compact()
    {
        if (_holes == 0)
            return;
        int kept = 0;
        for (int i = 0; i < _components.Count; i++)
        {
            if (_components[i] is not { } component)
                continue;
            _components[kept] = component;
            _setSlot(component, kept++);
        }
        _components.RemoveRange(kept, _components.Count - kept);
        _holes = 0;
    }
}
