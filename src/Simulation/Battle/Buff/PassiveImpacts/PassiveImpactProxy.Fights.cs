/*
 * Carries out passive impacts that start a skill, a run that ends in an explosion, or the
 * summoning of a hero's units. Each entry method checks how many numbers the impact has before it
 * hands work to other proxies. A cast may leave a callback on the unit that moves the fight
 * elsewhere, and an explosion happens only in the callback of the movement.
 */
using static CSCommon.Fight.FightCalculator;
using ImpactInfo = CSCommon.PassiveImpact.Data.PassiveImpactData.ImpactInfo;

namespace CSCommon.PassiveImpact;

// Impacts that begin something that goes on by itself.
public partial class PassiveImpactProxy
{
    /// <summary>
    /// The cast to fix comes before the division, so this is 0.3; dividing the whole numbers first
    /// would give 0.
    /// </summary>
    private static readonly fix SummonDelay = (fix)300 / 1000;
    private static readonly fix SummonSpeed = 12;

    /// <summary>The unit casts a skill, where it stands or where the event was. The dead still may.</summary>
    private void DoUseSkill(RoleData role, BuffData? buff, BulletData? bullet, PassiveImpactData impact, ImpactInfo info)
    {
        if (info.Count < 1 || _skillProxy.Manager.GetSkillConfig(info.Int(0)) is not { } skill)
            return;
        skill.Hero = role as HeroData;
        RogueHooks.OnPassiveUseSkill?.Invoke(role, skill);
        if (info.Count >= 2 && info.Int(1) == 1 && StartAtPlace(role, buff, bullet, impact, skill))
            return;
        Cast(role, skill);
    }

    private void Cast(RoleData role, SkillData skill)
    {
        if (!role.IsDead)
        {
            _fightProxy.StartFight(role, skill, false, null);
            return;
        }
        _roleProxy.StopMove(role, false);
        _fightProxy.StartDeathSkill(role, skill);
    }

    /// <summary>
    /// The first place that applies wins: bullet, bearer of the buff, the unit's own place on a Die
    /// trigger, then its target. With a buff the caster changes too: its source casts where its
    /// bearer stands. False means nothing has started, so DoUseSkill casts the normal way.
    /// </summary>
    private bool StartAtPlace(RoleData role, BuffData? buff, BulletData? bullet, PassiveImpactData impact, SkillData skill)
    {
        if (bullet != null)
            StartAt(role, skill, bullet.Position, bullet.Rotation);
        else if (buff?.OwnerRole is { } owner && _roleProxy.Manager.GetRole(buff.SourceRole) is { } source)
            StartAt(source, skill, owner.Position, owner.Rotation);
        else if (impact.Trigger == PassiveImpactData.TriggerEnum.Die)
            StartAt(role, skill, role.Position, role.Rotation);
        else if (role.Target is { } target)
            StartAt(role, skill, target.Position, target.Rotation);
        else
            return false;
        return true;
    }

    private void StartAt(RoleData role, SkillData skill, fix3 position, fix rotation)
    {
        // Must be set before Cast, since it is the start of the fight that is to use the changed
        // place.
        role.OnFightStartChangePos = fight =>
        {
            fight.OverridePos = position;
            fight.OverrideRotation = rotation;
        };
        Cast(role, skill);
    }

    /// <summary>The unit runs into the receiver and both are hurt; the unit dies of it.</summary>
    private void DoHitExplosion(RoleData role, RoleData receiver, ImpactInfo info)
    {
        // IsSuicide is set below, so a unit already on its way to explode does not start a second
        // run.
        if (role.IsSuicide || info.Count < 4)
            return;
        role.State = StateEnum.KnockBack;
        role.Speed *= 2;
        role.IsSuicide = true;
        _unitsAIProxy.StopFight(role);
        _effectProxy.AddEffect(role, info.Int(2));
        // Kept because the object may carry another Id on arrival; Explode then gets null and
        // hurts only the unit itself.
        uint receiverId = receiver.Id;
        _roleProxy.MoveRole(role, receiver.Position, (isArrived, moved) =>
        {
            if (isArrived && moved is RoleData exploding)
                Explode(exploding, receiver.Id == receiverId ? receiver : null, info);
        });
    }

    /// <param name="receiver">None when it is no longer there.</param>
    private void Explode(RoleData role, RoleData? receiver, ImpactInfo info)
    {
        if (receiver != null)
        {
            // The first number is the share for ordinary receivers, the second for those with
            // IsVolume: 1.5 and 3 with a damage of 100 give 150 or 300.
            fix damage = role.Attribute.Damage * info.Value![receiver.IsVolume ? 1 : 0];
            _fightProxy.Calculator.TakeDamage(TakeDamageParams.CreateDamage(receiver, damage, null));
        }
        _effectProxy.AddEffect(role, [info.Int(3)], role.Position);
        _fightProxy.Calculator.TakeDamage(TakeDamageParams.CreateDamage(role, role.MaxHp, null));
    }

    private void DoSummonHeroUnits(RoleData role, ImpactInfo info)
    {
        if (role.IsSummoned || info.Count < 6)
            return;
        _roleProxy.summonedHeroManager.PurgeOldUnitsSummonedBy(role, info.Int(2));
        if (role is not HeroData hero)
            return;
        // 0 stands for the hero's own number. InheritSummonerAttributes below is then true, as it
        // is when the impact names that number outright.
        int heroId = info.Int(0) != 0 ? info.Int(0) : hero.SerialNumber;
        int flyEffect = info.Count > 6 ? info.Int(6) : 0;
        for (int i = info.Int(1); i > 0; i--)
        {
            fix3 point = _mapProxy.GetRandomPoint(hero.Position, fix.Zero, info.Value![5], fix.Zero);
            fix3 way = point - hero.Position;
            // Height is left out, so the flight time follows the level distance: 24 away at speed
            // 12 gives 2.
            way.y = fix.Zero;
            _roleProxy.summonedHeroManager.Summon(new SummonedHeroManager.PendingSummon(point, hero, heroId)
            {
                RemainingTime = way.length / SummonSpeed,
                InheritDamage = info.Value[3],
                InheritHp = info.Value[3],
                LifeTime = info.Value[4],
                FlyEffectId = flyEffect != 0 ? flyEffect : Config.EffectSpawnDefeatedSoldierFly,
                SelfEffectId = info.Count > 7 ? info.Int(7) : 0,
                SpawnEffectId = info.Count > 8 ? info.Int(8) : 0,
                Delay = SummonDelay,
                Speed = SummonSpeed,
                InheritSummonerAttributes = heroId == hero.SerialNumber,
            });
        }
    }
}
