using CSCommon.GroupAdapter.Data;

namespace CSCommon.BlackHole.Data;

/// <summary>A player's black hole.</summary>
public abstract class BlackHoleData : GroupData
{
    public override int Type => TypeEnum.BlackHole;
}
