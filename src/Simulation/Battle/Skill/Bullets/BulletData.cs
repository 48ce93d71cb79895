namespace CSCommon.Bullet.Data;

/// <summary>A row of the bullet table; its copies carry the state of one flight each.</summary>
public class BulletData
{
    public const int Columns = 22;

    // How many numbers a jumping bullet and the two kinds of arc need.
    private const int TransferParams = 3;
    private const int FixedParabolaParams = 4;
    private const int RandomParabolaParams = 7;

    private readonly string _assetName;
    private readonly Properties.Property _damageId;
    private readonly fix _speed;
    private readonly fix[]? _extParams;
    private readonly int[]? _passiveImpacts;
    private fix[]? _finalExtParams;
    private RoleData? _target;

    public BulletData(RowCells row)
    {
        SerialNumber = row.Int(0);
        Trajectory = (TrajectoryEnum)row.Int(1);
        TypeParams = row.Fixes(2);
        _assetName = row.Text(3);
        BaseScale = row.Fix(4);
        HitEffect = row.Int(5);
        DeadEffect = row.Int(6);
        DamageFactor = row.Fix(7);
        _damageId = (Properties.Property)row.Int(8);
        SoundId = row.Int(9);
        BoomEffect = row.Int(10);
        BoomRange = row.Fixes(11);
        BoomFactor = row.Fix(12);
        IgnoreRotation = row.Bool(13);
        _speed = row.Fix(14);
        Radius = row.Fix(15);
        IsPiercing = row.Bool(16);
        AttackInterval = row.Fix(17);
        LifeTime = row.Fix(18);
        _extParams = row.Fixes(19);
        _passiveImpacts = row.Ints(20);
        HitSoundId = row.Int(21);
        CheckParams();
    }

    public enum TrajectoryEnum { None, StraightLine, Follow, Transfer, ParabolaLine }

    // ---- from the table row; shared by its copies

    public int SerialNumber { get; }
    public TrajectoryEnum Trajectory { get; }

    /// <summary>The shape of an arc: speed factor, place and height of the peak. After a 1, three ranges to draw them from.</summary>
    public fix[]? TypeParams { get; }

    public fix BaseScale { get; }

    /// <summary>Shown on each unit that the bullet hits.</summary>
    public int HitEffect { get; }

    public int DeadEffect { get; }

    /// <summary>Stands in for the skill's damage factor when it isn't 0.</summary>
    public fix DamageFactor { get; }

    public int SoundId { get; }
    public int HitSoundId { get; }
    public int BoomEffect { get; }
    public fix[]? BoomRange { get; }
    public fix BoomFactor { get; }
    public bool IgnoreRotation { get; }
    public fix Radius { get; }

    /// <summary>A hit doesn't end the bullet.</summary>
    public bool IsPiercing { get; }

    /// <summary>Seconds from attempt to attempt, which may hit the same units again; 0 hits each unit once.</summary>
    public fix AttackInterval { get; }

    public fix LifeTime { get; }

    /// <summary>The bullet lives for its time, wherever its way ends.</summary>
    public bool FinishByLifeTime => LifeTime > fix.Zero;

    // ---- of one flight

    /// <summary>Unique among the bullets in flight, which move in its order.</summary>
    public int Id { get; set; }

    /// <summary>Unique among all flights of a battle.</summary>
    public int Flight { get; set; }

    public fix3 Position { get; set; }
    public fix Rotation { get; set; }
    public SkillData Skill { get; set; } = null!;
    public RoleData Owner { get; set; } = null!;

    /// <summary>Comes from a bullet that split; it doesn't split again.</summary>
    public bool IsSplit { get; set; }

    /// <summary>Damage factor of the next hit.</summary>
    public fix Reduction { get; set; } = fix.One;

    /// <summary>The point that was aimed at, or where an arc ends.</summary>
    public fix3 TargetPosition { get; set; }

    public ParabolaParam ParabolaParams { get; set; }

    /// <summary>The bullet is removed in the next frame.</summary>
    public bool IsDie { get; set; }

    // ---- what rogue-like abilities change

    public int[]? PassiveImpactsOverride { get; set; }
    public string? AssetOverride { get; set; }
    public fix SpeedIncMul { get; set; }
    public fix[]? ExtParamsAdd { get; set; }

    public string AssetName => string.IsNullOrEmpty(AssetOverride) ? _assetName : AssetOverride;
    public fix Speed => SpeedIncMul != fix.Zero ? _speed * (fix.One + SpeedIncMul) : _speed;
    public int[]? PassiveImpacts => PassiveImpactsOverride ?? _passiveImpacts;

    public RoleData? Target
    {
        get => _target is { IsReplaced: true } ? null : _target;
        set => _target = value;
    }

    /// <summary>
    /// A jumping bullet's arrivals, what it loses when it comes back to a unit, and how far it jumps. With changes, values
    /// beyond the last change read as 0.
    /// </summary>
    public fix[]? ExtParams
    {
        get
        {
            if (ExtParamsAdd == null || _extParams == null)
                return _extParams;
            _finalExtParams ??= new fix[_extParams.Length];
            for (int i = 0; i < _extParams.Length && i < ExtParamsAdd.Length; i++)
                _finalExtParams[i] = _extParams[i] + ExtParamsAdd[i];
            return _finalExtParams;
        }
    }

    /// <summary>What the bullet deals by an attribute of its owner instead of by the skill; 0 for nothing.</summary>
    public fix GetDamage(RoleData role) =>
        _damageId != 0 && role.Attribute.TryGetValue(_damageId, out fix value) ? DamageFactor * value : fix.Zero;

    public BulletData Clone() => (BulletData)MemberwiseClone();

    /// <summary>Forgets the flight but for its number.</summary>
    public void Clear()
    {
        Target = null;
        Position = fix3.zero;
        Rotation = fix.Zero;
        Skill = null!;
        Owner = null!;
        IsSplit = false;
        Reduction = fix.One;
        TargetPosition = fix3.zero;
        AssetOverride = null;
        SpeedIncMul = fix.Zero;
        PassiveImpactsOverride = null;
        ExtParamsAdd = null;
        _finalExtParams = null;
        IsDie = false;
    }

    // Found when the row is read, not in the middle of a frame.
    private void CheckParams()
    {
        if (Trajectory == TrajectoryEnum.Transfer && !(_extParams?.Length >= TransferParams))
            throw new FormatException($"子弹：{SerialNumber} 没有配置 ExtParams");
        if (Trajectory != TrajectoryEnum.ParabolaLine)
            return;
        int needed = TypeParams != null && TypeParams[0] == fix.One ? RandomParabolaParams : FixedParabolaParams;
        if (!(TypeParams?.Length >= needed))
            throw new FormatException($"an arc needs {needed} numbers");
    }

    /// <summary>The shape of one arc.</summary>
    public struct ParabolaParam
    {
        /// <summary>Above 1 the flight takes longer.</summary>
        public fix BulletSpeedFactor;

        /// <summary>Where on the way the peak lies.</summary>
        public fix XPersent;

        public fix Height;
    }
}
