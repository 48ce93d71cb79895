namespace CSCommon.Skill.Data;

public partial class SkillData
{
    public const int Columns = 80;

    private readonly fix _distance;
    private readonly AttackRangeInfo? _attackRange;
    private readonly AttackAnimationInfo[]? _attackAnimation;
    private readonly AttackAnimationInfo[]? _runAttackAnimation;
    private readonly int[]? _attackEffect;
    private readonly fix _guideTime;
    private readonly HitInfo? _hitTime;
    private readonly int _initAnger;
    private readonly int _costAnger;
    private readonly int _targetCount;
    private readonly List<BuffInfo>? _selfBuff;
    private readonly List<BuffInfo>? _targetBuff;
    private readonly RandomBuffInfo? _selfRandomBuffInfo;
    private readonly RandomBuffInfo? _targetRandomBuffInfo;

    public SkillData(RowCells row, DesignTable<BulletEmission> emissions)
    {
        Id = row.Int(0);
        IsNormalAttack = row.Bool(1);
        Level = row.Int(2);
        FightType = (FightEnum)row.Int(3);
        Parameter = row.Fixes(4);
        NeedTarget = row.Bool(5);
        FindTargetMode = (FindTargetModes)row.Int(6);
        FindTargetModeArgs = row.Fixes(7);
        Tags = row.Bytes(8);
        PriorityTags = row.Bytes(9);
        PrepareCd = row.Fix(10);
        Cd = RangeOf(row.Fixes(11));
        _initAnger = row.Int(12);
        _costAnger = row.Int(13);
        MoveRole = row.Bool(14);
        _distance = row.Fix(15);
        _attackRange = ParseAttackRange(row.Fixes(16));
        IsHitPointOnTarget = row.Bool(17);
        // The text is read last: what is wrong in it is looked for in the latest cell.
        _attackAnimation = ParseAnimations(row.Int(73), row.Text(18));
        _runAttackAnimation = ParseAnimations(0, row.Text(19));
        GroupEffect = row.Ints(20);
        _attackEffect = row.Ints(21);
        RemoveEffect = row.Ints(22);
        AttackSound = row.Int(23);
        HurtEffect = row.Ints(24);
        DamageFactor = row.Fix(25);
        _guideTime = row.Fix(27);
        IsCanNormalAttack = row.Bool(28);
        ParseHitInfo(row.Fixes(29), out _hitTime);
        Type = (TypeEnum)row.Int(30);
        SubType = (SubTypeEnum)row.Int(31);
        TargetType = (TargetEnum)row.Int(32);
        _targetCount = row.Int(33);
        Share = ParseShare(row.Fixes(34));
        _selfBuff = ParseBuffs(row.Ints(35));
        _targetBuff = ParseBuffs(row.Ints(36));
        RemoveBuff = ParseRemoveBuff(row.Ints(37));
        int emission = row.Int(38);
        Emission = emission != 0 ? emissions.Get(emission) : null;
        Recruit = ParseRecruit(row.Fixes(39));
        KnockBack = ParseKnockBack(row.Fixes(40));
        DecCd = row.Fix(41);
        DamageType = (AttackType)row.Int(42);
        HitTimeDecline = row.Fixes(43);
        TargetCountDecline = row.Fixes(44);
        CircleTarget = row.Bool(45);
        _selfRandomBuffInfo = ParseRandomBuffs(row.Ints(46));
        _targetRandomBuffInfo = ParseRandomBuffs(row.Ints(47));
        SkillWarn = row.Int(48);
        FreeHitPos = row.Fix(49);
        GlobalCD = row.Fix(50);
        ChargedName = row.Text(51);
        TraceTime = row.Int(52) - 1;
        ScaleAttack = row.Fixes(53);
        OtherEffects = row.Ints(54);
        SkillType = (SkillFightType)row.Int(55);
        FreeEffect = row.Ints(56);
        CallMonster = ParseCallMonster(row.Ints(57));
        SkillRangeEffect = row.Int(58);
        BuffProbability = row.Int(59);
        TriggerSkill = row.Int(60);
        Misc = (MiscEnum)row.Int(61);
        DoubleHitInterval = row.Fix(62);
        DoubleHitEffect = row.Ints(63);
        WeaponInfo = ParseWeapon(row);
        SummonPet = ParseSummonPet(row.Ints(71), row.Fixes(72));
        NResetAttackCd = row.Bool(74);
        AttackNoRotate = row.Bool(75);
        IgnoreTrajectoryMonster = row.Bool(76);
        Rogues = row.Ints(77);
        DamageSubType = (AttackSubType)row.Int(78);
        FixedDamage = row.Int(79);
    }

