using CSCommon.Buff.Data;

namespace CSCommon.Buff;

/// <summary>The buffs of all units.</summary>
public class BuffManager
{
    public List<BuffData>? GetBuff(uint ownerId) => null;

    public List<BuffData>? GetShield(uint ownerId) => null;

    public List<BuffData>? GetCountShield(uint ownerId) => null;

    public bool IsContainBuff(uint ownerId, int buffId) => false;
}
