namespace CSCommon.GroupAdapter.Data;

/// <summary>
/// A body of units that moves, collides and is targeted as one: a troop, a monster group or a black hole.
/// A unit is a leader or a follower of it, never both.
/// </summary>
public abstract partial class GroupData : ICollider
{
    private readonly fix _recorderKeepTime;
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly SortedDictionary<GroupData, DamageRecord> _damageRecorder = [];
    private readonly Dictionary<CareerData.CareerEnum, List<RoleData>> _followerCategory = [];
    private readonly ListPool<RoleData> _listPool = new();
    protected readonly List<RoleData> _leaders = [];
    protected readonly List<RoleData> _followers = [];
    private readonly List<RoleData> _confusions = [];
    private readonly List<RoleData> _tempList = [];
    private RectFix _bounds = RectFix.Zero;
    private fix3 _position;
    protected long _power;
    protected long _historyMaxPower;
    private int _stealth;
    private int _disableControl;
    private int _invincible;
    protected fix _speedScale = fix.One;

    protected GroupData()
    {
        MiscConfig.Get(76, 0, out _recorderKeepTime);
        MiscConfig.Get(77, 0, out fix collisionSpeedScale);
        CollisionSpeedScale = collisionSpeedScale;
    }

    /// <summary>Kinds of groups.</summary>
    public static class TypeEnum
    {
        public const int Troop = 0;
        public const int Monster = 1;
        public const int BlackHole = 2;
    }

    public uint Id { get; set; }
    public uint OwnerUin { get; set; }

    /// <summary>Groups of one camp are allies.</summary>
    public int Camp { get; set; }

    public bool IsMine { get; set; }

    /// <summary>The views follow this group.</summary>
    public bool IsObserved { get; set; }

    public bool IsStatic { get; set; } = true;

    /// <summary>Speed factor while the group touches another troop.</summary>
    public fix CollisionSpeedScale { get; }

    public bool IsStayPoison { get; set; }
    public fix PoisonTime { get; set; }
    public bool IsStaySnowstorm { get; set; }
    public bool IsStayVolcano { get; set; }
    public bool IsStayMagma { get; set; }
    public bool IsCollisionWithOtherTroop { get; set; }
    public int DeBuffCount { get; set; }

    /// <summary>Battle time of death; 0 while it lives.</summary>
    public fix DeathTime { get; set; }

    /// <summary>The units run their fight AI.</summary>
    public bool IsAttacking { get; set; }

    /// <summary>Place by power among the troops, 0 for the strongest.</summary>
    public int Rank { get; set; }

    /// <summary>The group has no view, so nobody hears of its coming and going.</summary>
    public bool MaskView { get; set; }

    public bool IsUseBuffSkill { get; set; }
    public RoleData? UseSkillAttacker { get; set; }

    /// <summary>Buffs that last for the group's next skill. One that has ended meanwhile still counts, as none.</summary>
    public List<BuffData?> BuffDataList { get; } = [];

    public virtual fix Rotation { get; set; }

    /// <summary>The quadtree's node that holds the group.</summary>
    public object? Parent { get; set; }

    public fix Hp { get; set; }
    public fix MaxHp { get; set; }
    public fix HistoryMaxHp { get; set; }
    public bool IsTransporting { get; set; }

    /// <summary>What the statistics of a battle measure the group by.</summary>
    public long StandardPower { get; set; }

    /// <summary>Filters every position that the group is given.</summary>
    public Func<GroupData, fix3, fix3>? PositionConstraint { get; set; }

    public bool IgnoreMapLimit { get; set; }
    public bool IsJoystickRoll { get; set; }

    public List<RoleData> Leaders => _leaders;
    public List<RoleData> Followers => _followers;
    public Dictionary<CareerData.CareerEnum, List<RoleData>> FollowerCategory => _followerCategory;
    public SortedDictionary<GroupData, DamageRecord> DamageRecorder => _damageRecorder;
    public fix SpeedScale => _speedScale;
    public virtual long Power => _power;
    public long HistoryMaxPower => _historyMaxPower;
    public int HpForLua => fix.FloorToInt(Hp);
    public int MaxHpForLua => fix.FloorToInt(MaxHp);
    public RectFix Bounds => _bounds;

    public abstract int Type { get; }
    public abstract RoleData? MainLeader { get; }
    public abstract fix AttackRadius { get; }
    public abstract fix AttackDiameter { get; }
    public abstract fix ExitFightRadius { get; }
    public abstract fix HurtRadius { get; }
    public abstract fix PickUpRadius { get; }
    public abstract fix PickUpDiameter { get; }
    public abstract fix PickUpRadiusSq { get; }
    public abstract fix ChaseRadius { get; }
    public abstract bool IsDead { get; }
    public abstract fix Speed { get; }
    public abstract fix Radius { get; }
    public abstract fix ColliderRadius { get; }
    public abstract bool DisabledCollision { get; }

    /// <summary>A group that nothing ever moves: no knock-back, no stun.</summary>
    public virtual bool StaticForever => false;

    public virtual fix3 Position
    {
        get => _position;
        set
        {
            _position = PositionConstraint != null ? PositionConstraint(this, value) : value;
            UpdateBounds();
            (Parent as QuadTreeNode<GroupData>)?.UpdateItemsParent(this);
        }
    }

    /// <summary>The group aimed at.</summary>
    public GroupData? Target { get; set; }

    // Several effects may hold one of these states at a time: each sets it once and takes it back once.
    public bool IsStealth
    {
        get => _stealth > 0;
        set => _stealth += value ? 1 : -1;
    }

    public bool IsDisableControl
    {
        get => _disableControl > 0;
        set => _disableControl += value ? 1 : -1;
    }

    public bool IsInvincible
    {
        get => _invincible > 0;
        set => _invincible += value ? 1 : -1;
    }

    // The main leader's state is the group's.
    public bool IsStun => MainLeader is { IsStun: true, IsImmunity: false };
    public bool IsTant => MainLeader is { IsTaunt: true };
    public bool IsConfusion => MainLeader is { IsConfusion: true };
    public bool IsStay => MainLeader is { IsStay: true };
    public bool CanMove => !IsDead && !IsStun && !IsDisableControl && !IsTant && !IsConfusion && !IsStay;

    public abstract void ChangeSpeed(fix scale);

    public virtual void ChangeRadius(fix scale)
    {
    }

    public virtual void UpdatePower()
    {
        _power = 0;
        Hp = fix.Zero;
        MaxHp = fix.Zero;
        SumUp(_leaders);
        SumUp(_followers);
        if (Hp > HistoryMaxHp)
            HistoryMaxHp = Hp;
        if (_power > _historyMaxPower)
            _historyMaxPower = _power;
    }

    private void SumUp(List<RoleData> roles)
    {
        foreach (RoleData role in roles)
        {
            _power += (long)role.Power;
            Hp += role.Hp;
            MaxHp += role.MaxHp;
        }
    }

    public int CompareTo(object? obj)
    {
        if (obj is not IMovable other)
            throw new InvalidCastException("Only things that move can be compared with a group");
        return Id.CompareTo(other.Id);
    }

    private void UpdateBounds()
    {
        fix3 position = Position;
        fix radius = AttackRadius;
        fix diameter = AttackDiameter;
        _bounds = new RectFix(position.x - radius, position.z - radius, diameter, diameter);
    }
}
