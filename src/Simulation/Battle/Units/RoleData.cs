namespace CSCommon.Role.Data;

/// <summary>One unit of the battle: the base of heroes, soldiers, monsters, pets and beasts.</summary>
public abstract partial class RoleData : IMovable, IHasRogueTags
{
    private fix3 _position;
    private GroupData? _group;
    private fix _initSpeed;
    private fix _speedScale = fix.One;
    private fix _hp = fix.One;
    protected TagData _tagData;
    private Dictionary<BuffData.StateEnum, List<fix>>? _buffTimes;
    private Dictionary<int, fix>? _passiveImpactTriggerTimeDic;

    protected RoleData(TypeEnum type) => Type = type;

    public enum TypeEnum { None, Hero, Soldier, Monster, Pet, Beast }

    public enum CountryEnum { None, Wei, Shu, Wu, Qun }

    /// <summary>Reach of an attack.</summary>
    public enum AttackEnum { None, Close, Far }

    // ---- from the table row

    /// <summary>Id of the table row.</summary>
    public int SerialNumber { get; set; }

    /// <summary>Id of the name's text; only monsters have one.</summary>
    public int Name { get; set; }

    /// <summary>Skill id of the normal attack.</summary>
    public int AttackId { get; set; }

    public ModelData Model { get; set; } = new();

    /// <summary>Units without a career neither die nor have a maximum of hit points.</summary>
    public CareerData.CareerEnum Career { get; set; }

    public TypeEnum Type { get; }

    /// <summary>What this kind of unit weighs in its power.</summary>
    public fix PowerFactor { get; set; }

    /// <summary>Effect shown when the unit dies.</summary>
    public int DieEffect { get; set; }

    public fix Depth { get; set; }

    // ---- who and where

    /// <summary>Unique in a battle; 0 for templates.</summary>
    public uint Id { get; set; }

    /// <summary>Serves again: the next unit of the kind gets that of the one that left first. Rotating blades know units by it.</summary>
    public int ReusedNumber { get; set; }

    /// <summary>Another unit has its number now. Whoever still aimed at this one aims at nobody.</summary>
    public bool IsReplaced { get; set; }

    public int Level { get; set; } = 1;

    /// <summary>The country that the damage rules read; only some modes set it. A hero's own country is another one.</summary>
    public CountryEnum Country { get; set; }

    public GroupData? Group
    {
        get => _group;
        set
        {
            GroupData? before = _group;
            _group = value;
            Grid?.UpdateGroup(this, before);
        }
    }

    public GridData? Grid { get; set; }
    public RoleData? Leader { get; set; }
    public bool IsLeader { get; set; }
    public int IndexInTroop { get; set; }

    /// <summary>Place in the formation around the group.</summary>
    public fix3 LocalPosition { get; set; }

    public bool IsStatic { get; set; } = true;
    public bool IgnoreMapLimit { get; set; }
    public bool IgnoreCollision { get; set; }
    public bool IsStay { get; set; }

    /// <summary>Walking to its place in the formation after it appeared.</summary>
    public bool IsWaitingBorn { get; set; }

    public StateEnum State { get; set; } = StateEnum.Any;

    /// <summary>Battle time of death.</summary>
    public fix DeathTime { get; set; }

    // ---- attributes

    /// <summary>What the unit was born with.</summary>
    public Properties BaseAttribute { get; set; } = null!;

    /// <summary>The attributes now: the base plus buffs and effects.</summary>
    public Properties Attribute { get; set; } = null!;

    public PowerFormulaInfo PowerFormula { get; set; } = null!;

    /// <summary>The smallest number stands for "not set".</summary>
    public fix PropertyPowerFactor { get; set; } = fix.MinValue;

    public fix SkillPowerFactor { get; set; }
    public fix Shield { get; set; }

    // ---- fighting

    public SkillData? AttackData { get; set; }

    /// <summary>Attacks that stand in for the normal one while a buff lasts.</summary>
    public SkillData?[]? OverrideAttack { get; set; }

