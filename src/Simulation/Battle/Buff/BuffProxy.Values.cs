namespace CSCommon.Buff;

// What depends on the two units: how long a buff lasts, its shield, its ticks.
public partial class BuffProxy
{
    // Control buffs of one state within this time count as repeated, and up to this number each lasts shorter.
    private fix _controlBuffTime;
    private fix _timesLimit;
    private fix[]? _acFactor;

    // Control buffs last shorter on heroes: on others than the main leader, and on the main leader.
    private fix[] _heroOtherDec = [fix.Zero, fix.Zero];

    /// <summary>Lengthens the buff by what its giver adds to buffs of the kind; control buffs wear off.</summary>
    public void ChangeBuffLifeTime(BuffData buff, RoleData? attacker)
    {
        if (attacker == null)
            return;
        Properties giver = attacker.Attribute;
        if (buff.BuffType == BuffData.BuffTypeEnum.ControlBuff)
        {
            buff.LifeTime *= ControlFactor(buff, giver);
            return;
        }
        fix added = buff.BuffType switch
        {
            BuffData.BuffTypeEnum.None => giver.AddOtherBuffTimes,
            BuffData.BuffTypeEnum.DotBuff => giver.AddDotBuffTimes + buff.HpScaling?.type switch
            {
                BuffData.HpScaleType.Burn => giver.BurnBuffContinueTimer,
                BuffData.HpScaleType.Curse => giver.CurseBuffContinueTimer,
                _ => fix.Zero,
            },
            BuffData.BuffTypeEnum.DeBuff => giver.AddDeBuffTimes,
            BuffData.BuffTypeEnum.ShieldBuff => giver.AddShieldBuffTimes,
            BuffData.BuffTypeEnum.IncBuff => giver.AddBuffTimes,
            _ => fix.Zero,
        };
        if (added != fix.Zero)
            buff.LifeTime *= fix.One + added;
    }

    /// <summary>The how-manyth control buff of its state this is on the unit within a time.</summary>
    public fix StatisticsBuffTimes(BuffData buff)
    {
        if (_controlBuffTime == fix.Zero)
            return fix.One;
        Dictionary<BuffData.StateEnum, List<fix>> timesOfStates = buff.OwnerRole!.BuffTimes;
        if (!timesOfStates.TryGetValue(buff.State, out List<fix>? times))
            timesOfStates.Add(buff.State, times = []);
        fix now = _stageProxy.Time;
        int old = times.Count;
        while (old > 0 && now - times[old - 1] <= _controlBuffTime)
            old--;
        times.RemoveRange(0, old);
        times.Add(now);
        return times.Count;
    }

    public void ChangeBuffShield(BuffData buff, RoleData attacker, RoleData target)
    {
        fix share = fix.One + attacker.Attribute.ExertShield + target.Attribute.ObtainShield;
        if (buff.ShieldParams is { Length: >= 2 } numbers)
        {
            int key = fix.FloorToInt(numbers[1]);
            if (numbers[0] == fix.One)
                buff.Shield = share * numbers[1];
            else if (numbers[0] == fix.Zero && numbers.Length > 2 && Properties.IsKey(key))
                buff.Shield = attacker.Attribute[(Properties.Property)key] * share * numbers[2];
        }
        target.Shield += buff.Shield;
    }

    /// <summary>Makes the target's skills ready sooner.</summary>
    public void ChangeSkillCD(BuffData buff, RoleData target)
    {
        if (buff.CooldownRecovery <= fix.Zero || target.Group is not { } group || _skillProxy.Manager.GetSkill(group) is not { } skills)
            return;
        for (int i = 0; i < skills.Count; i++)
        {
            SkillData skill = skills[i];
            if (skill.Hero == target && _skillProxy.HasCd(skill) && skill.FinalCd > fix.Zero)
                _skillProxy.DecCd(skill, buff.CooldownRecovery / skill.FinalCd);
        }
    }

    /// <summary>The first tick comes with the buff.</summary>
    public void HandleHp(BuffData buff, RoleData attacker, RoleData? target, bool isAdded)
    {
        if (!isAdded || target is not { IsDead: false } || buff.HpScaling == null)
            return;
        UpdateBuffHp(buff, attacker, target);
        _buffHandler.HandleHp(buff);
    }

    /// <summary>Computes what one tick heals or takes.</summary>
    public void UpdateBuffHp(BuffData buff, RoleData attacker, RoleData target)
    {
        if (buff.HpScaling is not { } scaling || buff.OwnerRole is not { } owner)
            return;
        fix value = buff.HpScaling0;
        switch (scaling.type)
        {
            case BuffData.HpScaleType.LossHp:
                buff.Hp = -value * (owner.MaxHp - owner.Hp);
                break;
            case BuffData.HpScaleType.Hp:
                if (scaling.Value.Length < 2)
                    break;
                fix share = target.IsHero ? value : buff.HpScaling1;
                buff.Hp = (value >= fix.Zero ? share : -share) * owner.MaxHp;
                break;
            case BuffData.HpScaleType.Damage:
                buff.Hp = HealOrDamage(value * attacker.Attribute.Damage, target);
                break;
            default:
                buff.Hp = HealOrDamage(value, target);
                break;
        }
    }

    private static fix HealOrDamage(fix value, RoleData target)
    {
        if (value < fix.Zero)
            return -value;
        fix enhancement = target.Attribute.EnhanceSkillHeal;
        return enhancement > fix.Zero ? value * (fix.One + enhancement) : value;
    }

    private fix ControlFactor(BuffData buff, Properties giver)
    {
        RoleData owner = buff.OwnerRole!;
        owner.IsHasControllerBuff = true;
        fix times = StatisticsBuffTimes(buff);
        fix factor = fix.One;
        if (_acFactor is { Length: > 0 } factors)
        {
            fix count = fixMath.min(times, _timesLimit);
            factor = count > factors.Length ? factors[^1] : factors[int.Max(fix.FloorToInt(count) - 1, 0)];
        }
        fix lengthened = fix.One + giver.AddControlBuffTimes - owner.Attribute.ControlledDec;
        factor *= fixMath.max(lengthened, fix.Zero);
        return owner.IsHero ? factor * (fix.One - _heroOtherDec[owner.IsMainLeader ? 1 : 0]) : factor;
    }

    private void ReadControlFactors()
    {
        if (MiscConfig.Get(187, out fix[]? repetition))
        {
            if (repetition!.Length >= 2)
                (_controlBuffTime, _timesLimit) = (repetition[0], repetition[1]);
            else
                Log.Error("Misc: the row 187 needs the time and the number of control buffs that count");
        }
        if (MiscConfig.Data.ContainsKey(190))
            MiscConfig.Get(190, out _acFactor);
        if (MiscConfig.Get(192, out fix[]? reductions))
        {
            if (reductions!.Length >= 2)
                _heroOtherDec = reductions;
            else
                Log.Error("Misc: the row 192 needs two values");
        }
    }
}
