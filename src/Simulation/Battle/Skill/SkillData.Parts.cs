namespace CSCommon.Skill.Data;

// What single cells of a row hold.
public partial class SkillData
{
    public class AttackRangeInfo
    {
        public AttackRangeEnum Type;
        public fix Radius;

        /// <summary>Half the opening angle of a sector.</summary>
        public fix Radians;

        public fix Width;
        public fix Height;
    }

    /// <summary>When hits fall, in seconds.</summary>
    public class HitInfo
    {
        public HitEnum HitType;

        /// <summary>The only hit, or the time from hit to hit.</summary>
        public fix Time;

        /// <summary>No hit is set for later than this.</summary>
        public fix Duration;

        /// <summary>The first hit.</summary>
        public fix StartTime;
    }

    public class AttackAnimationInfo
    {
        public string? Name;
        public int Times;
        public fix Speed;
        public int DurationFrames;
    }

    /// <summary>Which teammates get the skill's buffs too.</summary>
    public class ShareInfo
    {
        public ShareEnum Type;
        public fix Distance;
    }

    public class BuffInfo
    {
        public BuffData.TargetEnum Target;
        public int BuffId;
        public int Level;

        /// <summary>The unit meant; 0 for any.</summary>
        public int RoleSerialNumber;
    }

    public class RandomBuffInfoItem : BuffInfo
    {
        public int Weight;
    }

    public class RandomBuffInfo
    {
        /// <summary>Draws for each use.</summary>
        public int Num;

        public int WeightTotal;
        public readonly List<RandomBuffInfoItem> BuffList = [];
    }

    /// <summary>A buff that the attacker loses.</summary>
    public class RemoveBuffInfo
    {
        public RemoveBuffMomentEnum Moment;
        public int BuffId;
    }

    public class KnockBackInfo
    {
        public fix Range;

        /// <summary>A multiple of the struck group's attack radius.</summary>
        public fix Distance;

        public fix Speed;

        /// <summary>Pulls towards the attack point.</summary>
        public bool DirOpposite;
    }

    public class CallMonsterInfo
    {
        public int Monster;
        public int Count;
        public int Radius;
    }

    public class SummonPetInfo
    {
        public int SpawnType;
        public int PetId;
        public fix LifeTime;
        public fix GuardRadius;

        /// <summary>Shares of the summoner's hit points and damage.</summary>
        public fix HpInherit;

        public fix DamageInherit;
        public fix Count;
    }

    /// <summary>A point or weapon beside the owner from which the skill starts.</summary>
    public class MountWeaponInfo
    {
        public bool IsWeapon;
        public bool IsWeaponRotate;
        public bool OnlyShowOnPlayer;
        public string AssetPath = "";
        public fix PrefabScale;

        /// <summary>Step of this point in the fan of its owner's points.</summary>
        public fix Angle;

        public fix Radius;
    }
}
