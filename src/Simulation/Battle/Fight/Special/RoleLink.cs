using CSCommon.Role.Data;

namespace CSCommon.Fight;

/// <summary>A beam from the caster to an enemy.</summary>
public class RoleLink
{
    public RoleData Caster { get; init; } = null!;
    public RoleData Target { get; init; } = null!;
    public int EffectId { get; init; }

    /// <summary>Half the width of the band that hurts.</summary>
    public fix Width { get; init; }

    public fix DamageInterval { get; init; }

    /// <summary>Factor on the fight's damage for those whom the beam crosses.</summary>
    public fix DamageCoefficient { get; init; }

    public fix ElapsedTime { get; set; }
}
