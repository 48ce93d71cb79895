namespace ClientOnly.UI;

/// <summary>Gives the text on its object the scripts' words for a number, once.</summary>
public sealed class UIlocalization : Component
{
    [Stored] public int languageId { get; set; }

    protected override void OnStarted()
    {
        if (GetComponent<Label>() is { } label)
            label.Text = HostLuaBridge.GetTextFromLua(languageId);
    }
}
