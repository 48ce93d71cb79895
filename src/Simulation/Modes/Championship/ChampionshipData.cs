namespace CSCommon.Championship.Data;

/// <summary>The setting of the championship.</summary>
public sealed record ChampionshipData(fix Time, int MapId) : IBattleConfig;
