namespace CSCommon.Role.Data;

public abstract partial class RoleData
{
    private static readonly fix DefaultGuardRange = 99;

    /// <summary>Makes the unit as good as new for its next use. What its table row says stays, and so do the objects it owns.</summary>
    public virtual void Clear()
    {
        Model.Clear();
        _motionParams.Clear();
        PowerFormula?.Clear();
        BaseAttribute?.Clear();
        Attribute?.Clear();

        _hp = fix.One;
        _position = fix3.zero;
        Rotation = fix.Zero;
        _speedScale = fix.One;
        Speed = _initSpeed;
        Id = 0;
        Level = 1;
        State = StateEnum.Any;
        IsStatic = true;

        ClearControl();
        ClearFighting();
        ClearBelonging();
        ClearHooks();

        PropertyPowerFactor = fix.MinValue;
        SkillPowerFactor = fix.Zero;
        TagData = default;
        OriginalSkinPath = null;
        InteractType = InteractType.None;
        BelongSlotId = 0;
        TDRecordMaxHpForLua = 0;
        TDDefendPointIdx = -1;
        WayIndex = -1;
    }

    /// <summary>A copy of a template that shares nothing that a battle changes.</summary>
    protected RoleData CloneUnit(bool hasAttributes = true)
    {
        var copy = (RoleData)MemberwiseClone();
        copy.Model = Model.Clone();
        copy._motionParams = new MotionProxy.MotionParams();
        copy._spareEnding = null;
        copy.PassiveImpactTriggerTimeDic = [];
        copy._targetList = null;
        copy._attackedList = null;
        if (hasAttributes)
        {
            copy.PowerFormula = new PowerFormulaInfo();
            copy.BaseAttribute = new Properties();
            copy.Attribute = new Properties();
            copy.BuffTimes = [];
        }
        return copy;
    }

    private void ClearControl()
    {
        _disableAttack = _disableSkill = _disableDeath = 0;
        _stun = _confusion = _fear = _invincible = _immobility = _taunt = 0;
        _attackCount = 0;
        _immunity = _immunitySpeed = _immunityAttack = 0;
        _controllerBuffNum = 0;
        BurnBuffCount = 0;
        // The lists stay: the unit's next life fills them again.
        if (BuffTimes != null)
        {
            foreach (List<fix> times in BuffTimes.Values)
                times.Clear();
        }
    }

    private void ClearFighting()
    {
        // Without telling the old target: it may stand for another unit by now.
        _target = null;
        _targetId = 0;
        ClearTarget();

        AttackData = null;
        OverrideAttack = null;
        OverrideAttackIndex = 0;
        LastAttackTime = fix.Zero;
        DeathTime = fix.Zero;
        NextAttackDamage = fix.Zero;
        ExtraDamage = fix.Zero;
        DeBuffExtraDamageFactor = fix.Zero;
        AddDamageFactor = fix.One;
        DecDamageFactor = fix.One;
        SpeedFactor = fix.One;
        TauntSourceRole = null;
        TauntTargetType = 0;
        IsHaveAura = false;
        IsSuicide = false;
        IsPublicCd = false;
        NotSelectable = false;
        IgnoreCollision = false;
        PassiveImpactTriggerTimeDic.Clear();
    }

    private void ClearBelonging()
    {
        Leader = null;
        Group = null;
        LocalPosition = fix3.zero;
        IndexInTroop = 0;
        IsLeader = false;
        IsWaitingBorn = false;
        SummonerId = 0;
        GuardRange = DefaultGuardRange;
        Grid?.Clear(this);
    }

    private void ClearHooks()
    {
        HpChangeCall = null;
        OnFightStartChangePos = null;
        OnFightStart = null;
        OnAddBuffToTarget = null;
        DoDieSkillEndCall = null;
    }
}
