using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Bullet.Data;

/// <summary>A row of the bullet table, and the state of one flight.</summary>
// TODO bullets
public class BulletData
{
    public enum TrajectoryEnum { None, StraightLine, Follow, Transfer, ParabolaLine }

    public int SerialNumber { get; private set; }
    public TrajectoryEnum Trajectory { get; private set; }
    public fix[]? TypeParams { get; private set; }
    public string AssetName { get; private set; } = "";
    public fix BaseScale { get; private set; }

    /// <summary>Shown on each unit that the bullet hits.</summary>
    public int HitEffect { get; private set; }

    public int DeadEffect { get; private set; }

    /// <summary>Stands in for the skill's damage factor when it isn't 0.</summary>
    public fix DamageFactor { get; private set; }

    public int SoundId { get; private set; }
    public int HitSoundId { get; private set; }
    public bool IgnoreRotation { get; private set; }
    public fix Speed { get; private set; }
    public fix Radius { get; private set; }
    public bool IsPiercing { get; private set; }
    public fix AttackInterval { get; private set; }
    public fix LifeTime { get; private set; }
    public fix[]? ExtParams { get; private set; }
    public int[]? PassiveImpacts { get; private set; }

    /// <summary>Unique among the records of a battle.</summary>
    public int Id { get; set; }

    public RoleData? Target { get; set; }
    public fix3 Position { get; set; }
    public fix Rotation { get; set; }
    public SkillData Skill { get; set; } = null!;
    public RoleData Owner { get; set; } = null!;
    public bool IsSplit { get; set; }

    /// <summary>Damage factor of the next hit.</summary>
    public fix Reduction { get; set; } = fix.One;

    public fix3 TargetPosition { get; set; }
    public bool IsDie { get; set; }
    public int[]? PassiveImpactsOverride { get; set; }
    public string? AssetOverride { get; set; }
    public fix SpeedIncMul { get; set; }
    public fix[]? ExtParamsAdd { get; set; }

    /// <summary>What the bullet deals by an attribute of its owner instead of by the skill; 0 for nothing.</summary>
    public fix GetDamage(RoleData role) => fix.Zero;
}
