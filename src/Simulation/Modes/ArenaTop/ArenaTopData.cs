namespace CSCommon.ArenaTop.Data;

/// <summary>The setting of the mine's arena.</summary>
public sealed record ArenaTopData(fix Time, int MapId) : IBattleConfig;
