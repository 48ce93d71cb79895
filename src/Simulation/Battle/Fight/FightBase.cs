namespace CSCommon.Fight;

/// <summary>One attack under way.</summary>
public abstract class FightBase
{
}