    public int OverrideAttackIndex { get; set; }
    public fix LastAttackTime { get; set; }
    public fix NextAttackDamage { get; set; }
    public fix ExtraDamage { get; set; }
    public fix DeBuffExtraDamageFactor { get; set; }

    /// <summary>Factors on damage dealt and taken.</summary>
    public fix AddDamageFactor { get; set; } = fix.One;

    public fix DecDamageFactor { get; set; } = fix.One;

    /// <summary>Attack speed, as timing and animation read it.</summary>
    public fix SpeedFactor { get; set; } = fix.One;

    public RoleData? TauntSourceRole { get; set; }
    public int TauntTargetType { get; set; }
    public bool IsHaveAura { get; set; }
    public bool IsSuicide { get; set; }

    /// <summary>A cooldown that all skills of the unit share is running.</summary>
    public bool IsPublicCd { get; set; }

    public bool IsGuidingSkill { get; set; }
    public bool NotSelectable { get; set; }
    public int BurnBuffCount { get; set; }
    public fix GuardRange { get; set; } = 99;
    public uint SummonerId { get; set; }

    /// <summary>When buffs of each control state were put on the unit.</summary>
    public Dictionary<BuffData.StateEnum, List<fix>> BuffTimes => _buffTimes ??= [];

    /// <summary>When each passive effect last fired, by its id.</summary>
    public Dictionary<int, fix> PassiveImpactTriggerTimeDic => _passiveImpactTriggerTimeDic ??= [];

    // ---- tower defence and skins

    public InteractType InteractType { get; set; }
    public int BelongSlotId { get; set; }
    public int TDRecordMaxHpForLua { get; set; }

    /// <summary>The point that the unit defends; -1 for none.</summary>
    public int TDDefendPointIdx { get; set; } = -1;

    /// <summary>The way point that the unit walks to; -1 for none.</summary>
    public int WayIndex { get; set; } = -1;

    /// <summary>The look before a buff changed it.</summary>
    public string? OriginalSkinPath { get; set; }

    // ---- hooks

    /// <summary>Called after every change of hit points.</summary>
    public Action? HpChangeCall { get; set; }

    /// <summary>Moves the unit once, when its next fight starts.</summary>
    public Action<FightBase>? OnFightStartChangePos { get; set; }

    public Action<RoleData, SkillData, FightBase>? OnFightStart { get; set; }

    /// <summary>Called with the unit that gives the buff, the one that gets it, and the buff.</summary>
    public Action<RoleData, RoleData, BuffData>? OnAddBuffToTarget { get; set; }

    public Action<RoleData>? DoDieSkillEndCall { get; set; }

    /// <summary>Only a soldier without a career has none.</summary>
    public bool HasAttributes => Attribute != null;

    public bool IsHero => Type == TypeEnum.Hero;
    public bool IsSoldier => Type == TypeEnum.Soldier;
    public bool IsMonster => Type == TypeEnum.Monster;
    public bool IsPet => Type == TypeEnum.Pet;
    public bool IsBeast => Type == TypeEnum.Beast;
    public bool IsMainLeader => Group != null && Group.MainLeader == this;
    public bool IsDead => State == StateEnum.Death;
    public bool IsMoving => State == StateEnum.Move;

    public bool IsSummoned
    {
        get => TagData.Contains(_tagData, RoleTagDefine.SummonedUnit);
        set
        {
            if (value)
                TagData.Add(ref _tagData, RoleTagDefine.SummonedUnit);
            else
                TagData.Remove(ref _tagData, RoleTagDefine.SummonedUnit);
        }
    }

    public virtual TagData TagData
    {
        get => _tagData;
        set => _tagData = value;
    }

    /// <summary>What monsters and pets cast by themselves; an entry that didn't parse is empty.</summary>
    public virtual SkillInfo?[]? Skill => null;

    /// <summary>Large bodies can't be held in place.</summary>
    public virtual bool IsVolume => false;

    public virtual fix Radius => Model.Radius;
    public virtual fix Rotation { get; set; }
    public virtual fix Speed { get; set; }

