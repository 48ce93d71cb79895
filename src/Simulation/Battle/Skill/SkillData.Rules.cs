namespace CSCommon.Skill.Data;

// Values that the owner and rogue-like abilities change. What is merged stands in one holder for each kind, which the
// next reading refills.
public partial class SkillData
{
    private readonly HitInfo _finalHitInfo = new();
    private readonly AttackRangeInfo _finalAttackRangeInfo = new();
    private AttackAnimationInfo[]? _finalAttackAnimation;
    private AttackAnimationInfo[]? _finalRunAttackAnimation;
    private List<BuffInfo>? _finalSelfBuff;
    private List<BuffInfo>? _finalTargetBuff;

    /// <summary>How far the caster reaches.</summary>
    public fix Distance
    {
        get
        {
            fix distance = ForHero(_distance);
            return _attackRange is { Type: AttackRangeEnum.Circle } && AttackRangeIncMul != null
                ? Increase(distance, AttackRangeIncMul.Radius)
                : distance;
        }
    }

    public AttackRangeInfo? AttackRange
    {
        get
        {
            if (_attackRange == null || AttackRangeIncMul == null)
                return _attackRange;
            _finalAttackRangeInfo.Type = AttackRangeIncMul.Type;
            _finalAttackRangeInfo.Height = Increase(_attackRange.Height, AttackRangeIncMul.Height);
            _finalAttackRangeInfo.Width = Increase(_attackRange.Width, AttackRangeIncMul.Width);
            _finalAttackRangeInfo.Radians = Increase(_attackRange.Radians, AttackRangeIncMul.Radians);
            _finalAttackRangeInfo.Radius = Increase(_attackRange.Radius, AttackRangeIncMul.Radius);
            return _finalAttackRangeInfo;
        }
    }

    public AttackRangeEnum RangeType => AttackRange?.Type ?? AttackRangeEnum.None;
    public fix Radius => AttackRange is { } range ? ForHero(range.Radius) : Distance;
    public fix Width => AttackRange is { } range ? ForHero(range.Width) : fix.Zero;
    public fix Height => AttackRange is { } range ? ForHero(range.Height) : fix.Zero;
    public fix Radians => AttackRange?.Radians ?? fix.Zero;

    public HitInfo? HitTime
    {
        get
        {
            if (_hitTime == null || HitTimeIncMul == null)
                return _hitTime;
            _finalHitInfo.HitType = HitTimeIncMul.HitType != HitEnum.None ? HitTimeIncMul.HitType : _hitTime.HitType;
            _finalHitInfo.Duration = Increase(_hitTime.Duration, HitTimeIncMul.Duration);
            _finalHitInfo.Time = Increase(_hitTime.Time, HitTimeIncMul.Time);
            _finalHitInfo.StartTime = Increase(_hitTime.StartTime, HitTimeIncMul.StartTime);
            return _finalHitInfo;
        }
    }

    public AttackAnimationInfo[]? AttackAnimation => Repeat(_attackAnimation, ref _finalAttackAnimation);
    public AttackAnimationInfo[]? RunAttackAnimation => Repeat(_runAttackAnimation, ref _finalRunAttackAnimation);
    public List<BuffInfo>? SelfBuff => Join(_selfBuff, SelfBuffExtra, ref _finalSelfBuff);
    public List<BuffInfo>? TargetBuff => Join(_targetBuff, TargetBuffExtra, ref _finalTargetBuff);
    public int[]? AttackEffect => AttackEffectOverride ?? _attackEffect;

    /// <summary>Computed in single precision on every machine, then cut.</summary>
    public int CostAnger => (int)(float)((float)(1f + AngleIncMul) * (float)_costAnger);

    public int InitAnger => (int)(float)((float)(1f + InitAngleIncMul) * (float)_initAnger);
    public int TargetCount => _targetCount + TargetCountAdd;

    /// <summary>Guided skills start without time of their own; only effects lengthen them.</summary>
    public fix GuideTime => fix.Zero;

    public bool IsGuideSkill => _guideTime > fix.Zero;
    public bool IsFinishSkill => Id == FinishSkill;
    public bool IsFreeUse => FreeEffect != null;
    public bool IsChaseDamage => DamageSubType == AttackSubType.Chase || IsDoubleHit;

    private fix ForHero(fix value) => Hero != null ? value * (fix.One + Hero.Attribute.SkillRange) : value;

    private static fix Increase(fix value, fix share) => share != fix.Zero ? value * (fix.One + share) : value;

    private AttackAnimationInfo[]? Repeat(AttackAnimationInfo[]? animations, ref AttackAnimationInfo[]? repeated)
    {
        if (animations == null || AttackAnimTimesIncMul == 0)
            return animations;
        if (repeated?.Length != animations.Length)
        {
            repeated = new AttackAnimationInfo[animations.Length];
            for (int i = 0; i < repeated.Length; i++)
                repeated[i] = new AttackAnimationInfo();
        }
        for (int i = 0; i < animations.Length; i++)
        {
            repeated[i].Name = animations[i].Name;
            repeated[i].Times = animations[i].Times * (AttackAnimTimesIncMul + 1);
            repeated[i].Speed = animations[i].Speed;
        }
        return repeated;
    }

    private static List<BuffInfo>? Join(List<BuffInfo>? buffs, List<BuffInfo>? extra, ref List<BuffInfo>? joined)
    {
        if (extra == null)
            return buffs;
        joined ??= new List<BuffInfo>((buffs?.Count ?? 0) + extra.Count);
        joined.Clear();
        if (buffs != null)
            joined.AddRange(buffs);
        joined.AddRange(extra);
        return joined;
    }
}
