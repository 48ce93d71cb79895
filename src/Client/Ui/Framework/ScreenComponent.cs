namespace ClientOnly.UI;

/// <summary>Tells the scripts when the window has another size.</summary>
public sealed class ScreenComponent : Component
{
    private const float m_Interval = 1f;

    private LuaCall? m_DpiChangeEvent;
    private float m_LastTime;

    public int ScreenWidth { get; private set; }

    public int ScreenHeight { get; private set; }

    /// <summary>There is one at a time.</summary>
    public void AddDpiChangeEventListener(ScriptFunction? function) => m_DpiChangeEvent = (m_DpiChangeEvent ?? new()) + function;

    public void DispatchDpiChangeEvent() => m_DpiChangeEvent?.CallWith();

    public void Shutdown()
    {
        ReferencePool.Release(m_DpiChangeEvent);
        m_DpiChangeEvent = null;
    }

    protected override void OnStarted() => (ScreenWidth, ScreenHeight) = (Platform.Window.Width, Platform.Window.Height);

    protected override void OnFrame()
    {
        if (m_LastTime == 0f)
            m_LastTime = Clock.Time;
        if (Clock.Time - m_LastTime <= m_Interval)
            return;
        m_LastTime = Clock.Time;
        if (ScreenWidth == Platform.Window.Width && ScreenHeight == Platform.Window.Height)
            return;
        (ScreenWidth, ScreenHeight) = (Platform.Window.Width, Platform.Window.Height);
        DispatchDpiChangeEvent();
    }
}
