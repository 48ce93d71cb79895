namespace CSCommon.Rogue;

/// <summary>A learnt ability. Skills, buffs and attributes that it gave stay when it ends.</summary>
public sealed class RogueAbility(RogueAbilityContainer container, RogueAbilityDef def) : IDisposable
{
    /// <summary>Shown on every unit that gains a stack.</summary>
    public const int LevelUpEffect = 1462;

    private readonly List<IRogueEffect> _rogueEffects = [];

    /// <summary>For whom each effect was made.</summary>
    private readonly List<RoleData> _bearers = [];

    private readonly SkillProxy _skillProxy = container.RetrieveProxy<SkillProxy>();
    private readonly PassiveSkillProxy _passiveSkillProxy = container.RetrieveProxy<PassiveSkillProxy>();
    private readonly PassiveImpactProxy _passiveImpactProxy = container.RetrieveProxy<PassiveImpactProxy>();
    private readonly BuffProxy _buffProxy = container.RetrieveProxy<BuffProxy>();
    private readonly StageProxy _stageProxy = container.RetrieveProxy<StageProxy>();
    private readonly EffectProxy _effectProxy = container.RetrieveProxy<EffectProxy>();
    private readonly RoleProxy _roleProxy = container.RetrieveProxy<RoleProxy>();
    private readonly TroopsProxy _troopsProxy = container.RetrieveProxy<TroopsProxy>();

    public RogueAbilityContainer Container { get; } = container;
    public RogueHooks Hooks => Container.RogueProxy.RogueHooks;
    public RogueAbilityDef Def { get; } = def;
    public IReadOnlyList<IRogueEffect> RogueEffects => _rogueEffects;
    public int StackCount { get; private set; }
    public int DaysLearnt { get; set; }
    public bool SetAddTargetFilterToLord { get; set; }
    public bool ApplyMultipleTimes => Def.ApplyMultipleTimes;

    /// <returns>Whether there was room for one more.</returns>
    public bool TryAddStack(int addCount)
    {
        int limit = int.Max(1, Def.StackLimit);
        if (addCount < 1 || StackCount >= limit)
            return false;
        int old = StackCount;
        StackCount += int.Min(addCount, limit - old);

        var targets = new List<RoleData>();
        GetTargets(targets, false);
        foreach (RoleData target in targets)
            Apply(target, old, StackCount);
        GetTargets(targets, true);
        foreach (RoleData target in targets)
            _effectProxy.AddEffect(target, LevelUpEffect);
        return true;
    }

    /// <summary>A unit that comes later gets all stacks at once.</summary>
    public void OnNewRole(RoleData role)
    {
        if (CanApplyToTarget(role, false))
            Apply(role, 0, StackCount);
    }

    public void GetTargets(List<RoleData> result, bool preview)
    {
        result.Clear();
        foreach (RoleData role in _roleProxy.Manager.RoleDic.Values)
        {
            if (!role.IsDead && CanApplyToTarget(role, preview))
                result.Add(role);
        }
    }

    public bool CanApplyToTarget(RoleData role, bool preview)
    {
        if (role.Group == null || Container.Owner.Group is not { } own || role.Group.Camp != own.Camp)
            return false;
        if ((preview ? Def.PreviewTarget : Def.AddToTarget) is not { Length: > 0 } rules)
            return true;
        foreach (int[]? rule in rules)
        {
            if (rule is { Length: > 0 } && Matches(role, rule))
                return true;
        }
        return false;
    }

    public void Dispose()
    {
        foreach (IRogueEffect effect in _rogueEffects)
            Detach(effect);
        _rogueEffects.Clear();
        _bearers.Clear();
    }

    /// <summary>The unit has left the battle, and the effects that were made for it end.</summary>
    public void Forget(RoleData role)
    {
        for (int i = _bearers.Count - 1; i >= 0; i--)
        {
            if (_bearers[i] != role)
                continue;
            Detach(_rogueEffects[i]);
            _rogueEffects.RemoveAt(i);
            _bearers.RemoveAt(i);
        }
    }

