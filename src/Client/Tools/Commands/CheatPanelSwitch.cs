namespace ClientOnly.Tools;

/// <summary>A button that opens one of the panels beside it in place of the others, and closes it again.</summary>
public sealed class CheatPanelSwitch : Component
{
    [Stored] private CheatActionPanel _panel = null!;

    protected override void OnStarted() => GetComponent<Button>()!.Clicked = Press;

    private void Press()
    {
        bool wasOpen = _panel.SceneObject.ActiveSelf;
        foreach (CheatActionPanel other in Transform.Root.SceneObject.GetComponentsInChildren<CheatActionPanel>())
            other.Close();
        if (!wasOpen)
            _panel.Show();
    }
}
