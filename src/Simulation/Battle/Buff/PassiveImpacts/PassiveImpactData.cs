namespace CSCommon.PassiveImpact.Data;

/// <summary>
/// A passive effect: what happens to whom when a unit does or suffers something. The table's own record stays as it is;
/// every registration has a copy with counters of its own.
/// </summary>
public partial class PassiveImpactData
{
    public const int Columns = 10;

    private CollDownInfo? _cooldown;
    private CollDownInfo? _finalCooldown;
    private int _probability;
    private ImpactInfo[]? _impactList;
    private ImpactInfo[]? _finalImpactList;

    public PassiveImpactData(RowCells row) => InitWithConfig(row);

    public int Id { get; private set; }
    public TriggerEnum Trigger { get; private set; }

    /// <summary>Ids of the skill, buff or bullet that must be behind the event; none for any.</summary>
    public int[]? TriggerTargetId { get; private set; }

    public SourceEnum Source { get; private set; }

    /// <summary>The impacts come from the unit that the event happened to, not from the owner.</summary>
    public bool TriggerRoleAsSource { get; private set; }

    public ConditionInfo[]? Condition { get; private set; }
    public TargetEnum Target { get; private set; }
    public ImpactInfo[]? RawImpactList => _impactList;

    // ---- of one registered copy

    public RoleData? Owner { get; set; }

    /// <summary>The unit that the impacts of this firing come from.</summary>
    public RoleData? TriggerRole { get; set; }

    /// <summary>What registered the effect.</summary>
    public BuffData? Buff { get; set; }

    public BulletData? Bullet { get; set; }

    /// <summary>What the owner's group aimed at when that was last asked.</summary>
    public GroupData? HitTarget { get; set; }

    /// <summary>Battle time of the last firing.</summary>
    public fix LastTriggerTime { get; set; }

    /// <summary>The same by unit, for cooldowns that run for each.</summary>
    public Dictionary<uint, fix>? LastTriggerTimeDic { get; set; }

    public int ProbabilityAdd { get; set; }
    public int ProbabilityAddPerFrame { get; set; }
    public fix CdAdd { get; set; }

    // Events since the copy last fired.
    public int AttackTimes { get; set; }
    public int SkillTimes { get; set; }
    public int AttackOrSkillTimes { get; set; }

    /// <summary>Attacks in a row on one target group.</summary>
    public int HitSameTroopTimes { get; set; }

    public int KillHeroCount { get; set; }
    public int KillSoldierCount { get; set; }
    public int KillHeroOrSoldierCount { get; set; }
    public int CriticalTimes { get; set; }
    public int SkillDamageCritical { get; set; }
    public int BulletHitTimes { get; set; }
    public int HurtTimes { get; set; }

    /// <summary>Changes to the impacts, entry by entry.</summary>
    public ImpactInfo?[]? ImpactListAdd { get; set; }

    public CollDownInfo? Cooldown
    {
        get
        {
            if (CdAdd == fix.Zero || _cooldown == null)
                return _cooldown;
            _finalCooldown ??= new CollDownInfo { ByHeadCount = _cooldown.ByHeadCount };
            fix time = _cooldown.Time + CdAdd;
            _finalCooldown.Time = time > fix.Zero ? time : fix.Zero;
            return _finalCooldown;
        }
    }

    /// <summary>Chance in percent.</summary>
    public int Probability => _probability + ProbabilityAdd + ProbabilityAddPerFrame;

    public ImpactInfo[]? ImpactList =>
        ImpactListAdd is not { Length: > 0 } changes || _impactList == null ? _impactList : ChangedImpacts(_impactList, changes);

    public void InitWithConfig(RowCells row)
    {
        Id = row.Int(0);
        Trigger = (TriggerEnum)row.Int(1);
        TriggerTargetId = row.Ints(2);
        Source = (SourceEnum)row.Int(3);
        TriggerRoleAsSource = row.Bool(4);
        Condition = ParseConditionInfo(row.Texts(5));
        _cooldown = ParseCooldownInfo(row.Fixes(6));
        _probability = row.Int(7);
        Target = (TargetEnum)row.Int(8);
        _impactList = ParseImpactInfo(row.Texts(9));
    }

