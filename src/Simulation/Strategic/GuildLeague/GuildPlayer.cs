using Protocol;

namespace CSCommon.GuildLeague.Data;

/// <summary>A player of the league. His record stays the same one; news changes what it holds.</summary>
public sealed class GuildPlayer(int guildId, CsClanWarPlayer clanWarPlayer, bool isSameGuildAsMe, bool isMe)
{
    public int GuildId { get; } = guildId;
    public CsClanWarPlayer ClanWarPlayer { get; } = clanWarPlayer;
    public bool IsSameGuildAsMe { get; } = isSameGuildAsMe;
    public bool IsMe { get; } = isMe;
}
