using CSCommon.Role.Data;

namespace CSCommon.Fight;

/// <summary>Picks the target of a skill.</summary>
public interface ITargetSelector
{
    RoleData? FindTarget(ref RoleData attacker, fix3 attackPos, fix radius);
}
