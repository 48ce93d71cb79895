using CSCommon.Buff.Data;
using CSCommon.Role.Data;
using CSCommon.Troops.Data;

namespace CSCommon.Skill.Data;

public class SkillData
{
    public enum TypeEnum { None, Hit, Heal }

    public enum TargetEnum
    {
        Enemy,
        Self,
        Ally,
        TargetGroup,
        AverageDamage,
        Random,
        PriorityTargetTroop,
        AllyHeroes,
        AllySolideres,
    }

    public enum AttackRangeEnum { None, Circle, Sector, Rectangle }

    public int Id { get; set; }
    public TypeEnum Type { get; set; }
    public TargetEnum TargetType { get; set; }
    public AttackRangeEnum RangeType { get; set; }
    public fix Distance { get; set; }

    /// <summary>Shortest and longest cooldown.</summary>
    public fix2 Cd { get; set; }

    public AttackAnimationInfo[]? AttackAnimation { get; set; }
    public int SlotIndex { get; set; }
    public TroopData? Troop { get; set; }
    public HeroData? Hero { get; set; }
    public BeastData? Beast { get; set; }
    public bool IsHeroSkill { get; set; }
    public bool IsBeastSkill { get; set; }

    /// <summary>Where the skill's bullets come from; none when it has no emission.</summary>
    public object? Emission { get; set; }

    public fix3 EmissionPosition { get; set; }
    public int CostAnger { get; set; }
    public bool IsNormalAttack { get; set; }

    public class AttackAnimationInfo
    {
        public string? Name;
        public int Times;
        public fix Speed;
        public int DurationFrames;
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

    public class BuffInfo
    {
        public BuffData.TargetEnum Target;
        public int BuffId;
        public int Level;

        /// <summary>The unit meant; 0 for any.</summary>
        public int RoleSerialNumber;
    }
}
