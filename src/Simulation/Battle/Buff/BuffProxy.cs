namespace CSCommon.Buff;

/// <summary>Everything that puts buffs on units, lets them run and takes them off goes through here.</summary>
public partial class BuffProxy(GameFacade facade) : Proxy(facade)
{
    private static readonly BuffData.StateEnum[] ImmunityStates =
    [
        BuffData.StateEnum.Stun, BuffData.StateEnum.Fear, BuffData.StateEnum.Confusion,
        BuffData.StateEnum.Freeze, BuffData.StateEnum.Immobility, BuffData.StateEnum.Taunt,
    ];

    private readonly ListPool<PassiveImpactData> _impactListPool = new();
    private readonly ListPool<RoleData> _roleListPool = new();
    private BuffManager? _manager;
    private BuffHandler _buffHandler = null!;
    private ChangePropertyHandler _propertyHandler = null!;
    private PassiveImpactProxy _passiveImpact = null!;
    private EffectProxy _effectProxy = null!;
    private PassiveSkillProxy _passiveSkill = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private SkillProxy _skillProxy = null!;
    private StageProxy _stageProxy = null!;
    private FightProxy _fightProxy = null!;
    private RoleProxy _roleProxy = null!;

    /// <summary>Made anew for every battle.</summary>
    public BuffManager Manager
    {
        get => _manager ??= new BuffManager();
        set => _manager = value;
    }

    public ChangePropertyHandler PropertyHandler => _propertyHandler;

    public override void Start()
    {
        _effectProxy = RetrieveProxy<EffectProxy>();
        _passiveImpact = RetrieveProxy<PassiveImpactProxy>();
        _passiveSkill = RetrieveProxy<PassiveSkillProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _buffHandler = new BuffHandler(this);
        _propertyHandler = new ChangePropertyHandler(this);
        ReadControlFactors();
    }

    public override void Clear()
    {
        _manager?.Clear();
        _buffHandler.Clear();
        _impactListPool.Reset();
        _roleListPool.Reset();
        _lifeTimeEndList.Clear();
        _triggeredBuff.Clear();
        _tempLifeTimeEndList.Clear();
        _tmpBuffList.Reset();
        _manager = null;
    }

    /// <summary>Puts one buff on one unit.</summary>
    /// <returns>The new buff, or the one that starts anew instead; none when the unit got nothing.</returns>
    public BuffData? AddBuff(RoleData attacker, RoleData? target, int buffId, int level)
    {
        if (target is not { IsDead: false, HasAttributes: true } || !attacker.HasAttributes
            || Manager.GetBuffConfig(buffId, level) is not { } config || IsRefused(attacker, target, config))
        {
            return null;
        }

        BuffData? buff = Manager.AddBuff(target.Id, buffId, level, out BuffData? updated, out BuffData? replaced);
        if (buff != null)
        {
            if (replaced != null)
                RemoveBuff(replaced, true);
            // What the end of the old one sets off may remove the new one, too.
            return Manager.IsHeld(buff) && TakeEffect(buff, attacker, target) ? buff : null;
        }
        if (updated == null)
            return null;
        Lengthen(updated, target);
        if (attacker.IsHero)
            attacker.OnAddBuffToTarget?.Invoke(attacker, target, updated);
        return updated;
    }

    /// <summary>Whether the buff would impose one of the states, which the unit's immunity keeps off; the views are told.</summary>
    public bool ImmunityBuffEffect(RoleData target, BuffData config, BuffData.StateEnum[] states)
    {
        if (Array.IndexOf(states, config.State) < 0)
            return false;
        ShowImmunity(MEventType.DamageType.Immunity, target);
        return true;
    }

    public void AddBuffEffect(RoleData role, BuffData buff)
    {
        if (!buff.IsShown)
            return;
        _effectProxy.AddEffect(role, buff.EffectForRole);
        if (buff is not { StatusIcon.Length: > 0, OwnerRole: not null })
            return;
        MEventType.BuffIconParam.Icon = buff.StatusIcon;
        MEventType.BuffIconParam.Role = role;
        DispatchEvent(MEventType.AddBuffIcon, MEventType.BuffIconParam);
    }

    internal void ShowImmunity(MEventType.DamageType type, RoleData? target)
    {
        MEventType.DamageParamClass param = MEventType.HpChangeParam;
        param.Clear();
        param.DamageType = type;
        param.Target = target;
        DispatchEvent(MEventType.ShowRoleHpChange, param);
    }

    private bool IsRefused(RoleData attacker, RoleData target, BuffData config)
    {
        if (target.IsInvincible && config.IsDeBuff)
            return true;
        if (target.IsImmunity && ImmunityBuffEffect(target, config, ImmunityStates))
            return true;
        if (target.IsImmunitySpeed && config.ScaleSpeed != fix.Zero)
        {
            ShowImmunity(MEventType.DamageType.ImmunitySpeed, target);
            return true;
        }
        if (target.IsImmunityAttack && config.State == BuffData.StateEnum.DisableAttack)
            return true;
        return config.BuffType == BuffData.BuffTypeEnum.ControlBuff && Resists(attacker, target);
    }

