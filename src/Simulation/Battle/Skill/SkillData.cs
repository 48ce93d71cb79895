namespace CSCommon.Skill.Data;

/// <summary>
/// A normal attack or a skill: one row of the skill table, with the state that a live skill carries through a battle and
/// what rogue-like abilities add to it. Soldiers share one record for each row.
/// </summary>
public partial class SkillData
{
    /// <summary>The skill that finishes off a troop.</summary>
    public const int FinishSkill = 13101;

    // ---- who holds the skill

    public TroopData? Troop { get; set; }
    public HeroData? Hero { get; set; }
    public BeastData? Beast { get; set; }

    /// <summary>The skill's place in its troop's skill bar.</summary>
    public int SlotIndex { get; set; }

    public bool IsHeroSkill => Hero != null;
    public bool IsBeastSkill => Beast != null;

    /// <summary>Counts how often the shared record was handed out.</summary>
    public int Wid { get; set; }

    // ---- state of the current use

    /// <summary>Stage time at which the current cooldown began.</summary>
    public fix Timestamp { get; set; }

    /// <summary>The cooldown in force.</summary>
    public fix FinalCd { get; set; }

    /// <summary>Damage factor of the current volley; 0 for none.</summary>
    public fix TimesDecline { get; set; }

    /// <summary>Hits counted for the decline by hits; -1 before the first.</summary>
    public int HitTimeDeclineNum { get; set; } = -1;

    /// <summary>Targets counted for the decline by targets; -1 before the first.</summary>
    public int TargetCountDeclineNum { get; set; } = -1;

    /// <summary>Whether this use gives the skill's buffs.</summary>
    public bool CanAddBuff { get; set; }

    public bool IsDoubleHit { get; set; }

    /// <summary>Where the skill starts: relative to the caster, in the world, and its direction.</summary>
    public fix3 EmissionLocalPosition { get; set; }

    public fix3 EmissionPosition { get; set; }
    public fix EmissionRotation { get; set; }

    // ---- what rogue-like abilities add; shares are added to 1

    public fix CdDecMul { get; set; }
    public fix DamageFactorIncMul { get; set; }
    public fix GuideTimeIncMul { get; set; }
    public fix IncSummonTime { get; set; }
    public int IncSummonCount { get; set; }
    public fix IncHpInherit { get; set; }
    public fix IncDamageInherit { get; set; }
    public HitInfo? HitTimeIncMul { get; set; }
    public AttackRangeInfo? AttackRangeIncMul { get; set; }

    /// <summary>Scales the anger that the skill costs, in spite of its name.</summary>
    public float AngleIncMul { get; set; }

    public float InitAngleIncMul { get; set; }
    public int[]? AttackEffectOverride { get; set; }
    public int AttackAnimTimesIncMul { get; set; }
    public List<BuffInfo>? SelfBuffExtra { get; set; }
    public List<BuffInfo>? TargetBuffExtra { get; set; }
    public int TargetCountAdd { get; set; }

    /// <summary>A record of its own for one user; the parts that the row gave are shared.</summary>
    public SkillData Clone() => (SkillData)MemberwiseClone();

    public void Clear()
    {
        Troop = null;
        Hero = null;
        Beast = null;
        SlotIndex = 0;
        Timestamp = fix.Zero;
        FinalCd = fix.Zero;
        TimesDecline = fix.Zero;
        CanAddBuff = false;
        HitTimeDeclineNum = -1;
        TargetCountDeclineNum = -1;
        IsDoubleHit = false;
        ClearRogue();
    }

    public void ClearRogue()
    {
        CdDecMul = fix.Zero;
        DamageFactorIncMul = fix.Zero;
        GuideTimeIncMul = fix.Zero;
        IncSummonTime = fix.Zero;
        IncSummonCount = 0;
        IncHpInherit = fix.Zero;
        IncDamageInherit = fix.Zero;
        HitTimeIncMul = null;
        AttackRangeIncMul = null;
        AngleIncMul = 0f;
        InitAngleIncMul = 0f;
        AttackEffectOverride = null;
        AttackAnimTimesIncMul = 0;
        SelfBuffExtra = null;
        TargetBuffExtra = null;
        _finalSelfBuff = null;
        _finalTargetBuff = null;
        TargetCountAdd = 0;
    }
}