    // The one who came last. Where others compute the battle too, each player has his own.
    private RoleData? OwnHero => _stageProxy.IsShared
        ? _troopsProxy.Manager.GetTroopData(Container.Owner.Group!.OwnerUin)?.Leaders.LastOrDefault()
        : _roleProxy.Manager.MyRole;

    private void Detach(IRogueEffect effect)
    {
        effect.OnDetach(Hooks);
        if (effect is IFrameUpdateable stepped)
            Container.RogueProxy.UnregisterFrameUpdatable(stepped);
    }

    private bool Matches(RoleData role, int[] rule)
    {
        ReadOnlySpan<int> values = rule.AsSpan(1);
        switch ((ApplyToTargetType)rule[0])
        {
            case ApplyToTargetType.Lord:
                return role == OwnHero;
            case ApplyToTargetType.Tag:
                foreach (int tag in values)
                {
                    if (TagData.Contains(role.TagData, unchecked((byte)tag)))
                        return true;
                }
                return false;
            case ApplyToTargetType.Career:
                return ItemOf(role) is { } soldier && values.Contains(soldier.Career);
            case ApplyToTargetType.Country:
                return ItemOf(role) is { } native && values.Contains(native.Country);
            case ApplyToTargetType.Id:
                return values.Contains(role.SerialNumber);
            default:
                return false;
        }
    }

    private TowerDefenceItemDef? ItemOf(RoleData role) =>
        _stageProxy.IsTowerDefence ? _stageProxy.TowerDefenceProxy.Manager.FindTowerDefenceItemDef(role.SerialNumber) : null;

    private void Apply(RoleData role, int oldCount, int newCount)
    {
        int times = ApplyMultipleTimes ? DaysLearnt + 1 : 1;
        for (int i = 0; i < times; i++)
        {
            ApplySkillActive(role, Def.SkillActive);
            foreach (int id in Def.SkillPassive ?? [])
                ApplySkillPassive(role, id);
            foreach (RogueAbilityDef.BuffInfo buff in Def.BuffList ?? [])
                ApplyBuff(role, buff, newCount - oldCount);
            if (oldCount == 0)
            {
                foreach (int id in Def.CustomAbility ?? [])
                    AttachEffect(role, newCount, id);
                continue;
            }
            for (int k = 0; k < _rogueEffects.Count; k++)
                _rogueEffects[k].Apply(role, oldCount, newCount);
        }
    }

    // Ids below zero ask for a removal.
    private void ApplySkillActive(RoleData role, int id)
    {
        if (id > 0)
            _skillProxy.AddRogueSkillActive(role, id);
        else if (id < 0 && role.Group is TroopData troop)
            _skillProxy.RemoveSkillById(troop, -id);
        else if (id < 0 && role.Group != null)
            Log.Error($"expect TroopData. got: {role.Group.GetType().Name}. role: {role.SerialNumber}");
    }

    public void ApplySkillPassive(RoleData role, int id)
    {
        if (role.Group is TroopData troop)
        {
            if (id > 0)
                _passiveSkillProxy.AddPassiveSkill(troop, role, [id]);
            else if (id < 0)
                Log.Error("暂不支持移除被动技能: " + id);
        }
        else if (role.Group is MonsterGroupData group && id > 0)
        {
            _passiveImpactProxy.Manager.AddPassiveImpact(group, role, [id], null, null);
        }
    }

    private void ApplyBuff(RoleData role, RogueAbilityDef.BuffInfo buff, int count)
    {
        for (int i = 0; i < count; i++)
        {
            if (buff.Id > 0)
                _buffProxy.AddBuff(role, role, BuffData.TargetEnum.Target, buff.Id, buff.Level, 0);
            else if (buff.Id < 0)
                _buffProxy.RemoveBuff(role, -buff.Id);
        }
    }

    private void AttachEffect(RoleData role, int count, int customId)
    {
        if (Container.RogueProxy.GetCustomAbility(customId) is not { } custom
            || CustomAbilityFactory.Create(custom.Type, custom.Args) is not { } effect)
        {
            return;
        }
        effect.OnAttach(role, this);
        if (effect is IFrameUpdateable stepped)
            Container.RogueProxy.RegisterFrameUpdatable(stepped);
        effect.Apply(role, 0, count);
        _rogueEffects.Add(effect);
        _bearers.Add(role);
    }
}
