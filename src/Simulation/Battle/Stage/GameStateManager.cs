namespace CSCommon.GameState;

/// <summary>What the scripts have said about the login, and whether a battle runs.</summary>
public class GameStateManager
{
    /// <summary>Logged in on the game server.</summary>
    public bool IsOnline { get; set; }

    /// <summary>The local player, or the first participant for a spectator.</summary>
    public uint Uin { get; set; }

    /// <summary>The player's own id, while <see cref="Uin"/> is that of whoever he watches.</summary>
    public uint? OwnUin { get; set; }

    /// <summary>The login token: for the battle server only, never for a log.</summary>
    public string Token { get; set; } = "";

    /// <summary>Where the frames of local battles go; empty for nowhere.</summary>
    public string UploadUrl { get; set; } = "";

    public string GameServerUrl { get; set; } = "";

    /// <summary>No battle is running.</summary>
    public bool IsFinished { get; set; } = true;

    /// <summary>How often the battle's generator was asked, taken at the end.</summary>
    public int CallRandomTimes { get; set; }

    /// <summary>Chooses the address by which the connection is probed.</summary>
    public bool IsDomestic { get; set; } = true;

    /// <summary>The scripts say who plays. Whoever watches others meanwhile goes on watching them.</summary>
    public void LogIn(uint uin)
    {
        if (OwnUin == null)
            Uin = uin;
        else
            OwnUin = uin;
    }

    public void Clear()
    {
        IsFinished = true;
        CallRandomTimes = 0;
        Uin = OwnUin ?? Uin;
        OwnUin = null;
    }
}
