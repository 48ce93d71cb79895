/*
 * Drives a progress bar for derived panels, which report through Status and ShowShare, while
 * UpdateVersionInfo fills the two version labels. OnCreated finds the nodes by fixed paths and has
 * to run first, since it also measures the full bar. A layout may lack any of these nodes: the
 * part that is missing is then skipped.
 */
using System.Globalization;

namespace ClientOnly.App;

/// <summary>A bar with its percentage, a line of text, and the versions here and on the server.</summary>
public abstract class ProgressPanel : Component
{
    private RectTransform? _progressImg;
    /// <summary>
    /// The width of the full bar, measured once; ShowShare changes the real width, so it can't be
    /// read again later.
    /// </summary>
    private float _progressImgWidth;
    private Label? _percentageText, _progressText, _localText, _remoteText;

    protected string Status
    {
        set
        {
            if (_progressText != null)
                _progressText.Text = value;
        }
    }

    public void UpdateVersionInfo(string? local, string? remote)
    {
        Show(_localText, VersionCheckerText.TipsLocal, local);
        Show(_remoteText, VersionCheckerText.TipsRemote, remote);
    }

    /// <summary>Of the whole, 0 to 1.</summary>
    protected void ShowShare(float share)
    {
        share = Math.Clamp(share, 0f, 1f);
        // A share of 0.25 on a bar 400 wide gives 100.
        _progressImg?.SetSize(0, share * _progressImgWidth);
        if (_percentageText != null)
            _percentageText.Text = (uint)(share * 100f) + "%";
    }

    protected override void OnCreated()
    {
        _progressImg = TransformUtils.GetComponent<RectTransform>(Transform, "Bottom/ProgressBar/Fill");
        _progressImgWidth = _progressImg?.Rect.Width ?? 0f;
        _percentageText = TransformUtils.GetComponent<Label>(Transform, "Bottom/ProgressBar/Text");
        _progressText = TransformUtils.GetComponent<Label>(Transform, "Bottom/ProgressText");
        _localText = TransformUtils.GetComponent<Label>(Transform, "TopLeft/LocalVerText");
        _remoteText = TransformUtils.GetComponent<Label>(Transform, "TopLeft/RemoteVerText");
        // Both version labels stay hidden until UpdateVersionInfo has something to put in them.
        _localText?.SceneObject.SetActive(false);
        _remoteText?.SceneObject.SetActive(false);
        if (_percentageText != null)
            _percentageText.Text = "100%";
    }

    private static void Show(Label? label, string format, string? version)
    {
        if (label == null)
            return;
        label.SceneObject.SetActive(true);
        // A null version leaves its place in the format empty.
        label.Text = string.Format(CultureInfo.InvariantCulture, format, version);
    }
}