    // Nothing is drawn for a unit that can't resist.
    private bool Resists(RoleData attacker, RoleData target)
    {
        fix antiControl = target.Attribute.AntiControl
            + _fightProxy.Calculator.GetSuppressionProperty(attacker, target, Properties.Property.AntiControl);
        return antiControl > fix.Zero && fix.One - antiControl < Random.Random01();
    }

    // An effect may end the buff again before the last one is applied. Those that count are applied all the same: its end has
    // taken them back already.
    private bool TakeEffect(BuffData buff, RoleData attacker, RoleData target)
    {
        buff.SourceRole = attacker.Id;
        buff.OwnerRole = target;
        Lengthen(buff, target);
        if (attacker.IsHero)
            attacker.OnAddBuffToTarget?.Invoke(attacker, target, buff);

        fix shield = target.Shield;
        ChangeBuffLifeTime(buff, attacker);
        ChangeBuffShield(buff, attacker, target);
        if (target.Shield != shield)
            UpdatePower(target);
        ChangeSkillCD(buff, target);
        if (buff.IsDeBuff && target.Group != null)
            target.Group.DeBuffCount++;

        bool isFendedOff = IsFendedOff(buff);
        if (!Manager.IsHeld(buff))
            return false;
        if (isFendedOff)
        {
            TakeBack(buff, target);
            return false;
        }
        buff.IsApplied = true;
        ApplyEffects(buff, attacker, target);
        bool isHeld = Manager.IsHeld(buff);
        if (isHeld && (buff.RotationSpeed != fix.Zero || buff.ScaleSpeed != fix.Zero))
            Transform(buff, target);
        // Skills go by how many there are, and one that is over counts, too.
        if (buff.ClearingTiming == 1 && target.Group is { IsUseBuffSkill: false } group)
            group.BuffDataList.Add(isHeld ? buff : null);
        if (buff.AddCameraSize != fix.Zero && target == _roleProxy.Manager.MyRole)
            DispatchEvent(MEventType.AdddCameraSize, buff.AddCameraSize);
        return true;
    }

    private void Lengthen(BuffData buff, RoleData target) =>
        buff.LifeTime = _passiveSkill.Manager.GetBuffLifeTime(target, (int)buff.BuffType, buff.LifeTime);

    // Passive effects may make the unit immune to buffs of the kind.
    private bool IsFendedOff(BuffData buff)
    {
        List<PassiveImpactData> impacts = _impactListPool.Create();
        bool isFendedOff = _passiveImpact.TestTrigger(buff, PassiveImpactData.TriggerEnum.AddBuff, impacts)
            && PassiveImpactProxy.IsImmunityBuff(impacts, (int)buff.BuffType);
        _impactListPool.Release(impacts);
        return isFendedOff;
    }

    private void TakeBack(BuffData buff, RoleData target)
    {
        if (buff.IsDeBuff && target.Group != null)
            target.Group.DeBuffCount--;
        if (buff.BuffType == BuffData.BuffTypeEnum.ControlBuff)
            target.IsHasControllerBuff = false;
        if (buff.Shield > fix.Zero)
        {
            target.Shield = fixMath.max(fix.Zero, target.Shield - buff.Shield);
            UpdatePower(target);
        }
        Manager.RemoveBuff(buff, out bool isClearShieldBuff);
        if (isClearShieldBuff)
            ClearShieldBuffs(buff.Owner);
    }

    private void ApplyEffects(BuffData buff, RoleData attacker, RoleData target)
    {
        _buffHandler.HandleSoldierUpLimit(true, buff);
        _buffHandler.ChangeState(true, buff, attacker);
        _buffHandler.ChangeTag(true, buff);
        _buffHandler.HandleRogueTags(true, buff);
        _buffHandler.OverrideAttack(true, buff);
        _propertyHandler.ChangeRoleProperty(true, target, buff, buff.PropertyInfos);
        _propertyHandler.ChangeRolePropertyPercentage(target, buff, true);
        _passiveSkill.AddHpChangeProperty(buff);
        _passiveImpact.Manager.AddPassiveImpact(buff);
        _buffHandler.HandleMonsterTag(true, target, buff);
        AddBuffEffect(target, buff);
        _buffHandler.ChangeSkin(true, buff);
        if (buff.IsTransferMonster)
            _buffHandler.TeleportToMonsterSpawnPoint(buff);
        _buffHandler.HandleExplosion(buff);
        _buffHandler.HandleFreeze(buff, attacker, buff.DamageFactor);
        HandleHp(buff, attacker, target, true);
        _buffHandler.HandleRecoveryAnger(buff);
        _buffHandler.ChangeModelScale(buff, target, true);
    }

    private void Transform(BuffData buff, RoleData target)
    {
        target.NotSelectable = true;
        MEventType.BuffTransformParamClass param = MEventType.BuffTransformParam;
        param.Role = target;
        param.RotationSpeed = buff.RotationSpeed;
        param.ScaleSpeed = buff.ScaleSpeed;
        param.IsAdd = true;
        DispatchEvent(MEventType.ChangeBuffTransform, param);
    }

    private void UpdatePower(RoleData role)
    {
        if (role.Group is { } group)
            _groupAdapterProxy.UpdateGroupPower(group, false);
    }
}
