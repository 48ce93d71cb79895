using System.Numerics;

namespace ClientOnly.Tools;

/// <summary>The debug window: a strip of buttons that open panels, and the open ones below.</summary>
public sealed class DebuggerGUI : Component
{
    private const float DesignHeight = 1244.4445f;
    private const float Top = 200f;

    private readonly ProfilerGUI _profiler = new();
    private bool _isProfilerOpen;

    /// <summary>Makes the one window, where developers' tools are allowed.</summary>
    public static void Show()
    {
        if (GmTools.Allowed && SceneObject.Find("/Debugger") == null)
            SceneManager.KeepAcrossScenes(new SceneObject("Debugger").AddComponent<DebuggerGUI>().SceneObject);
    }

    protected override void OnEnabled() => DevPanels.Layout += Draw;

    protected override void OnDisabled() => DevPanels.Layout -= Draw;

    private void Draw()
    {
        ImGui.SetNextWindowPos(new(0f, Top), ImGuiCond.FirstUseEver);
        ImGui.PushStyleColor(ImGuiCol.WindowBg, Vector4.UnitW);
        ImGui.Begin("Debugger", ImGuiWindowFlags.AlwaysAutoResize | ImGuiWindowFlags.NoTitleBar);
        ImGui.SetWindowFontScale(ImGui.GetIO().DisplaySize.Y / DesignHeight);
        if (ProfilerGUI.Button("性能", _isProfilerOpen))
            _isProfilerOpen = !_isProfilerOpen;
        if (_isProfilerOpen)
            _profiler.Draw();
        ImGui.End();
        ImGui.PopStyleColor();
    }
}
