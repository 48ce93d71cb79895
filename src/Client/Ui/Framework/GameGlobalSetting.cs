

/// <summary>Cameras and measures of the interface, for everybody who places things on it.</summary>
public static class GameGlobalSetting
{
    /// <summary>The names are those of the engine's sorting layers.</summary>
    public enum SortingLayers
    {
        Default,
        UI,
    }

    public const float DesignWidth = Config.UIDesignWidth;
    public const float DesignHeight = Config.UIDesignHeight;

    /// <summary>Below the interface's root; each has a canvas of its own, or panels that have.</summary>
    private static readonly string[] BattleParts = ["HUD", "HUDForRoom", "Bottom/BattleBar", "UIFightHUD"];

    public static Camera? MainCamera { get; set; }

    public static Camera? UICamera { get; set; }

    public static Transform? UIRoot { get; set; }

    /// <summary>How far panels keep away from a notch; -1 has it measured again.</summary>
    public static float OffsetHeight
    {
        get => field == -1f ? field = GetSafeArea() : field;
        set;
    } = -1f;

    /// <summary>Developers can hide the battle's controls.</summary>
    public static bool FightGmState { get; set; } = true;

    /// <summary>The world that the scripts enter at their next start; empty without a wish.</summary>
    public static string SwitchServerWorldId { get; set; } = "";

    /// <summary>The height of the screen's notch. No window has one.</summary>
    public static float GetSafeArea() => 0f;

    /// <summary>For recordings: only the battle's own bars and panels are seen.</summary>
    public static void SetGmRecordState(bool state)
    {
        if (!UICamera.Alive())
            return;
        foreach (string path in BattleParts)
        {
            if (UIRoot?.Find(path) is { } part)
                TransformUtils.ChangeTransformLayer(part, nameof(Layers.UIHideLayer));
        }
        UICamera.CullingMask = 1 << Layers.UIHideLayer | (state ? 0 : 1 << Layers.UI);
    }
}
