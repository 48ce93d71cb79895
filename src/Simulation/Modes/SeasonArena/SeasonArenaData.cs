namespace CSCommon.SeasonArena.Data;

/// <summary>The season arena's own time and map. The battle takes those of the misc table.</summary>
public sealed record SeasonArenaData(fix Time, int MapId);
