namespace ClientOnly.UI;

/// <summary>A form as its manager knows it, from one opening on.</summary>
public sealed class UIForm(int serialId, string assetName, UIGroup group, UIFormLogic logic, bool pauseCovered)
{
    public int SerialId { get; } = serialId;

    public string UIFormAssetName { get; } = assetName;

    public UIGroup UIGroup { get; } = group;

    public UIFormLogic Logic { get; } = logic;

    /// <summary>Forms below it in its group stand still.</summary>
    public bool PauseCoveredUIForm { get; } = pauseCovered;

    internal bool IsPaused { get; private set; }

    internal bool IsCovered { get; private set; }

    internal int Depth { get; set; } = -1;

    public void OnPause()
    {
        IsPaused = true;
        Logic.OnPause();
    }

    public void OnResume()
    {
        IsPaused = false;
        Logic.OnResume();
    }

    internal void Cover(bool covered)
    {
        if (IsCovered == covered)
            return;
        IsCovered = covered;
        if (covered)
            Logic.OnCover();
        else
            Logic.OnReveal();
    }
}
