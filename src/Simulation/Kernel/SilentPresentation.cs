namespace Ombrel.Kernal;

/// <summary>The presentation of a run without a window.</summary>
public sealed class SilentPresentation : IPresentation
{
    public static readonly SilentPresentation Instance = new();

    public bool Pause
    {
        set { }
    }

    public object? GroupViews => null;

    public void Render(float deltaTime)
    {
    }

    public string GetText(string key) => key;

    public void ShowNightMask(bool visible)
    {
    }

    public void ShowTargetMarks(List<RoleData> targets, bool visible)
    {
    }

    public void EnablePreMove(bool enable)
    {
    }

    public void CleanUpAssets()
    {
    }

    public void Vibrate(long milliseconds, float amplitude)
    {
    }
}
