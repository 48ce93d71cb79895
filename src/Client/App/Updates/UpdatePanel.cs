using System.Globalization;

namespace ClientOnly.App;

/// <summary>How far an update is, and how fast it comes.</summary>
public sealed class UpdatePanel : ProgressPanel
{
    private const float Megabyte = 1024f * 1024f;

    private ulong _lastBytes, _lastTimeBytes;
    private double _lastTime;
    private float _speed;

    /// <summary>The bar never goes back, but it may jump to its end. With 0 another download begins.</summary>
    public void UpdateProgress(ulong loaded, ulong total)
    {
        if (loaded != 0 && loaded != total && loaded < _lastBytes)
            return;
        _lastBytes = loaded;
        ShowShare(loaded == 0 ? 0f : (float)loaded / total);
        if (loaded == 0)
        {
            (_speed, _lastTimeBytes, _lastTime) = (0f, 0, Clock.RealTime);
            Status = VersionCheckerText.TipsInit;
        }
        else if (loaded == total)
        {
            Status = VersionCheckerText.TipsEnterGame;
        }
        else
        {
            ShowSpeed(loaded, total);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Status = VersionCheckerText.TipsInit;
    }

    /// <summary>What came in the last second, or in the first one so far.</summary>
    private void ShowSpeed(ulong loaded, ulong total)
    {
        if (Clock.RealTime - _lastTime >= 1)
        {
            _speed = (loaded - _lastTimeBytes) / Megabyte;
            (_lastTime, _lastTimeBytes) = (Clock.RealTime, loaded);
        }
        else if (_lastTimeBytes == 0)
        {
            _speed = loaded / Megabyte;
        }
        (float speed, string unit) = _speed >= 1f ? (_speed, "MB") : (_speed * 1024f, "KB");
        Status = string.Format(CultureInfo.InvariantCulture, VersionCheckerText.TipsBytesLoaded, loaded / Megabyte, total / Megabyte, speed, unit);
    }
}