    public PassiveImpactData Clone()
    {
        var copy = (PassiveImpactData)MemberwiseClone();
        copy._finalCooldown = null;
        copy._finalImpactList = null;
        return copy;
    }

    /// <summary>Makes a used copy as good as new.</summary>
    public void Clear()
    {
        Owner = null;
        TriggerRole = null;
        Buff = null;
        Bullet = null;
        HitTarget = null;
        LastTriggerTime = fix.Zero;
        LastTriggerTimeDic?.Clear();
        ProbabilityAdd = ProbabilityAddPerFrame = 0;
        CdAdd = fix.Zero;
        AttackTimes = SkillTimes = AttackOrSkillTimes = HitSameTroopTimes = 0;
        KillHeroCount = KillSoldierCount = KillHeroOrSoldierCount = 0;
        CriticalTimes = SkillDamageCritical = BulletHitTimes = HurtTimes = 0;
        ImpactListAdd = null;
    }

    private ImpactInfo[] ChangedImpacts(ImpactInfo[] table, ImpactInfo?[] changes)
    {
        if (_finalImpactList == null)
        {
            _finalImpactList = new ImpactInfo[table.Length];
            for (int i = 0; i < table.Length; i++)
                _finalImpactList[i] = new ImpactInfo { Value = (fix[]?)table[i].Value?.Clone() };
        }
        for (int i = 0; i < table.Length; i++)
            Change(_finalImpactList[i], table[i], i < changes.Length ? changes[i] : null);
        return _finalImpactList;
    }

    private static void Change(ImpactInfo result, ImpactInfo table, ImpactInfo? change)
    {
        result.Type = change != null && change.Type != ImpactEnum.None ? change.Type : table.Type;
        for (int i = 0; i < result.Value?.Length; i++)
            result.Value[i] = i < change?.Value?.Length ? table.Value![i] + change.Value[i] : table.Value![i];
    }

    private static ConditionInfo[]? ParseConditionInfo(string[]? pieces) =>
        pieces == null ? null : Array.ConvertAll(pieces, piece =>
        {
            int[]? numbers = RowCells.Ints(piece);
            return new ConditionInfo
            {
                Type = numbers is [var type, ..] ? (ConditionEnum)type : ConditionEnum.None,
                Value = numbers is [_, var value, ..] ? value : 0,
            };
        });

    private static CollDownInfo? ParseCooldownInfo(fix[]? numbers) =>
        numbers is { Length: 2 } ? new CollDownInfo { ByHeadCount = numbers[0] > fix.Zero, Time = numbers[1] } : null;

    private ImpactInfo[]? ParseImpactInfo(string[]? pieces)
    {
        if (pieces != null)
            return Array.ConvertAll(pieces, ParseImpactInfo);
        Log.Error("被动效果表 被动效果 字段没有配置， 被动效果id：" + Id);
        return null;
    }

    private static ImpactInfo ParseImpactInfo(string piece)
    {
        fix[]? numbers = RowCells.Fixes(piece);
        return new ImpactInfo
        {
            Type = numbers == null ? ImpactEnum.None : (ImpactEnum)fix.FloorToInt(numbers[0]),
            Value = numbers is { Length: > 1 } ? numbers[1..] : null,
        };
    }

    public class ConditionInfo
    {
        public ConditionEnum Type;

        /// <summary>A count, a percentage, a career, a kind of buff or a buff id.</summary>
        public int Value;
    }

    public class CollDownInfo
    {
        /// <summary>Runs for each unit by itself.</summary>
        public bool ByHeadCount;

        public fix Time;
    }

    public class ImpactInfo
    {
        public ImpactEnum Type;
        public fix[]? Value;

        public int Count => Value?.Length ?? 0;

        public int Int(int index) => fix.FloorToInt(Value![index]);
    }
}
