namespace CSCommon.Fight;

public sealed partial class FightNormal
{
    // The warning circle is a little larger than what it warns of.
    private static readonly fix WarningMargin = (fix)12 / 10;

    private void SetHitTime()
    {
        _waitShoot = false;
        _isHitEnd = true;
        // A count: a skill that leaves room for attacks lowers it for good.
        if (!Skill.IsNormalAttack)
            Attacker.DisableAttack = !Skill.IsCanNormalAttack;
        if (Skill.HitTime is not { } hitInfo)
            return;
        _isHitEnd = false;
        _hitTime = hitInfo.HitType switch
        {
            SkillData.HitEnum.FixTime => hitInfo.Time,
            SkillData.HitEnum.Charged or SkillData.HitEnum.DelayFixTime => hitInfo.StartTime,
            _ => LogicFrame.FrameIntervalF,
        };
        _waitShoot = true;
        SkillWarn();
    }

    private void SkillWarn()
    {
        if (Skill.SkillWarn != 0)
        {
            _effectProxy.AddWarnEffect(
                Attacker, Skill.SkillWarn, _attackPoint.ToFloatVec(), _attackRadius + WarningMargin, fix.One / _hitTime, 0f, 0f);
        }
    }

    private void Hit(SkillData.HitInfo hitInfo)
    {
        if (Skill.Emission == null)
            HitHandle();
        _waitShoot = false;
        if (hitInfo.HitType == SkillData.HitEnum.FixTime || _elapse >= hitInfo.Duration)
        {
            _isHitEnd = true;
            return;
        }
        _hitTime += hitInfo.Time * Attacker.SpeedFactor;
        Skill.HitTimeDeclineNum++;
        if (hitInfo.HitType != SkillData.HitEnum.Charged)
            SkillWarn();
    }

    private void HitHandle()
    {
        fix3 summonPoint = Attacker.Position;
        if (!Skill.IsHitPointOnTarget)
            _attackPoint = GetAttackPoint();
        else if (Target != null)
            summonPoint = Target.Position;
        if (OverridePos != fix3.zero)
        {
            _attackPoint = OverridePos;
            summonPoint = OverridePos;
        }
        SummonPet(summonPoint);
        if (Attacker is { IsMoving: true, Target: { } target })
            Attacker.Rotation = FightMath.GetRotation(Attacker.Position, target.Position);
        DecideBuffs();
        _fightCalculator.HitRole(this, Attacker, Skill, _attackPoint, _attackRadius, null);
    }

    // In tower defence only. The caster's player learns them with his main hero, and every player when none has the caster.
    private void AddRogue()
    {
        if (!_stageProxy.IsTowerDefence || Skill.Rogues is not { } rogues)
            return;
        HeroData[] people = [.. _troopsProxy.PeoplesHeroes()];
        HeroData? own = Array.Find(people, hero => hero.Group!.OwnerUin == Attacker.Group?.OwnerUin);
        foreach (HeroData hero in own != null ? [own] : people)
        {
            foreach (int id in rogues)
                _rogueProxy.AddAbility(id, 0, false, hero);
        }
    }
}
