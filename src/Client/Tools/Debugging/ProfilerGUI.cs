using System.Globalization;
using System.Numerics;
using System.Text;
using CSCommon.Motion;
using Stage = Profiler.SimulationStageEnum;

namespace ClientOnly.Tools;

/// <summary>What the profiler has measured, and switches for some costly parts of a battle.</summary>
public sealed class ProfilerGUI
{
    private const int Digits = 8;
    private const int Indent = 8;
    private const float NameWidth = 350f, LongestList = 1000f;

    private static readonly Vector4 On = new(0f, 1f, 0f, 1f), Off = new(1f, 0f, 0f, 1f);

    private static readonly (string Name, byte Bit)[] HudSwitches =
    [
        ("RoleHpChange", HUDMediator.S_OnShowRoleHpChange), ("Exp", HUDMediator.S_OnShowExp),
        ("UpdateHp", HUDMediator.S_OnUpdateHp), ("AddHpBar", HUDMediator.S_OnAddHpBar),
    ];

    private readonly StaticString _staticString = new(Digits);
    private bool _drawStages;
    private Stage _drawingStage = Stage.Logic;

    /// <summary>Green while what it stands for is on.</summary>
    internal static bool Button(string text, bool isOn, Vector4? off = null)
    {
        ImGui.PushStyleColor(ImGuiCol.Text, isOn ? On : off ?? Vector4.One);
        bool pressed = ImGui.Button(text);
        ImGui.PopStyleColor();
        return pressed;
    }

    public void Draw()
    {
        if (ImGui.Button(_drawStages ? "Hide Stages" : "Show Stages"))
            _drawStages = !_drawStages;
        if (ImGui.Button(CollisionHandler.Enabled ? "Disable Collision" : "Enable Collision"))
            CollisionHandler.Enabled = !CollisionHandler.Enabled;
        if (ImGui.Button(HUDMediator.Enabled ? "Disable Hud" : "Enable Hud"))
            HUDMediator.Enabled = !HUDMediator.Enabled;
        if (HUDMediator.Enabled)
            DrawHudSwitches();
        if (ImGui.Button(Profiler.EnableRuntimeProfiler ? "Disable" : "Enable"))
            Profiler.EnableRuntimeProfiler = !Profiler.EnableRuntimeProfiler;
        if (_drawStages)
            DrawStages();
        else if (ImGui.Button("Print"))
            Print();
    }

    private static void DrawHudSwitches()
    {
        foreach ((string name, byte bit) in HudSwitches)
        {
            bool isOn = (HUDMediator.Switches & bit) != 0;
            if (Button(name, isOn, Off))
                HUDMediator.SetSwitch(bit, !isOn);
        }
    }

    private void DrawStages()
    {
        foreach (Stage stage in (ReadOnlySpan<Stage>)[Stage.Presentation, Stage.Logic, Stage.Unknown])
        {
            if (Button(stage.ToString(), stage == _drawingStage))
                _drawingStage = stage;
            ImGui.SameLine();
        }
        ImGui.NewLine();
        DrawTimes(Profiler.GetTimes(_drawingStage));
    }

    private void DrawTimes(Dictionary<int, Profiler.ProfilerEntryData> times)
    {
        if (times.Count == 0)
            return;
        float min = float.MaxValue, max = 0f;
        foreach (Profiler.ProfilerEntryData entry in times.Values)
            (min, max) = (Math.Min(min, entry.Cost), Math.Max(max, entry.Cost));
        float scale = ImGui.GetFontSize() / ImGui.GetFont().FontSize;
        float height = Math.Min(times.Count * ImGui.GetTextLineHeightWithSpacing(), LongestList * scale);
        ImGui.BeginChild("times", new(NameWidth * scale * 1.3f, height));
        foreach (Profiler.ProfilerEntryData entry in times.Values)
        {
            ImGui.SetCursorPosX(IndentOf(entry) * scale);
            ImGui.TextUnformatted(entry.Name);
            ImGui.SameLine(NameWidth * scale);
            float share = max > min ? (entry.Cost - min) / (max - min) : 0f;
            ImGui.PushStyleColor(ImGuiCol.Text, new Vector4(share, 1f - share, 0f, 1f));
            DrawNumber(Microseconds(entry));
            ImGui.PopStyleColor();
        }
        ImGui.EndChild();
    }

    /// <summary>Makes no new text.</summary>
    private unsafe void DrawNumber(int number)
    {
        _staticString.Set(number);
        byte* text = stackalloc byte[Digits];
        int length = Encoding.ASCII.GetBytes(_staticString.Characters, new(text, Digits));
        ImGuiNative.igTextUnformatted(text, text + length);
    }

    private void Print()
    {
        Dictionary<int, Profiler.ProfilerEntryData> times = Profiler.GetTimes(_drawingStage);
        if (times.Count == 0)
            return;
        var text = new StringBuilder();
        foreach (Profiler.ProfilerEntryData entry in times.Values)
            text.Append(' ', IndentOf(entry)).Append(CultureInfo.InvariantCulture, $"{entry.Name} - {Microseconds(entry)}\n");
        Log.Warning(text.ToString());
    }

    private static int IndentOf(Profiler.ProfilerEntryData entry) => (entry.Depth - 1) * Indent;

    private static int Microseconds(Profiler.ProfilerEntryData entry) => (int)(entry.Cost * 1_000_000f);
}
