/// <summary>Switches for developers and testers. Scripts may turn them in any build; players of the released game don't get them.</summary>
public static class GmTools
{
    public static bool Allowed { get; set; } = true;

    public static bool Enabled { get => field && Allowed; set; }

    /// <summary>Nothing hurts the player's own units.</summary>
    public static bool IsInvincible { get => field && Allowed; set; }

    /// <summary>The player's own skills need neither time nor anger.</summary>
    public static bool UltraRapidFire { get => field && Allowed; set; }

    public static bool ManualCameraSize { get => field && Allowed; set; }
}
