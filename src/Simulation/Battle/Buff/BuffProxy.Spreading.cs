namespace CSCommon.Buff;

// From "this buff for such units" in a table to buffs on units.
public partial class BuffProxy
{
    /// <summary>Puts a buff on the units of the target's group that the kind names.</summary>
    /// <param name="heroSerialNumber">The other hero of a kind that names two; else 0.</param>
    public void AddBuff(RoleData? attacker, RoleData? target, BuffData.TargetEnum targetKind, int buffId, int level, int heroSerialNumber)
    {
        if (attacker == null || target == null || attacker.Group is { IsDead: true } || target.Group is { IsDead: true })
            return;
        BuffData? first = Spread(attacker, target, targetKind, buffId, level, heroSerialNumber);
        if (target.Group is { } group)
        {
            if (first != null && (first.ForTroop || first.EffectForTroop != null) && !AddTroopBuff(attacker, group, first))
                return;
            _groupAdapterProxy.UpdateGroupPower(group, false);
        }
        PlaySound(first);
    }

    /// <summary>From the last unit to the first.</summary>
    /// <returns>What the first one got.</returns>
    public BuffData? AddBuff(RoleData attacker, List<RoleData> roles, int buffId, int level)
    {
        BuffData? buff = null;
        for (int i = roles.Count - 1; i >= 0; i--)
            buff = AddBuff(attacker, roles[i], buffId, level);
        return buff;
    }

    /// <returns>None of a fallen troop, which its bullets may outlive. It takes a draw all the same.</returns>
    public RoleData? GetRandomRole(GroupData group)
    {
        int index = Random.NextInt(group.Leaders.Count + group.Followers.Count);
        return index < group.Leaders.Count ? group.Leaders[index] : group.Followers.ElementAtOrDefault(index - group.Leaders.Count);
    }

    public void PlaySound(BuffData? buff)
    {
        if (buff == null || buff.Sound == 0 || buff.OwnerRole is not { Group.IsObserved: true } role)
            return;
        MEventType.SoundParam.SoundId = buff.Sound;
        MEventType.SoundParam.Owner = role;
        DispatchEvent(MEventType.PlaySound, MEventType.SoundParam);
    }

    /// <summary>A unit that joins a troop gets those of the buffs that are meant for its kind.</summary>
    public void AddBuffToTroop(RoleData role, SkillData.BuffInfo[]? buffs)
    {
        if (buffs == null)
            return;
        foreach (SkillData.BuffInfo buff in buffs)
        {
            if (IsMeant(role, buff))
                AddBuff(role, role, BuffData.TargetEnum.Target, buff.BuffId, buff.Level, 0);
        }
    }

    public void AddBuffToMonster(RoleData role, SkillData.BuffInfo[]? buffs)
    {
        if (buffs == null)
            return;
        foreach (SkillData.BuffInfo buff in buffs)
            AddBuff(role, role, BuffData.TargetEnum.Target, buff.BuffId, buff.Level, 0);
    }

    /// <summary>Adds as many as the unit's buffs, whatever they are, fall short of the number.</summary>
    public void AddBuffLayer(RoleData? role, RoleData? target, BuffData.TargetEnum targetKind, int buffId, int level, int layers)
    {
        if (role == null)
            return;
        int missing = layers - (Manager.GetBuff(role.Id)?.Count ?? 0);
        for (int i = 0; i < missing; i++)
            AddBuff(role, target, targetKind, buffId, level, 0);
    }

    private BuffData? Spread(RoleData attacker, RoleData target, BuffData.TargetEnum kind, int buffId, int level, int heroSerialNumber)
    {
        if (kind == BuffData.TargetEnum.Target)
            return AddBuff(attacker, target, buffId, level);
        if (kind == BuffData.TargetEnum.Troop)
        {
            BuffData? first = AddToUnits(attacker, target, BuffData.TargetEnum.AllHero, buffId, level);
            AddToUnits(attacker, target, BuffData.TargetEnum.AllSoldier, buffId, level);
            return first;
        }
        if (kind == BuffData.TargetEnum.SquadAndSpecifySquad)
            return AddToSquads(attacker, target, buffId, level, heroSerialNumber);
        return AddToUnits(attacker, target, kind, buffId, level);
    }

    private BuffData? AddToUnits(RoleData attacker, RoleData target, BuffData.TargetEnum kind, int buffId, int level)
    {
        List<RoleData> roles = _roleListPool.Create();
        AddUnits(attacker, target, kind, roles);
        BuffData? first = AddBuff(attacker, roles, buffId, level);
        _roleListPool.Release(roles);
        return first;
    }

