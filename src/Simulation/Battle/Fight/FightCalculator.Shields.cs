namespace CSCommon.Fight;

// What stands between a damage and the hit points: shields, locks and the last reductions.
public partial class FightCalculator
{
    /// <summary>A shield that counts hits takes one of them whole, however large.</summary>
    public bool CalculateCountShield(RoleData target, ref fix damage)
    {
        List<BuffData>? shields = _buffProxy.Manager.GetCountShield(target.Id);
        for (int i = (shields?.Count ?? 0) - 1; i >= 0; i--)
        {
            BuffData shield = shields![i];
            if (shield.CountShield <= 0 || shield.RemainingCountShield <= 0)
                continue;
            _effectProxy.AddEffect(target, _decCountShieldEffect);
            shield.RemainingCountShield--;
            ShowCharges(target, shield);
            if (shield.RemainingCountShield < 1)
                _buffProxy.RemoveBuff(shield, true);
            damage = fix.Zero;
            ShowHpChange(MEventType.DamageType.CountShield, null, target, 0);
            return true;
        }
        return false;
    }

    private void ShowCharges(RoleData target, BuffData shield)
    {
        if (shield.CountShieldEffect == null)
            return;
        foreach ((int charges, int effect) in shield.CountShieldEffect)
        {
            _effectProxy.RemoveEffect(target, effect);
            if (charges == shield.RemainingCountShield)
                _effectProxy.AddEffect(target, effect);
        }
    }

    /// <returns>The damage that the shields let through.</returns>
    public fix CalculateBuffShield(RoleData target, fix damage)
    {
        List<BuffData>? shields = _buffProxy.Manager.GetShield(target.Id);
        for (int i = (shields?.Count ?? 0) - 1; i >= 0; i--)
        {
            // What the end of one shield sets off may end others.
            if (i >= shields!.Count)
                continue;
            BuffData shield = shields[i];
            fix absorbed = damage < shield.Shield ? damage : shield.Shield;
            bool isSpent = damage >= shield.Shield;
            damage -= absorbed;
            // The unit's total is kept in single precision on every machine.
            float total = target.Shield - absorbed;
            target.Shield = total > 0f ? total : 0f;
            if (isSpent)
                _buffProxy.RemoveBuff(shield, true);
            else
                shield.Shield -= absorbed;
            if (damage == fix.Zero)
                break;
        }
        return damage;
    }

    public fix LockHp(RoleData? attacker, RoleData target, fix damage)
    {
        // It teaches the game: neither troop of robots may win too early.
        if (_stageProxy.Mode.IsFirstStage)
            return IsKeptForGuide(attacker, target) ? fix.Zero : damage;
        if (attacker == null || attacker.IsTaunt || !target.IsHero || target.Group is not { Followers.Count: > 0, Leaders.Count: <= 1 })
            return damage;
        // The last hero of a troop with soldiers stops at a share of its hit points.
        if ((target.Hp - damage) / target.MaxHp >= _lockHp)
            return damage;
        return AtLeast(fix.Zero, target.Hp - target.MaxHp * _lockHp);
    }

    private static bool IsKeptForGuide(RoleData? attacker, RoleData target) =>
        attacker?.Group is TroopData { IsRobot: true } && target.Group is TroopData { IsRobot: true } troop
        && troop.Hp / troop.HistoryMaxHp * MathUtils.OneHundred < troop.LockHpForGuide;

    public fix LockDamage(RoleData target, fix damage) =>
        target is MonsterData monster && monster.LockDamage >= fix.One && damage >= monster.LockDamage ? monster.LockDamage : damage;

    public fix SpecialDecDamage(RoleData target, fix damage) =>
        target.Attribute.SpecialDecDamageA > fix.Zero ? damage * (fix.One - target.Attribute.SpecialDecDamageA) : damage;

    public fix FinalDecDamage(RoleData target, fix damage) =>
        target.IsHero && target.Attribute.FinalDecDamageB > fix.Zero ? damage * (fix.One - target.Attribute.FinalDecDamageB) : damage;
}
