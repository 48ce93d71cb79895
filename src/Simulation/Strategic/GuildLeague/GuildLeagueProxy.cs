using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.GuildLeague;

public class GuildLeagueProxy(GameFacade facade) : Proxy(facade, nameof(GuildLeagueProxy))
{
    public int MyGuildId { get; set; }
    public uint MyPlayerId { get; set; }

    public void EnterGuildLeague()
    {
    }

    public void LeaveGuildLeague()
    {
    }

    /// <summary>Moves the camera to the player's own place.</summary>
    public void LookToMe()
    {
    }

    public object? GetTileDataById(int tileId) => null;

    public override void Clear()
    {
    }
}
