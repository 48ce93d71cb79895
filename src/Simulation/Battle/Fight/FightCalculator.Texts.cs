namespace CSCommon.Fight;

// What the views are told of damage and heals. Only what concerns the observed group is shown.
public partial class FightCalculator
{
    public void ShowRoleHurt(
        RoleData? attacker, RoleData target, bool isCritical, DamageType damageType, fix totalDamage, bool maskRoleHurt)
    {
        if (totalDamage < fix.One && !target.IsInvincible)
            return;
        bool isShown = _stageProxy.Mode.IsMainCity(target)
            || (IsWatched(target.Group) ? damageType == DamageType.Poison : attacker == null || attacker.IsLeader || attacker.IsSummoned);
        if (!isShown)
            return;
        _stageProxy.Mode.RoleHurt(target);
        ShowHpChange(
            isCritical ? MEventType.DamageType.Critical : MEventType.DamageType.Skill, attacker, target, -fix.FloorToInt(totalDamage));
        if (!maskRoleHurt)
            _roleProxy.DispatchEvent(MEventType.RoleHurt, target);
    }

    public void ShowRoleMiss(RoleData attacker, RoleData target)
    {
        if (IsWatched(attacker.Group) || IsWatched(target.Group))
            ShowHpChange(MEventType.DamageType.Miss, null, target, 0);
    }

    public void ShowRoleHeal(RoleData? attacker, RoleData target, fix hp, bool forceShowText)
    {
        if (hp < fix.One)
            return;
        if (forceShowText || IsWatched(attacker?.Group) || IsWatched(target.Group) || IsWatched(target.Group?.Target))
            ShowHpChange(MEventType.DamageType.Nomal, attacker, target, fix.FloorToInt(hp));
    }

    public void ShowShieldDamage(RoleData? attacker, RoleData target, fix totalDamage)
    {
        if (totalDamage > fix.One && (IsWatched(attacker?.Group) || IsWatched(target.Group)))
            ShowHpChange(MEventType.DamageType.Shield, attacker, target, -fix.FloorToInt(totalDamage));
    }

    private static bool IsWatched(GroupData? group) => group is { IsObserved: true };

    private void ShowHpChange(MEventType.DamageType type, RoleData? attacker, RoleData target, int hp)
    {
        MEventType.DamageParamClass param = MEventType.HpChangeParam;
        param.Clear();
        param.DamageType = type;
        param.Attacker = attacker;
        param.Target = target;
        param.Hp = hp;
        _roleProxy.DispatchEvent(MEventType.ShowRoleHpChange, param);
    }
}
