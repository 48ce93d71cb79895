/*
 * Turns buffs into damage, healing and anger. HandleHp works out one tick and passes it to the
 * fight calculator, while HandleExplosion and HandleFreeze search the owner's buff list for
 * partners of the given buff, remove buffs and deal burst damage through Hurt. Damage from ticks
 * goes through Reconsider first, where a hook can replace the amount; burst damage doesn't. Ticks
 * need a source unit that can still be found, whereas an explosion also goes off without one.
 */
using static CSCommon.Fight.FightCalculator;

namespace CSCommon.Buff;

// What buffs do to hit points and anger.
public partial class BuffHandler
{
    /// <summary>A burn and an explosion on one unit set each other off, whichever comes last.</summary>
    public void HandleExplosion(BuffData buff)
    {
        if (buff.Explosion == null && buff.Tag != BuffData.TagEnum.Burn)
            return;
        List<BuffData>? buffs = _buffProxy.Manager.GetBuff(buff.Owner);
        if (buffs == null)
        {
            Log.Error(" 爆炸时找不到任何buff  ");
            return;
        }
        BuffData? burn = null;
        BuffData? explosive = null;
        // Stops as soon as one of each is found. The burn tag is asked first, so a burning buff
        // that also carries an explosion counts as the burn and can't be its own partner.
        for (int i = 0; i < buffs.Count && (burn == null || explosive == null); i++)
        {
            if (buffs[i].Tag == BuffData.TagEnum.Burn)
                burn = buffs[i];
            else if (buffs[i].Explosion != null)
                explosive = buffs[i];
        }
        if (burn == null || explosive is not { Explosion: { } explosion } || buff.OwnerRole is not { } role)
            return;
        RoleData? attacker = _roleProxy.Manager.GetRole(buff.SourceRole);
        // The explosive buff goes before the damage is dealt, so it can't be found and set off a
        // second time; the burn stays. Its explosion data was taken out above and is still at
        // hand.
        _buffProxy.RemoveBuff(explosive, true);
        Hurt(role, explosion.Damage, attacker);
        _effectProxy.AddEffect(role, explosion.Effect);
    }

    /// <summary>The last of a full set of freezing buffs bursts and takes the others with it.</summary>
    public void HandleFreeze(BuffData buff, RoleData attacker, fix damageFactor)
    {
        // Three numbers are needed: the first scales the burst damage, the second names the buff
        // given to the unit and the third is passed along with it.
        if (buff.Tag != BuffData.TagEnum.Freeze || buff.ExtParams is not { Length: >= 3 } numbers
            || buff.OwnerRole is not { } role || _buffProxy.Manager.GetBuff(buff.Owner) is not { } buffs)
        {
            return;
        }
        int overlap = buff.Overlap;
        // A separate list, so that removing buffs below doesn't disturb the loop that walks them.
        List<BuffData> frozen = _listPool.Create();
        for (int i = 0; i < buffs.Count; i++)
        {
            if (buffs[i].Tag == BuffData.TagEnum.Freeze && buffs[i].Level == buff.Level)
                frozen.Add(buffs[i]);
        }
        // Buffs of another level don't count. With an overlap of 3, two matching buffs do nothing
        // and the third sets off the burst.
        if (frozen.Count == overlap)
        {
            _buffProxy.AddBuff(attacker, role, BuffData.TargetEnum.Target, fix.FloorToInt(numbers[1]), fix.FloorToInt(numbers[2]), 0);
            for (int i = 0; i < frozen.Count; i++)
                _buffProxy.RemoveBuff(frozen[i], true);
            // With a factor of 1, an attribute damage of 100 and a first number of 2, the burst
            // deals 200. Attackers other than heroes still cause the new buff and the removal, but
            // no damage.
            if (attacker.IsHero)
                Hurt(role, damageFactor * attacker.Attribute.Damage * numbers[0], attacker);
        }
        _listPool.Release(frozen);
    }

    /// <summary>One tick of healing or damage.</summary>
    public void HandleHp(BuffData buff)
    {
        if (buff.OwnerRole is not { IsDead: false } role || buff.HpScaling is not { } scaling
            || _roleProxy.Manager.GetRole(buff.SourceRole) is not { } source)
        {
            return;
        }
        TakeDamageParams hit;
        if (scaling.type == BuffData.HpScaleType.Curse)
        {
            // A scaling of 0.5 and a source damage of 200 give 100, before the hook has its say.
            // The source's current attribute is used, so the amount can differ from tick to tick.
            fix damage = Reconsider(source, buff, buff.HpScaling0 * source.Attribute.Damage);
            _passiveImpactProxy.TestTrigger(source.Group, source, role, PassiveImpact.Data.PassiveImpactData.TriggerEnum.CurseDamage);
            hit = TakeDamageParams.CreateForCurse(role, damage, source, buff.Id);
        }
        else if (scaling.type == BuffData.HpScaleType.Burn)
        {
            fix damage = Reconsider(source, buff, buff.HpScaling0 * source.Attribute.Damage);
            hit = TakeDamageParams.CreateForBurn(role, damage, source, buff.Id);
        }
        else
        {
            bool isOfHealth = scaling.type == BuffData.HpScaleType.Hp;
            // Has to run before buff.Hp is used below, for healing as well as for damage.
            _buffProxy.UpdateBuffHp(buff, source, role);
            // The sign decides here: above zero heals and ends the tick, zero or less goes on as
            // damage. Curse and burn don't look at the sign.
            if (buff.HpScaling0 > fix.Zero)
            {
                _fightProxy.Calculator.TakeHeal(role, buff.Hp, source, isOfHealth);
                return;
            }
            fix damage = Reconsider(source, buff, buff.Hp);
            hit = TakeDamageParams.CreateDamage(role, damage, source).AsTrueDamage(isOfHealth).WithSourceId(buff.Id);
        }
        if (buff.IsDeBuff)
            hit.WithMaskedHurt(true);
        _fightProxy.Calculator.TakeDamage(hit);
    }

    public void HandleRecoveryAnger(BuffData buff)
    {
        if (buff.RecoveryAnger > fix.Zero && buff.OwnerRole is HeroData { IsDead: false } hero)
            _skillProxy.AddAnger(hero, buff.RecoveryAnger, false);
    }

    /// <summary>
    /// Without a subscribed hook the call yields null and the damage passes unchanged; otherwise
    /// the hook's result replaces it.
    /// </summary>
    private fix Reconsider(RoleData source, BuffData buff, fix damage) =>
        _buffProxy.RogueHooks.OnBuffDealDamage?.Invoke(source, buff, damage) ?? damage;

    private void Hurt(RoleData role, fix damage, RoleData? attacker) =>
        _fightProxy.Calculator.TakeDamage(
            role, damage, attacker, DamageType.Skill, false, false, OtherDamageType.None, 0, null, false);
}
