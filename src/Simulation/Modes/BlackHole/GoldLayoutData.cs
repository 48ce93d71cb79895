namespace CSCommon.BlackHole.Data;

/// <summary>A piece that lies on the map from the start.</summary>
public readonly record struct GoldLayoutData(int Id, fix3 Position);
