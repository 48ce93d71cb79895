namespace ClientOnly.Tools;

/// <summary>A command without arguments.</summary>
public sealed class CheatItemButton : CheatItemBase
{
    protected override void OnStarted()
    {
        Label caption = SceneObject.GetComponentInChildren<Label>()!;
        caption.Text = Action.Name;
        GetComponent<Button>()!.Clicked = () => StartRoutine(Run([], caption, Action.Name));
    }
}
