namespace Ombrel.Kernal;

/// <summary>Ends the work on a battle that the scripts have left meanwhile.</summary>
public sealed class BattleLeftException : Exception;
