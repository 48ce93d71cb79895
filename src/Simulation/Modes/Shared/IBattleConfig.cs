namespace CSCommon.Stage;

/// <summary>What every battle's row names: how long it may last, and where it is fought.</summary>
public interface IBattleConfig
{
    fix Time { get; }
    int MapId { get; }
}
