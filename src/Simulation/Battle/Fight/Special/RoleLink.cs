namespace CSCommon.Fight;

/// <summary>A beam from the caster to an enemy. It serves again once its end was told.</summary>
public class RoleLink
{
    public RoleData Caster { get; set; } = null!;
    public RoleData Target { get; set; } = null!;
    public int EffectId { get; set; }

    /// <summary>Half the width of the band that hurts.</summary>
    public fix Width { get; set; }

    public fix DamageInterval { get; set; }

    /// <summary>Factor on the fight's damage for those whom the beam crosses.</summary>
    public fix DamageCoefficient { get; set; }

    public fix ElapsedTime { get; set; }
}
