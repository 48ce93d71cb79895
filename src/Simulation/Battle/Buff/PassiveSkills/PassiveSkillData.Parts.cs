namespace CSCommon.PassiveSkill.Data;

/// <summary>The parts of a skill. A cell with the wrong number of values means that the skill has no such part.</summary>
public partial class PassiveSkillData
{
    public enum ConditionEnum
    {
        None,

        /// <summary>Every hero of the troop has the career.</summary>
        SameCategory,

        /// <summary>One hero of the troop has it.</summary>
        SpecificCategory,
    }

    /// <summary>A health ratio, the attribute that changes at or below it, and by how much.</summary>
    public static HpChangePropertyInfo? ParseHpChangePropertyInfo(fix[]? numbers) =>
        numbers is { Length: 3 }
            ? new HpChangePropertyInfo { CheckValue = numbers[0], Property = PropertyOf(numbers[1], numbers[2]) }
            : null;

    private ConditionInfo? ParseConditionInfo(int[]? numbers)
    {
        if (numbers == null)
            return null;
        var info = new ConditionInfo { Type = (ConditionEnum)numbers[0] };
        if (numbers.Length == 2)
            info.Career = (CareerData.CareerEnum)numbers[1];
        else if (info.Type != ConditionEnum.None)
            Log.Error($"被动技能: {Id}配置错误，没有指定加属性条件值， 加属条件：{numbers[0]}");
        return info;
    }

    private static BuffData.TargetEnum[]? ParseTargets(int[]? numbers) =>
        numbers == null ? null : Array.ConvertAll(numbers, number => (BuffData.TargetEnum)number);

    private static BuffInfo[]? ParseBuffInfo(fix[]? numbers)
    {
        const int Size = 4;
        if (numbers == null || numbers.Length % Size != 0)
            return null;
        var buffs = new BuffInfo[numbers.Length / Size];
        for (int i = 0; i < buffs.Length; i++)
        {
            buffs[i] = new BuffInfo
            {
                Target = (BuffData.TargetEnum)fix.FloorToInt(numbers[i * Size]),
                Interval = numbers[i * Size + 1],
                Id = fix.FloorToInt(numbers[i * Size + 2]),
                Level = fix.FloorToInt(numbers[i * Size + 3]),
            };
        }
        return buffs;
    }

    private static RandomBuffInfo? ParseRandomBuffInfo(fix[]? numbers) =>
        numbers is { Length: 5 }
            ? new RandomBuffInfo
            {
                HeroCount = fix.FloorToInt(numbers[0]),
                SoldierCount = fix.FloorToInt(numbers[1]),
                Interval = numbers[2],
                Id = fix.FloorToInt(numbers[3]),
                Level = fix.FloorToInt(numbers[4]),
            }
            : null;

    private static AuraInfo? ParseAuraInfo(int[]? numbers) =>
        numbers is { Length: 4 }
            ? new AuraInfo
            {
                BuffId = numbers[0],
                Level = numbers[1],
                County = (RoleData.CountryEnum)numbers[2],
                Career = (CareerData.CareerEnum)numbers[3],
            }
            : null;

    private static RecruitInfo? ParseRecruitInfo(fix[]? numbers) =>
        numbers is { Length: 5 }
            ? new RecruitInfo
            {
                Repeat = fix.FloorToInt(numbers[0]) == 1,
                Interval = numbers[1],
                Count = fix.FloorToInt(numbers[2]),
                FlyEffect = fix.FloorToInt(numbers[3]),
                SoldierEffect = fix.FloorToInt(numbers[4]),
            }
            : null;

    private static SoldierToPropertyInfo? ParseSoldierToPropertyInfo(fix[]? numbers) =>
        numbers is { Length: 4 }
            ? new SoldierToPropertyInfo
            {
                Target = (BuffData.TargetEnum)fix.FloorToInt(numbers[0]),
                IsPercentage = numbers[1] != fix.Zero,
                Percentage = numbers[1],
                Property = PropertyOf(numbers[2], numbers[3]),
            }
            : null;

    private static SplitBulletInfo? ParseSplitBulletInfo(fix[]? numbers) =>
        numbers is { Length: 2 }
            ? new SplitBulletInfo { Count = fix.FloorToInt(numbers[0]), Reduction = numbers[1] }
            : null;

