using System.Numerics;

namespace ClientOnly.Tools;

/// <summary>The last lines of the log, in a window over the game.</summary>
public sealed class LogConsole : Component
{
    private const int Capacity = 300;

    /// <summary>Below the commands' buttons, as a share of the window's height.</summary>
    private const float Top = 0.07f;

    private static readonly Vector4 Warning = new(1f, 0.85f, 0.3f, 1f), Error = new(1f, 0.4f, 0.35f, 1f);

    private static LogConsole? _instance;

    // Any thread may log.
    private readonly Queue<(LogLevel Level, string Text)> _lines = [];

    private bool _isOpen;

    public static void Show()
    {
        if (_instance.Alive())
            return;
        _instance = new SceneObject("LogConsole").AddComponent<LogConsole>();
        SceneManager.KeepAcrossScenes(_instance.SceneObject);
    }

    public static void Close()
    {
        if (_instance.Alive())
            _instance.SceneObject.Destroy();
        _instance = null;
    }

    /// <summary>Hidden, it goes on listening.</summary>
    public static void SetVisible(bool visible)
    {
        if (_instance.Alive())
            _instance.SceneObject.SetActive(visible);
    }

    protected override void OnCreated() => Log.Written += Keep;

    protected override void OnEnabled() => DevPanels.Layout += Draw;

    protected override void OnDisabled() => DevPanels.Layout -= Draw;

    protected override void OnDestroyed() => Log.Written -= Keep;

    private void Keep(LogLevel level, string text)
    {
        lock (_lines)
        {
            if (_lines.Count == Capacity)
                _lines.Dequeue();
            _lines.Enqueue((level, text));
        }
    }

    private void Draw()
    {
        Vector2 screen = ImGui.GetIO().DisplaySize;
        ImGui.SetNextWindowPos(new(0f, screen.Y * Top));
        if (!_isOpen)
        {
            ImGui.Begin("Open log", ImGuiWindowFlags.NoDecoration | ImGuiWindowFlags.AlwaysAutoResize);
            _isOpen = ImGui.Button("Log");
            ImGui.End();
            return;
        }
        ImGui.SetNextWindowSize(screen with { Y = screen.Y / 3f }, ImGuiCond.FirstUseEver);
        if (ImGui.Begin("Log", ref _isOpen, ImGuiWindowFlags.HorizontalScrollbar))
            DrawLines();
        ImGui.End();
    }

    private void DrawLines()
    {
        bool isAtEnd = ImGui.GetScrollY() >= ImGui.GetScrollMaxY();
        lock (_lines)
        {
            foreach ((LogLevel level, string text) in _lines)
            {
                if (level != LogLevel.Info)
                    ImGui.PushStyleColor(ImGuiCol.Text, level == LogLevel.Warning ? Warning : Error);
                ImGui.TextUnformatted(text);
                if (level != LogLevel.Info)
                    ImGui.PopStyleColor();
            }
        }
        if (isAtEnd)
            ImGui.SetScrollHereY(1f);
    }
}