    public int Id { get; }
    public bool IsNormalAttack { get; }
    public int Level { get; }
    public FightEnum FightType { get; }

    /// <summary>Numbers of the special fight kinds.</summary>
    public fix[]? Parameter { get; }

    public bool NeedTarget { get; }
    public FindTargetModes FindTargetMode { get; }
    public fix[]? FindTargetModeArgs { get; }
    public byte[]? Tags { get; }
    public byte[]? PriorityTags { get; }

    /// <summary>Stage time before which the skill can't be used.</summary>
    public fix PrepareCd { get; }

    /// <summary>Shortest and longest cooldown.</summary>
    public fix2 Cd { get; }

    public bool MoveRole { get; }

    /// <summary>The skill strikes where its target stands, not around the caster.</summary>
    public bool IsHitPointOnTarget { get; }

    public int[]? GroupEffect { get; }
    public int[]? RemoveEffect { get; }
    public int AttackSound { get; }
    public int[]? HurtEffect { get; }
    public fix DamageFactor { get; }

    /// <summary>The caster may go on with normal attacks meanwhile.</summary>
    public bool IsCanNormalAttack { get; }

    public TypeEnum Type { get; }
    public SubTypeEnum SubType { get; }
    public TargetEnum TargetType { get; }
    public ShareInfo? Share { get; }
    public RemoveBuffInfo? RemoveBuff { get; }

    /// <summary>How the skill's bullets leave; none when it strikes by itself. All skills that name one row share its record.</summary>
    public BulletEmission? Emission { get; }

    public PassiveSkillData.RecruitInfo? Recruit { get; }
    public KnockBackInfo? KnockBack { get; }
    public fix DecCd { get; }
    public AttackType DamageType { get; }
    public fix[]? HitTimeDecline { get; }
    public fix[]? TargetCountDecline { get; }
    public bool CircleTarget { get; }
    public int SkillWarn { get; }
    public fix FreeHitPos { get; }
    public fix GlobalCD { get; }
    public string ChargedName { get; }

    /// <summary>Seconds for which the attacker follows its target with its eyes; -1 for the whole attack.</summary>
    public int TraceTime { get; }

    public fix[]? ScaleAttack { get; }
    public int[]? OtherEffects { get; }
    public SkillFightType SkillType { get; }

    /// <summary>Effects shown when the skill strikes nobody.</summary>
    public int[]? FreeEffect { get; }

    public CallMonsterInfo? CallMonster { get; }
    public int SkillRangeEffect { get; }

    /// <summary>Percent; below 1 the buffs always come.</summary>
    public int BuffProbability { get; }

    /// <summary>The skill that follows this one by itself; 0 for none.</summary>
    public int TriggerSkill { get; }

    public MiscEnum Misc { get; }
    public fix DoubleHitInterval { get; }
    public int[]? DoubleHitEffect { get; }
    public MountWeaponInfo? WeaponInfo { get; }
    public SummonPetInfo? SummonPet { get; }

    /// <summary>The use doesn't count as the caster's last attack.</summary>
    public bool NResetAttackCd { get; }

    public bool AttackNoRotate { get; }
    public bool IgnoreTrajectoryMonster { get; }

    /// <summary>Rogue-like abilities that the attack grants.</summary>
    public int[]? Rogues { get; }

    public AttackSubType DamageSubType { get; }

    /// <summary>Whole points added behind the shields.</summary>
    public int FixedDamage { get; }

    private static fix2 RangeOf(fix[]? values) => values == null ? fix2.zero : new(values[0], values.Length == 1 ? values[0] : values[1]);

    private AttackRangeInfo? ParseAttackRange(fix[]? values)
    {
        if (!ParseAttackRangeInfo(values, out AttackRangeInfo? range) && values != null)
            Log.Error("技能攻击范围配置错误, 技能id： " + Id);
        return range;
    }

    private List<BuffInfo>? ParseBuffs(int[]? values)
    {
        if (!TryParseBuffInfo(values, out List<BuffInfo>? buffs) && values != null)
            Log.Error("技能的buff配置错误， 技能Id：" + Id);
        return buffs;
    }

    private static MountWeaponInfo? ParseWeapon(RowCells row) => row.Text(67).Length == 0 ? null : new MountWeaponInfo
    {
        IsWeapon = row.Bool(64),
        IsWeaponRotate = row.Bool(65),
        OnlyShowOnPlayer = row.Bool(66),
        AssetPath = row.Text(67),
        PrefabScale = row.Fix(68),
        Angle = row.Fix(69),
        Radius = row.Fix(70),
    };
}