    private static EnhancedSoldierAttackInfo? ParseEnhancedSoldierAttackInfo(int[]? numbers) =>
        numbers is { Length: >= 2 }
            ? new EnhancedSoldierAttackInfo { Career = (CareerData.CareerEnum)numbers[0], AttackId = numbers[1..] }
            : null;

    private static BuffTimeInfo? ParseBuffTimeInfo(fix[]? numbers) =>
        numbers is { Length: 2 }
            ? new BuffTimeInfo { Category = fix.FloorToInt(numbers[0]), Factor = numbers[1] }
            : null;

    private static RecoveryHpInfo? ParseRecoveryHp(fix[]? numbers) =>
        numbers is { Length: 8 }
            ? new RecoveryHpInfo
            {
                Interval = numbers[0],
                Type = fix.FloorToInt(numbers[1]),
                Value = numbers[2],
                EffectId = fix.FloorToInt(numbers[3]),
                SelfEffectId = fix.FloorToInt(numbers[4]),
                ValidType = fix.FloorToInt(numbers[5]),
                Tag = fix.FloorToInt(numbers[6]),
                TargetType = fix.FloorToInt(numbers[7]),
            }
            : null;

    private static BuffData.PropertyInfo PropertyOf(fix id, fix value) => new((Role.Data.Properties.Property)fix.FloorToInt(id), value);

    public class ConditionInfo
    {
        public ConditionEnum Type;
        public CareerData.CareerEnum Career;
    }

    /// <summary>A buff that the hero casts at once and then at every interval.</summary>
    public class BuffInfo
    {
        public BuffData.TargetEnum Target;
        public fix Interval;
        public int Id;
        public int Level;
    }

    /// <summary>A buff for units drawn from the enemy's troop.</summary>
    public class RandomBuffInfo
    {
        public int HeroCount;
        public int SoldierCount;
        public fix Interval;
        public int Id;
        public int Level;
    }

    /// <summary>A buff for the heroes of the own troop, by country and career.</summary>
    public class AuraInfo
    {
        public BuffData.TargetEnum Target;
        public int BuffId;
        public int Level;
        public RoleData.CountryEnum County;
        public CareerData.CareerEnum Career;
    }

    public class RecruitInfo
    {
        public bool Repeat;
        public fix Interval;

        /// <summary>Soldiers each time.</summary>
        public int Count;

        /// <summary>Shown on the way to the new soldier's place; 0 for the usual one.</summary>
        public int FlyEffect;

        public int SoldierEffect;
    }

    /// <summary>An attribute that follows the number of the hero's soldiers.</summary>
    public class SoldierToPropertyInfo
    {
        public BuffData.TargetEnum Target;
        public bool IsPercentage;
        public fix Percentage;
        public BuffData.PropertyInfo Property = null!;
    }

    public class SplitBulletInfo
    {
        public int Count;
        public fix Reduction;
    }

    /// <summary>Attacks for the troop's soldiers of one career: the first for track types 0 and 1, the second for the others.</summary>
    public class EnhancedSoldierAttackInfo
    {
        public CareerData.CareerEnum Career;
        public int[] AttackId = [];
    }

    /// <summary>Buffs of one type last longer by a share.</summary>
    public class BuffTimeInfo
    {
        /// <summary>A <see cref="BuffData.BuffTypeEnum"/>.</summary>
        public int Category;

        public fix Factor;
    }

    public class RecoveryHpInfo
    {
        public fix Interval;

        /// <summary>1: a share of the target's health; 2: a share of the owner's damage; else hit points.</summary>
        public int Type;

        public fix Value;
        public int EffectId;
        public int SelfEffectId;

        /// <summary>0: heals while the group stands; 1: while it doesn't attack.</summary>
        public int ValidType;

        public int Tag;

        /// <summary>1: a wounded unit of the group; else the owner.</summary>
        public int TargetType;
    }

    /// <summary>The attribute is changed while the health ratio is at or below a value.</summary>
    public class HpChangePropertyInfo
    {
        public fix CheckValue;
        public BuffData.PropertyInfo Property = null!;
    }
}
