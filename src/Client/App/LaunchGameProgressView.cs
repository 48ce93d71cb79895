using System.Globalization;
using Client.Common;

namespace ClientOnly.App;

/// <summary>The bar of the start-up steps.</summary>
public sealed class LaunchGameProgressView : Component
{
    private RectTransform? _progressImg;
    private float _progressImgWidth;
    private Label? _percentageText, _progressText, _localText, _remoteText;

    public void UpdateProgress(int current, int max)
    {
        float share = Math.Clamp((float)current / max, 0f, 1f);
        _progressImg?.SetSize(0, share * _progressImgWidth);
        if (_percentageText != null)
            _percentageText.Text = (uint)(share * 100f) + "%";
    }

    public void UpdateVersionInfo(string? local, string? remote)
    {
        Show(_localText, VersionCheckerText.TipsLocal, local);
        Show(_remoteText, VersionCheckerText.TipsRemote, remote);
    }

    protected override void OnCreated() => InitVariable();

    private void InitVariable()
    {
        _progressImg = TransformUtils.GetComponent<RectTransform>(Transform, "Bottom/ProgressBar/Fill");
        _progressImgWidth = _progressImg?.Rect.Width ?? 0f;
        _percentageText = TransformUtils.GetComponent<Label>(Transform, "Bottom/ProgressBar/Text");
        _progressText = TransformUtils.GetComponent<Label>(Transform, "Bottom/ProgressText");
        _localText = TransformUtils.GetComponent<Label>(Transform, "TopLeft/LocalVerText");
        _remoteText = TransformUtils.GetComponent<Label>(Transform, "TopLeft/RemoteVerText");
        _localText?.SceneObject.SetActive(false);
        _remoteText?.SceneObject.SetActive(false);
        if (_percentageText != null)
            _percentageText.Text = "100%";
        if (_progressText != null)
            _progressText.Text = VersionCheckerText.TipsEnterGame;
        if (VersionData.Current is { } current && VersionData.Remote is { } remote)
            UpdateVersionInfo(current.Version, remote.Version);
    }

    private static void Show(Label? label, string format, string? version)
    {
        if (label == null)
            return;
        label.SceneObject.SetActive(true);
        label.Text = string.Format(CultureInfo.InvariantCulture, format, version);
    }
}
