using System.Globalization;

namespace ClientOnly.ShortcutKey;

/// <summary>
/// Measures the frame rate for the whole client, and shows it with the ping, the network's bytes, the scripts' memory and the
/// time in a corner when <see cref="Performance.ShowPerformance"/> asks for it.
/// </summary>
public sealed class FPS : Component
{
    /// <summary>Seconds that one average covers.</summary>
    private const float Interval = 1f;

    private const int GoodPing = 100, BearablePing = 300;
    private const int Mebibyte = 1024 * 1024;

    private static readonly Color Bearable = new(1f, 0.92156863f, 0.015686275f);

    private Label? _text;
    private int _frames;
    private float _lastTime;

    protected override void OnCreated()
    {
        _text = GetComponent<Label>();
        Performance.Overlay = Show;
        Show(Performance.ShowPerformance);
    }

    protected override void OnStarted() => (_lastTime, _frames) = (Clock.UnscaledTime, Config.FPS);

    protected override void OnFrame()
    {
        float now = Clock.UnscaledTime;
        if (Clock.TimeScale == 0f)
        {
            (_frames, _lastTime) = (0, now);
            return;
        }
        _frames++;
        if (now > _lastTime)
            Performance.FPS = (int)(_frames / (now - _lastTime));
        if (now < _lastTime + Interval)
            return;
        if (Performance.ShowPerformance)
            Refresh(now);
        (_frames, _lastTime) = (0, now);
    }

    protected override void OnDestroyed()
    {
        if (Performance.Overlay == Show)
            Performance.Overlay = null;
    }

    private void Show(bool shown)
    {
        if (_text != null)
            _text.Enabled = shown;
    }

    private void Refresh(float now)
    {
        if (_text == null)
            return;
        int ping = Performance.Ping, bytes = Performance.NetUsage;
        _text.Color = ping < GoodPing ? Color.Green : ping <= BearablePing ? Bearable : Color.Red;
        string pingText = ping == -1 ? "Lost" : ping.ToString(CultureInfo.InvariantCulture);
        (float amount, string unit) = bytes < Mebibyte ? (bytes / 1024f, "KB") : ((float)bytes / Mebibyte, "MB");
        string heap = LuaEngine.Instance.LuaEnv is { } scripts ? $"Lua:{scripts.Kilobytes / 1024}MB" : "";
        int seconds = (int)now;
        _text.Text = string.Create(CultureInfo.InvariantCulture,
            $"FPS:{Performance.FPS}  Ping:{pingText}  Net:{amount:F2}{unit} {heap} Time:{seconds / 3600:D2}:{seconds % 3600 / 60:D2}:{seconds % 60:D2}");
    }
}
