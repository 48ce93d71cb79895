/*
 * Applies the impacts of a passive effect that has fired. The public DoImpact notes the time,
 * finds the receiver and goes through the impact list in order. Kinds that need the group, the
 * buff or the bullet are handled first, then DoReceiverImpact tries those that can do without an
 * acting unit, and the private DoImpact takes the rest. The numbers of an impact have no names:
 * their meaning depends on the kind and their position, so each branch checks the count before it
 * reads them. Reviving a unit fires triggers again, so effects can nest.
 */
using static CSCommon.Fight.FightCalculator;
using ImpactEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.ImpactEnum;
using ImpactInfo = CSCommon.PassiveImpact.Data.PassiveImpactData.ImpactInfo;

namespace CSCommon.PassiveImpact;

// What an effect does. An impact with too few numbers, or without the unit it needs, does nothing.
public partial class PassiveImpactProxy
{
    // Stands for all the health that the unit has left.
    private static readonly fix AllHp = 9999;

    /// <summary>Performs the effect.</summary>
    /// <param name="role">The unit as which it acts.</param>
    public void DoImpact(GroupData? group, RoleData? role, RoleData? target, BuffData? buff, BulletData? bullet, PassiveImpactData impact)
    {
        // Comes before the receiver is looked up, so the time is noted even when the effect then
        // finds nobody to reach.
        RememberTime(role, bullet, impact);
        if (impact.ImpactList is not { } list || GetPassiveTarget(role, target, impact) is not { } receiver)
            return;
        foreach (ImpactInfo info in list)
        {
            // This kind and the next two do not use the receiver, yet they too are skipped when
            // the lookup above finds none.
            if (info.Type == ImpactEnum.AddSoldier)
                DoAddSoldierImpact(group, info);
            else if (info.Type == ImpactEnum.DecBuffTime)
                DoDecBuffTimeImpact(buff, info);
            else if (info.Type == ImpactEnum.AddBullet)
                AddBullet(bullet, info);
            else if (!DoReceiverImpact(role, receiver, info) && role != null)
                DoImpact(role, receiver, buff, bullet, impact, info);
        }
    }

    /// <summary>The unit that the effect reaches.</summary>
    public static RoleData? GetPassiveTarget(RoleData? role, RoleData? target, PassiveImpactData impact) => impact.Target switch
    {
        PassiveImpactData.TargetEnum.Target => target,
        PassiveImpactData.TargetEnum.Attacker => role?.Attacker,
        PassiveImpactData.TargetEnum.Trigger => role,
        PassiveImpactData.TargetEnum.TargetMainLeader => role?.Group?.Target?.MainLeader,
        _ => impact.Owner,
    };

    /// <summary>
    /// The time goes on the effect itself in every case. With a cooldown it is also kept by unit Id
    /// when ByHeadCount is set, or else with the bullet's owner under the effect's Id, if there is
    /// a bullet.
    /// </summary>
    private void RememberTime(RoleData? role, BulletData? bullet, PassiveImpactData impact)
    {
        fix now = _stageProxy.Time;
        impact.LastTriggerTime = now;
        if (impact.Cooldown is not { } cooldown)
            return;
        if (!cooldown.ByHeadCount)
        {
            if (bullet?.Owner is { } owner)
                owner.PassiveImpactTriggerTimeDic[impact.Id] = now;
        }
        else if (role != null)
        {
            (impact.LastTriggerTimeDic ??= [])[role.Id] = now;
        }
    }

