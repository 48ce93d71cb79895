namespace ClientOnly.UI;

/// <summary>Tells the scripts when the window has another size.</summary>
public sealed class ScreenComponent : Component
{
    private const float m_Interval = 1f;

    private LuaCall? _dpiChangeEvent;
    private float _lastTime;

    public int ScreenWidth { get; private set; }

    public int ScreenHeight { get; private set; }

    /// <summary>There is one at a time.</summary>
    public void AddDpiChangeEventListener(ScriptFunction? function) => _dpiChangeEvent = (_dpiChangeEvent ?? new()) + function;

    public void DispatchDpiChangeEvent() => _dpiChangeEvent?.CallWith();

    public void Shutdown()
    {
        ReferencePool.Release(_dpiChangeEvent);
        _dpiChangeEvent = null;
    }

    protected override void OnStarted() => (ScreenWidth, ScreenHeight) = (Platform.Window.Width, Platform.Window.Height);

    protected override void OnFrame()
    {
        if (_lastTime == 0f)
            _lastTime = Clock.Time;
        if (Clock.Time - _lastTime <= m_Interval)
            return;
        _lastTime = Clock.Time;
        if (ScreenWidth == Platform.Window.Width && ScreenHeight == Platform.Window.Height)
            return;
        (ScreenWidth, ScreenHeight) = (Platform.Window.Width, Platform.Window.Height);
        DispatchDpiChangeEvent();
    }
}
