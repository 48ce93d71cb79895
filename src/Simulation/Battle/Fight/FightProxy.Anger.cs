namespace CSCommon.Fight;

// Anger that heroes gain by fighting, and soldiers that a season's monster drops when it is hit.
public partial class FightProxy
{
    // A threshold and the anger that reaching it brings.
    private static readonly int[] NoAnger = [0, 0];

    private readonly Dictionary<uint, int> _attackTimes = [];
    private int[] _heroAttackTimesToAnger = NoAnger;
    private int[] _heroAttackTimesToAngerTower = NoAnger;
    private int[] _soldierAttackTimesToAnger = NoAnger;
    private fix[] _heroHurtToAnger = [fix.MaxValue, fix.Zero];
    private fix[] _soldierHurtToAnger = [fix.MaxValue, fix.Zero];

    private void ReadAngerRules()
    {
        ReadRule(87, ref _heroAttackTimesToAnger);
        ReadRule(88, ref _soldierAttackTimesToAnger);
        ReadRule(514, ref _heroAttackTimesToAngerTower);
        ReadRule(89, ref _heroHurtToAnger);
        ReadRule(90, ref _soldierHurtToAnger);
    }

    private static void ReadRule(int id, ref int[] rule)
    {
        if (MiscConfig.Get(id, out int[]? values) && IsRule(id, values!.Length))
            rule = values;
    }

    private static void ReadRule(int id, ref fix[] rule)
    {
        if (MiscConfig.Get(id, out fix[]? values) && IsRule(id, values!.Length))
            rule = values;
    }

    private static bool IsRule(int id, int length)
    {
        if (length >= 2)
            return true;
        Log.Error($"Misc: the row {id} needs a threshold and the anger");
        return false;
    }

    /// <summary>A skill that costs anger takes all of it.</summary>
    public void DecAnger(RoleData role, SkillData skill)
    {
        if (skill.CostAnger <= 0 || role is not HeroData hero)
            return;
        hero.Anger = fix.Zero;
        HostLuaBridge.UpdateAnger(hero);
    }

    /// <summary>In some season stages a monster gives up a soldier after so many attacks of one group.</summary>
    public void AttackTimesToSoldier(RoleData role)
    {
        if (_stageProxy.Mode.StageFeature?.DropSoldier is not { } drop
            || role.Group is not { } group || group.Type == GroupData.TypeEnum.Monster
            || role.Target is not { } target || target.SerialNumber != drop.MonsterId)
        {
            return;
        }
        int times = _attackTimes.GetValueOrDefault(group.Id) + 1;
        bool isDropped = times >= drop.AttackTimes;
        _attackTimes[group.Id] = isDropped ? 0 : times;
        if (isDropped)
            _soldierSpawnerProxy.SpawnSoldierWithLaunchEffect(group as TroopData, target.Position, 1);
    }

    public void AttackTimesToAnger(RoleData? role, SkillData skill)
    {
        if (role == null || !skill.IsNormalAttack || AngryHeroOf(role) is not { } hero)
            return;
        if (role.IsHero)
        {
            // The count starts again after every attack, so a hero's own attacks count only with a threshold of one.
            hero.AttackTimes++;
            int[] rule = _stageProxy.IsTowerDefence ? _heroAttackTimesToAngerTower : _heroAttackTimesToAnger;
            if (hero.AttackTimes == rule[0])
                _skillProxy.AddAnger(hero, rule[1], false);
            hero.AttackTimes = 0;
            return;
        }
        hero.MercenaryAttackTimes++;
        if (hero.MercenaryAttackTimes != _soldierAttackTimesToAnger[0])
            return;
        hero.MercenaryAttackTimes = 0;
        _skillProxy.AddAnger(hero, _soldierAttackTimesToAnger[1], false);
    }

    /// <summary>One hit brings anger once; what it did beyond that counts for the next.</summary>
    public void HurtToAnger(RoleData role, fix damage)
    {
        if (role.IsDead || role.Group is not { Type: GroupData.TypeEnum.Troop } group)
            return;
        if (AngryHeroOf(role) is not { IsDead: false } hero)
            return;
        fix[] rule = role.IsHero ? _heroHurtToAnger : _soldierHurtToAnger;
        fix hurt = (role.IsHero ? hero.HurtValue : hero.MercenaryHurtValue) + damage;
        fix whole = role.IsHero ? hero.MaxHp : (hero.Group ?? group).HistoryMaxHp;
        bool isEnough = hurt / whole >= rule[0];
        if (isEnough)
        {
            hurt -= whole * rule[0];
            if (hurt < fix.Zero)
                hurt = fix.Zero;
        }
        if (role.IsHero)
            hero.HurtValue = hurt;
        else
            hero.MercenaryHurtValue = hurt;
        if (isEnough)
            _skillProxy.AddAnger(hero, rule[1], false);
    }

    private static HeroData? AngryHeroOf(RoleData role) =>
        (role.IsHero ? role : role.Leader) is HeroData { NeedAnger: true } hero ? hero : null;
}
