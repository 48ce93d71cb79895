namespace Ombrel.Engine;

/// <summary>The running components that want one of the frame callbacks, in the order in which they were enabled.</summary>
internal sealed class FrameList
{
    private static readonly FrameList Starts = new(static (c, slot) => c.StartSlot = slot);
    private static readonly FrameList Frames = new(static (c, slot) => c.FrameSlot = slot);
    private static readonly FrameList Animations = new(static (c, slot) => c.AnimationSlot = slot);
    private static readonly FrameList LateFrames = new(static (c, slot) => c.LateSlot = slot);

    private readonly List<Component?> components = [];
    private readonly Action<Component, int> setSlot;
    private int holes;

    private FrameList(Action<Component, int> setSlot) => this.setSlot = setSlot;

    public static void Register(Component component, ComponentKind kind)
    {
        if (kind.HasStarted && !component.Started) Starts.Add(component);
        if (kind.HasFrame) Frames.Add(component);
        if (kind.HasAnimation) Animations.Add(component);
        if (kind.HasLateFrame) LateFrames.Add(component);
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
        // starting one may enable others: they start in the same pass
        for (int i = 0; i < Starts.components.Count; i++)
        {
            if (Starts.components[i] is not { } component) continue;
            Starts.Remove(component, i);
            component.Started = true;
            component.Start();
        }
        Starts.Compact();
    }

    private void Add(Component component)
    {
        setSlot(component, components.Count);
        components.Add(component);
    }

    private void Remove(Component component, int slot)
    {
        if (slot < 0) return;
        components[slot] = null;
        setSlot(component, -1);
        holes++;
    }

    private void Run(Action<Component> step)
    {
        Compact();
        int count = components.Count;
        for (int i = 0; i < count; i++)
            if (components[i] is { } component) step(component);
    }

    private void Compact()
    {
        if (holes == 0) return;
        int kept = 0;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is not { } component) continue;
            components[kept] = component;
            setSlot(component, kept++);
        }
        components.RemoveRange(kept, components.Count - kept);
        holes = 0;
    }
}
