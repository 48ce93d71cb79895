namespace CSCommon.ClanBrawl.Data;

/// <summary>The time and map that the brawl itself names; its battles have those of duels.</summary>
public sealed record ClanBrawlData(fix Time, int MapId);