    internal void AddUnits(RoleData attacker, RoleData target, BuffData.TargetEnum kind, List<RoleData> result)
    {
        switch (kind)
        {
            case BuffData.TargetEnum.LowesHpHero:
                if ((target.Group as TroopData)?.GetLowestHpHero() is { } hero)
                    result.Add(hero);
                break;
            case BuffData.TargetEnum.TargetSelect:
                if (attacker.Target is { } selected)
                    result.Add(selected);
                break;
            case >= BuffData.TargetEnum.LowestHp and <= BuffData.TargetEnum.Random30Roles:
                if (target.Group is { } group)
                    AddChosen(group, kind, result);
                else
                    result.Add(target);
                break;
            default:
                TroopUnits.Add(target, kind, result);
                break;
        }
    }

    private void AddChosen(GroupData group, BuffData.TargetEnum kind, List<RoleData> result)
    {
        switch (kind)
        {
            case BuffData.TargetEnum.LowestHp:
                if (group.GetLowestHpRole() is { } lowest)
                    result.Add(lowest);
                break;
            case BuffData.TargetEnum.RandomRole:
                if (GetRandomRole(group) is { } drawn)
                    result.Add(drawn);
                break;
            case BuffData.TargetEnum.LowestHp5:
                result.AddRange(group.GetLowestHpRoles(5));
                break;
            case BuffData.TargetEnum.LowestHp10:
                result.AddRange(group.GetLowestHpRoles(10));
                break;
            case BuffData.TargetEnum.LowestHp15:
                result.AddRange(group.GetLowestHpRoles(15));
                break;
            case BuffData.TargetEnum.Random15Roles:
                result.AddRange(group.GetRandomRoles(15, Random));
                break;
            case BuffData.TargetEnum.Random30Roles:
                result.AddRange(group.GetRandomRoles(30, Random));
                break;
        }
    }

    private BuffData? AddToSquads(RoleData attacker, RoleData target, int buffId, int level, int heroSerialNumber)
    {
        if (target is not HeroData hero)
            return null;
        BuffData? first = AddBuff(attacker, hero, buffId, level);
        if (hero.Group is not TroopData troop)
            return first;
        AddToSoldiersOf(attacker, troop, hero, buffId, level);
        if (troop.GetHero(heroSerialNumber) is not { } other)
            return first;
        AddBuff(attacker, other, buffId, level);
        AddToSoldiersOf(attacker, troop, other, buffId, level);
        return first;
    }

    private void AddToSoldiersOf(RoleData attacker, TroopData troop, HeroData hero, int buffId, int level)
    {
        List<RoleData> soldiers = _roleListPool.Create();
        TroopUnits.AddSoldiersOf(troop, hero, soldiers);
        AddBuff(attacker, soldiers, buffId, level);
        _roleListPool.Release(soldiers);
    }

    // What acts on the troop as a whole is one buff more, owned by the group.
    /// <returns>False when there is no new one.</returns>
    private bool AddTroopBuff(RoleData attacker, GroupData group, BuffData first)
    {
        fix lifeTime = first.LifeTime;
        int[]? effects = first.EffectForTroop;
        BuffData? buff = Manager.AddBuff(group.Id, first.Id, first.Level, out BuffData? updated, out BuffData? replaced);
        if (buff == null)
        {
            if (updated != null)
                updated.LifeTime = lifeTime;
            return false;
        }
        if (replaced != null)
            RemoveBuff(replaced, true);
        if (!Manager.IsHeld(buff))
            return false;
        buff.IsApplied = true;
        buff.SourceRole = attacker.Id;
        buff.OwnerGroup = group;
        buff.LifeTime = lifeTime;
        _buffHandler.ChangeTroopFeature(true, buff);
        _buffHandler.ChangeStealth(true, buff);
        _buffHandler.ChangeSpeed(true, buff);
        _buffHandler.ChangeRadius(true, buff);
        _effectProxy.AddEffect(ShowerOf(group), effects);
        _buffHandler.SuckSoldier(buff);
        return true;
    }

    private static bool IsMeant(RoleData role, SkillData.BuffInfo buff) => buff.Target switch
    {
        BuffData.TargetEnum.Troop or BuffData.TargetEnum.Target => true,
        BuffData.TargetEnum.AllHero => role.IsHero,
        BuffData.TargetEnum.AllSoldier => !role.IsHero,
        BuffData.TargetEnum.SoldierType or BuffData.TargetEnum.HeroType => role.SerialNumber == buff.RoleSerialNumber,
        _ when TroopUnits.SoldierCareer(buff.Target) is var career and not CareerData.CareerEnum.None => !role.IsHero && role.Career == career,
        _ when TroopUnits.HeroCareer(buff.Target) is var career and not CareerData.CareerEnum.None => role.IsHero && role.Career == career,
        _ when TroopUnits.HeroCountry(buff.Target) is var country and not RoleData.CountryEnum.None =>
            role is HeroData hero && hero.Country == country,
        _ => false,
    };
}
