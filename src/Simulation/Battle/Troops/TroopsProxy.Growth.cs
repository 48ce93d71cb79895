namespace CSCommon.Troops;

// Experience and levels. What a unit gains at a level is a part of the season grade's value and of its own base value.
public partial class TroopsProxy
{
    private bool _isGradeMissing;

    public void AddExp(TroopData troop, int exp)
    {
        if (troop.ExpGain != fix.Zero)
            exp += fix.FloorToInt(exp * troop.ExpGain);
        ShowAddEffect(troop, exp);
        if (!_manager.AddExp(troop, exp))
            return;
        UpgradeProperty(troop);
        HostLuaBridge.LevelUp(troop.Id, troop.Level);
        DispatchEvent(MEventType.LevelUp, troop);
        if (troop.IsObserved)
            _effectProxy.AddEffect(troop, Config.EffectLevelUp);
    }

    public void ShowAddEffect(TroopData troop, int exp)
    {
        if (!troop.IsObserved || _manager.IsMaxLevel(troop))
            return;
        MEventType.ExpParam.Troop = troop;
        MEventType.ExpParam.Exp = exp;
        DispatchEvent(MEventType.ShowExp, MEventType.ExpParam);
        HostLuaBridge.AddExp(exp);
    }

    /// <summary>The growth of the level reached, for all present.</summary>
    public void UpgradeProperty(TroopData troop)
    {
        if (troop.LevelConfig is not { } level)
            return;
        (int hp, int damage) = GradeValues();
        TroopLevelData.GrowthFactor hpFactor = level.HpFactor;
        TroopLevelData.GrowthFactor damageFactor = level.DamageFactor;
        foreach (RoleData leader in troop.Leaders)
        {
            Grow(leader, hp * hpFactor.GradeForHero, hpFactor.Hero, damage * damageFactor.GradeForHero, damageFactor.Hero);
            _roleProxy.UpdatePower(leader);
        }
        foreach (RoleData follower in troop.Followers)
        {
            Grow(follower, hp * hpFactor.GradeForSoldier, hpFactor.Soldier, damage * damageFactor.GradeForSoldier, damageFactor.Soldier);
            _roleProxy.UpdatePower(follower);
        }
        _groupAdapterProxy.UpdateGroupPower(troop, false);
    }

    /// <summary>The growth of all levels up to the troop's, the first included, for a follower that joins late.</summary>
    public void SetFollowerProperty(TroopData troop, RoleData follower)
    {
        if (troop.Level < 2)
            return;
        (int hp, int damage) = GradeValues();
        for (int i = 1; i <= troop.Level; i++)
        {
            if (_manager.GetLevelConfig(i) is not { } level)
                continue;
            Grow(
                follower,
                hp * level.HpFactor.GradeForSoldier, level.HpFactor.Soldier,
                damage * level.DamageFactor.GradeForSoldier, level.DamageFactor.Soldier);
        }
    }

    // A wounded unit keeps what it lacks.
    private static void Grow(RoleData role, fix gradeHp, fix hpFactor, fix gradeDamage, fix damageFactor)
    {
        fix hp = gradeHp + role.BaseAttribute.MaxHp * hpFactor;
        role.Attribute.MaxHp += hp;
        role.Hp += hp;
        role.Attribute.Damage += gradeDamage + role.BaseAttribute.Damage * damageFactor;
    }

    private (int Hp, int Damage) GradeValues()
    {
        if (_stageProxy.Grade is { } grade)
            return (grade.Hp, grade.Damage);
        if (!_isGradeMissing)
        {
            _isGradeMissing = true;
            Log.Error("SeasonGradeDef: the battle has no season grade, levels add nothing for it");
        }
        return (0, 0);
    }
}