    public fix3 Position
    {
        get => _position;
        set
        {
            _position = value;
            Grid?.UpdatePosition(this);
        }
    }

    public virtual fix Hp
    {
        get => _hp;
        set => SetHp(value);
    }

    public virtual fix MaxHp
    {
        get => Career != CareerData.CareerEnum.None && Attribute.MaxHp != fix.Zero ? Attribute.MaxHp : fix.One;
        set
        {
            fix maxHp = value > fix.One ? value : fix.One;
            Attribute.MaxHp = maxHp;
            if (maxHp >= _hp)
                return;
            _hp = maxHp;
            PowerFormula.IsDirty = true;
        }
    }

    /// <summary>The unit's power now; it falls with its hit points.</summary>
    public fix Power
    {
        get
        {
            if (PowerFormula.IsDirty)
            {
                PowerFormula.IsDirty = false;
                PowerFormula.Power = CalculatePower(_hp);
            }
            return PowerFormula.Power;
        }
    }

    public int CareerForLua => (int)Career;
    public int HpForLua => fix.FloorToInt(Hp);
    public int MaxHpForLua => fix.FloorToInt(MaxHp);
    public int ShieldForLua => fix.FloorToInt(Shield);

    public void SetTotalPower(fix totalPower)
    {
        PowerFormula.TotalPower = totalPower;
        PowerFormula.IsDirty = true;
    }

    public fix CalculatePower(fix hp) => hp <= fix.One ? fix.Zero : hp / MaxHp * PowerFormula.TotalPower;

    public void Revive(fix hp)
    {
        // A death that waits for its last skill is off.
        DoDieSkillEndCall = null;
        State = StateEnum.Any;
        Hp = hp;
        Grid?.UpdatePosition(this);
    }

    public void SetInitSpeed(fix initSpeed)
    {
        _initSpeed = initSpeed;
        ChangeSpeed(fix.Zero);
    }

    /// <summary>Scales add up, also below zero; a slowing effect gives back what it took.</summary>
    public void ChangeSpeed(fix scale)
    {
        _speedScale += scale;
        Speed = _initSpeed * (_speedScale > fix.Zero ? _speedScale : fix.Zero);
    }

    /// <summary>A copy of a template that shares nothing that a battle changes. Each serves one unit.</summary>
    protected RoleData CloneUnit(bool hasAttributes = true)
    {
        var copy = (RoleData)MemberwiseClone();
        copy.Model = Model.Clone();
        copy.Model.ScaleModel(fix.One);
        copy._motionParams = new MotionProxy.MotionParams();
        if (hasAttributes)
        {
            copy.PowerFormula = new PowerFormulaInfo();
            copy.BaseAttribute = new Properties();
            copy.Attribute = new Properties();
        }
        return copy;
    }

    public int CompareTo(object? obj)
    {
        if (obj is not IMovable other)
            throw new ArgumentException("Only things that move can be compared with a unit", nameof(obj));
        return Id.CompareTo(other.Id);
    }

    // Death sets the state itself: nothing may refuse it.
    private void SetHp(fix value)
    {
        _hp = value;
        if (Career == CareerData.CareerEnum.None)
            return;
        PowerFormula.IsDirty = true;
        if (_hp < fix.One)
        {
            State = StateEnum.Death;
            _hp = fix.Zero;
            Grid?.Dead(this);
        }
        else
        {
            fix maxHp = MaxHp;
            if (_hp > maxHp)
                _hp = maxHp;
        }
        HpChangeCall?.Invoke();
    }

    /// <summary>A unit's power at full health, and its power now as last computed.</summary>
    public class PowerFormulaInfo
    {
        public bool IsDirty;
        public fix TotalPower;
        public fix Power;
    }

    public class SkillInfo
    {
        /// <summary>Seconds before the first cast, seconds between casts.</summary>
        public fix2 Interval;

        /// <summary>The skills to choose from.</summary>
        public int[] Skill = [];
    }
}
