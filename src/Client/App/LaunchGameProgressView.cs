namespace ClientOnly.App;

/// <summary>The bar of the start-up steps.</summary>
public sealed class LaunchGameProgressView : ProgressPanel
{
    public void UpdateProgress(int current, int max)
    {
        ShowShare((float)current / max);
        TrackEvent.StartGame(current);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Status = VersionCheckerText.TipsEnterGame;
        if (VersionData.Current is { } current && VersionData.Remote is { } remote)
            UpdateVersionInfo(current.Version, remote.Version);
    }
}