    // The kinds that need only the unit they reach: some events happen to nobody.
    /// <returns>False for the other kinds.</returns>
    private bool DoReceiverImpact(RoleData? role, RoleData receiver, ImpactInfo info)
    {
        // A kind whose guard fails falls to the default and returns false; the private DoImpact
        // has no case for it either, so nothing happens.
        switch (info.Type)
        {
            case ImpactEnum.TrueDamage:
                DoTrueDamageImpact(role, receiver, info);
                return true;
            case ImpactEnum.AddRandomBuff:
                DoAddRandomBuffImpact(role, receiver, info);
                return true;
            case ImpactEnum.ExtraDamageDebuff when info.Count == 2:
                // The second number caps the count: 5 debuffs with a cap of 3 and a first number
                // of 0.1 give 1.3. The factor is set, not multiplied, so a later impact replaces
                // it. A receiver without a group counts as 0 debuffs and gets 1.
                int debuffs = int.Min(receiver.Group?.DeBuffCount ?? 0, info.Int(1));
                receiver.DeBuffExtraDamageFactor = fix.One + debuffs * info.Value![0];
                return true;
            case ImpactEnum.DecDamageFactor when info.Count == 1:
                // The number is a signed change: -0.2 makes the factor 0.8 of what it was, and a
                // second time 0.64.
                receiver.DecDamageFactor *= fix.One + info.Value![0];
                return true;
            case ImpactEnum.AddAnger when info.Count >= 1 && receiver is HeroData hero:
                // The number is a share of the hero's full anger, not an amount: 0.25 of 1000 adds
                // 250.
                _skillProxy.AddAnger(hero, info.Value![0] * hero.MaxAnger, false);
                return true;
            case ImpactEnum.RemoveBuff when info.Count == 1:
                _buffProxy.RemoveBuff(receiver, info.Int(0));
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Only healing, AddBuff, HitExplosion and AddBuffLayer use the receiver here; the other kinds
    /// act through the role, whatever target the effect names.
    /// </summary>
    private void DoImpact(RoleData role, RoleData receiver, BuffData? buff, BulletData? bullet, PassiveImpactData impact, ImpactInfo info)
    {
        switch (info.Type)
        {
            case ImpactEnum.RecoveryHp:
                DoRecoveryHpImpact(role, receiver, info);
                break;
            case ImpactEnum.AddBuff:
                DoAddBuffImpact(role, receiver, info);
                break;
            case ImpactEnum.Revive:
                DoReviveImpact(role, info);
                break;
            case ImpactEnum.NextAttackDamage when info.Count >= 1:
                // Adds up over several impacts, while AddDamageFactor below multiplies: 0.2 twice
                // makes that factor 1.44 times as large.
                role.NextAttackDamage += info.Value![0];
                break;
            case ImpactEnum.DecSkillCd when info.Count >= 1 && role is HeroData hero:
                _skillProxy.DecCd(hero, info.Value![0]);
                break;
            case ImpactEnum.HitExplosion:
                DoHitExplosion(role, receiver, info);
                break;
            case ImpactEnum.ExtraDamage2:
                DoExtraDamage2(role, impact, info);
                break;
            case ImpactEnum.AddDamageFactor when info.Count == 1:
                role.AddDamageFactor *= fix.One + info.Value![0];
                break;
            case ImpactEnum.UseSkill:
                DoUseSkill(role, buff, bullet, impact, info);
                break;
            case ImpactEnum.AddGuideSkillTime when info.Count == 1:
                _fightProxy.AddGuideSkillTime(role, info.Value![0]);
                break;
            case ImpactEnum.AddBuffForMyUnits:
                AddBuffForMyUnits(role, info);
                break;
            case ImpactEnum.SummonHeroUnits:
                DoSummonHeroUnits(role, info);
                break;
            case ImpactEnum.AddBuffLayer when info.Count == 4:
                _buffProxy.AddBuffLayer(role, receiver, (BuffData.TargetEnum)info.Int(0), info.Int(1), info.Int(2), info.Int(3));
                break;
        }
    }

    private void DoTrueDamageImpact(RoleData? role, RoleData receiver, ImpactInfo info)
    {
        if (info.Count < 1)
            return;
        // The whole health is taken as it is, without the detour through float below. Other
        // amounts are capped by what is left: 500 wanted with 300 left deals 300.
        fix damage = receiver.Hp;
        if (info.Value![0] != AllHp)
        {
            // In single precision on every machine.
            float wanted = info.Value[0];
            float left = receiver.Hp;
            damage = wanted < left ? wanted : left;
        }
        _fightProxy.Calculator.TakeDamage(TakeDamageParams.CreateForTrueDamage(receiver, damage, role, 0));
    }

    /// <summary>Damage as by a skill of the role: a share of its damage, or of the attribute that the second number names.</summary>
    public void DoDamageImpact(RoleData role, RoleData? receiver, ImpactInfo info)
    {
        if (receiver == null || info.Count is < 1 or > 2)
            return;
        Properties.Property key = info.Count == 1 ? Properties.Property.Damage : (Properties.Property)info.Int(1);
        // A role without the attribute deals nothing, rather than damage of 0.
        if (role.Attribute.TryGetValue(key, out fix value))
            _fightProxy.Calculator.TakeDamage(TakeDamageParams.CreateForSkill(receiver, info.Value![0] * value, role, false));
    }

    private void DoAddBuffImpact(RoleData role, RoleData receiver, ImpactInfo info)
    {
        if (info.Count < 3)
            return;
        // The fourth number is optional, and 0 is passed when it is absent.
        int heroSerialNumber = info.Count > 3 ? info.Int(3) : 0;
        _buffProxy.AddBuff(role, receiver, (BuffData.TargetEnum)info.Int(0), info.Int(1), info.Int(2), heroSerialNumber);
    }

    private void DoAddSoldierImpact(GroupData? group, ImpactInfo info)
    {
        if (group is TroopData troop && info.Count >= 2)
            _soldierSpawner.SpawnSoldier(troop, info.Int(0), info.Int(1));
    }

    private static void DoDecBuffTimeImpact(BuffData? buff, ImpactInfo info)
    {
        // A signed share of the present life time: -0.5 turns 10 into 5, and another -0.5 turns
        // that into 2.5.
        if (buff != null && info.Count >= 1)
            buff.LifeTime *= fix.One + info.Value![0];
    }

    private void AddBullet(BulletData? bullet, ImpactInfo info)
    {
        // The new bullet takes over owner, skill, target, place and rotation from the one that
        // caused the event; only its number comes from the impact.
        if (bullet != null && info.Count == 1)
            _bulletProxy.AddBullet(bullet.Owner, bullet.Skill, bullet.Target, bullet.Position, bullet.Rotation, fix3.zero, info.Int(0), null);
    }

    private void DoReviveImpact(RoleData role, ImpactInfo info)
    {
        if (info.Count < 1)
            return;
        // The number is a share of full health: 0.3 of 1000 revives with 300.
        role.Revive(info.Value![0] * role.MaxHp);
        if (info.Count >= 2)
            _effectProxy.AddEffect(role, info.Int(1));
        // Comes after Revive, so effects on Relive find the unit revived, and before the event
        // below, so that UpdateHp goes out after whatever they did to its health.
        TestTrigger(role.Group, role, null, PassiveImpactData.TriggerEnum.Relive);
        if (role.IsHero || role is MonsterData { ShowHp: true })
            DispatchEvent(MEventType.UpdateHp, role);
    }

    private void DoExtraDamage2(RoleData role, PassiveImpactData impact, ImpactInfo info)
    {
        // The attribute is read from the unit that gave the buff, not from the one whose
        // ExtraDamage grows: 0.5 of the source's 200 adds 100. Nothing is added once that source
        // can no longer be found.
        if (impact.Buff != null && info.Count == 2 && _roleProxy.Manager.GetRole(impact.Buff.SourceRole) is { } source
            && source.Attribute.TryGetValue((Properties.Property)info.Int(0), out fix value))
        {
            role.ExtraDamage += info.Value![1] * value;
        }
    }

    // A number of draws, then kind of target, buff, level and weight of each choice.
    private void DoAddRandomBuffImpact(RoleData? role, RoleData receiver, ImpactInfo info)
    {
        const int Size = 4;
        if (info.Count < Size)
            return;
        // The first number is the count of draws, so 9 numbers make two choices with their weights
        // at 4 and 8. An incomplete group at the end is ignored.
        int choices = (info.Count - 1) / Size;
        int total = 0;
        for (int i = 1; i <= choices; i++)
            total += info.Int(i * Size);
        for (int draw = info.Int(0); draw > 0; draw--)
        {
            // Draws are independent, so the same buff can come up more than once.
            int number = Random.NextInt(0, total);
            int sum = 0;
            for (int i = 1; i <= choices; i++)
            {
                int weight = info.Int(i * Size);
                // Each choice owns a stretch as long as its weight. With weights 30 and 70 the
                // first has 0 to 29 and the second 30 to 99, so 45 picks the second. A weight of 0
                // is never picked.
                if (sum <= number && number < sum + weight)
                {
                    _buffProxy.AddBuff(
                        role, receiver, (BuffData.TargetEnum)info.Int(i * Size - 3), info.Int(i * Size - 2), info.Int(i * Size - 1), 0);
                    break;
                }
                sum += weight;
            }
        }
    }

    private void AddBuffForMyUnits(RoleData role, ImpactInfo info)
    {
        if (role.Group == null || info.Count < 2)
            return;
        List<RoleData> roles = _buildingProxy.GetAllRolesByPlayerUin(role.Group.OwnerUin);
        for (int i = 0; i < roles.Count; i++)
        {
            // The numbers are pairs of buff and level, and each unit gets all of them. A single
            // number left at the end is skipped: 5 numbers make two pairs.
            for (int k = 0; k + 1 < info.Count; k += 2)
                _buffProxy.AddBuff(role, roles[i], BuffData.TargetEnum.AllHero, info.Int(k), info.Int(k + 1), 0);
        }
    }

    private void DoRecoveryHpImpact(RoleData role, RoleData receiver, ImpactInfo info)
    {
        if (info.Count < 3)
            return;
        // Healing grows with the healer's damage: 0.5 with a damage of 200 heals 100. The two
        // numbers after it name kinds of target, and a unit that both kinds reach is healed for
        // each.
        fix amount = info.Value![0] * role.Attribute.Damage;
        for (int i = 1; i <= 2; i++)
        {
            var kind = (BuffData.TargetEnum)info.Int(i);
            if (role.Group is TroopData)
                TakeHealForTroop(role, receiver, kind, amount);
            else
                TakeHealForMonster(role, receiver, kind, amount);
        }
    }

    private void TakeHealForTroop(RoleData role, RoleData receiver, BuffData.TargetEnum kind, fix amount)
    {
        // Compares by the order of the enum, so a kind inserted before LowestHp15 would be let
        // through here as well.
        if (receiver.Group is TroopData && kind <= BuffData.TargetEnum.LowestHp15)
            TakeHeal(role, receiver, kind, amount);
    }

    private void TakeHealForMonster(RoleData role, RoleData receiver, BuffData.TargetEnum kind, fix amount)
    {
        if (kind is BuffData.TargetEnum.Troop or BuffData.TargetEnum.Target)
            TakeHeal(role, receiver, kind, amount);
    }

    private void TakeHeal(RoleData role, RoleData receiver, BuffData.TargetEnum kind, fix amount)
    {
        // Each call borrows its own list, so healing that leads to more healing does not disturb
        // this loop. It must go back only after the loop.
        List<RoleData> roles = _roleListPool.Create();
        _buffProxy.AddUnits(role, receiver, kind, roles);
        for (int i = 0; i < roles.Count; i++)
        {
            // Who just died may still stand in the group.
            if (!roles[i].IsDead)
                _fightProxy.Calculator.TakeHeal(roles[i], amount, role, false);
        }
        _roleListPool.Release(roles);
    }
}
