/// <summary>Switches for developers and testers.</summary>
public static class GmTools
{
    public static bool Enabled;

    /// <summary>Nothing hurts the player's own units.</summary>
    public static bool IsInvincible;

    /// <summary>The player's own skills need neither time nor anger.</summary>
    public static bool UltraRapidFire;

    public static bool ManualCameraSize;
}
