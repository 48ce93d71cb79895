namespace CSCommon.GameState;

/// <summary>What is known of the local player and the current battle.</summary>
public class GameStateManager
{
    /// <summary>The local player's id.</summary>
    public uint Uin { get; set; }
}
