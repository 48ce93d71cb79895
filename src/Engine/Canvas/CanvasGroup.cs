namespace Ombrel.Engine;

/// <summary>Fades everything below it, or closes it to the player.</summary>
public sealed class CanvasGroup : Component
{
    [Stored] public float Alpha { get; set; } = 1f;

    [Stored]
    public bool Interactable
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (IsRunning)
                Selectable.RefreshBelow(SceneObject);
        }
    } = true;

    /// <summary>Off: pointers reach what lies behind.</summary>
    [Stored] public bool BlocksPointers { get; set; } = true;

    /// <summary>Groups further up don't count for what stands below this one.</summary>
    [Stored] public bool IgnoresOuterGroups { get; set; }

    /// <summary>The nearest group upward, as the canvas found it.</summary>
    internal CanvasGroup? Outer { get; set; }

    internal float TotalAlpha
    {
        get
        {
            float alpha = 1f;
            for (CanvasGroup? group = this; group != null; group = group.IgnoresOuterGroups ? null : group.Outer)
                alpha *= group.Alpha;
            return alpha;
        }
    }

    public static bool AllowsInput(Transform at) => AllUp(at, static group => group.Interactable);

    public static bool AllowsPointers(Transform at) => AllUp(at, static group => group.BlocksPointers);

    internal static CanvasGroup? Around(Transform? node)
    {
        for (; node != null; node = node.Parent)
        {
            if (node.SceneObject.GetComponent<CanvasGroup>() is { IsRunning: true } group)
                return group;
        }
        return null;
    }

    private static bool AllUp(Transform at, Func<CanvasGroup, bool> allows)
    {
        for (CanvasGroup? group = Around(at); group != null; group = group.IgnoresOuterGroups ? null : Around(group.Transform.Parent))
        {
            if (!allows(group))
                return false;
        }
        return true;
    }

    private protected override void OnRunningChanged(bool running)
    {
        CanvasTree.MarkChanged();
        if (!Interactable)
            Selectable.RefreshBelow(SceneObject);
    }
}
