namespace CSCommon.Arena.Data;

/// <summary>The arena's settings.</summary>
public sealed record ArenaData(fix Time, int MapId, float CameraSize) : IBattleConfig;
