using Protocol;

namespace CSCommon.Rogue;

/// <summary>The abilities that a hero has learnt. They reach the units that are there and those that come later.</summary>
public class RogueAbilityContainer : IFrameUpdateable
{
    private readonly GameFacade _facade;
    private readonly List<RogueAbility> _rogueAbilities = [];
    private readonly PassiveImpactProxy _passiveImpactProxy;

    public RogueAbilityContainer(RoleData owner, GameFacade facade)
    {
        _facade = facade;
        Owner = owner;
        RogueProxy = RetrieveProxy<RogueProxy>();
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        RogueProxy.RogueHooks.OnRoleAddedToMap += OnNewRole;
        RogueProxy.RegisterFrameUpdatable(this);
        RogueProxy.Register(this);
    }

    public RoleData Owner { get; }
    public RogueProxy RogueProxy { get; }

    /// <summary>In the order of learning.</summary>
    public IReadOnlyList<RogueAbility> RogueAbilities => _rogueAbilities;

    public T RetrieveProxy<T>() where T : Proxy => _facade.RetrieveProxy<T>();

    /// <summary>An ability that is known already only gains stacks; a new one brings its children along.</summary>
    public void AddAbility(RogueAbilityDef def, int stack, int daysLearnt, bool setAddTargetFilterToLord)
    {
        foreach (RogueAbility known in _rogueAbilities)
        {
            if (!known.Def.Equals(def))
                continue;
            known.TryAddStack(stack);
            return;
        }
        var ability = new RogueAbility(this, def) { DaysLearnt = daysLearnt, SetAddTargetFilterToLord = setAddTargetFilterToLord };
        _rogueAbilities.Add(ability);
        ability.TryAddStack(stack);
        foreach (int id in def.ChildrenAbilities ?? [])
        {
            if (RogueProxy.GetAbility(id) is { } child)
                AddAbility(child, stack, daysLearnt, setAddTargetFilterToLord);
        }
    }

    /// <summary>Whether a buff comes from one of the abilities.</summary>
    public bool Gives(int buffId) =>
        _rogueAbilities.Exists(ability => Array.Exists(ability.Def.BuffList ?? [], buff => buff.Id == buffId));

    /// <summary>What was learnt for one night is forgotten.</summary>
    public void RemoveDayAbilities()
    {
        for (int i = _rogueAbilities.Count - 1; i >= 0; i--)
        {
            if (!_rogueAbilities[i].Def.DayMask)
                continue;
            _rogueAbilities[i].Dispose();
            _rogueAbilities.RemoveAt(i);
        }
    }

    public void OnNewRole(RoleData role)
    {
        for (int i = 0; i < _rogueAbilities.Count; i++)
            _rogueAbilities[i].OnNewRole(role);
    }

    public void Clear()
    {
        foreach (RogueAbility ability in _rogueAbilities)
            ability.Dispose();
        _rogueAbilities.Clear();
    }

    /// <summary>A unit has left the battle. If it is the hero, nobody learns from him any more.</summary>
    public void Forget(RoleData role)
    {
        if (role == Owner)
        {
            Retire();
            return;
        }
        foreach (RogueAbility ability in _rogueAbilities)
            ability.Forget(role);
    }

    public void Retire()
    {
        Clear();
        RogueProxy.RogueHooks.OnRoleAddedToMap -= OnNewRole;
        RogueProxy.UnregisterFrameUpdatable(this);
        RogueProxy.Unregister(this);
    }

    /// <summary>Chances that effects raise for one frame fall back before the effects' own step.</summary>
    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (Owner.Group == null || _passiveImpactProxy.Manager.GetPassiveImpact(Owner.Group) is not { } triggers)
            return;
        for (int i = 0; i < triggers.Count; i++)
        {
            foreach (PassiveImpactData impact in triggers.GetValueAtIndex(i))
                impact.ProbabilityAddPerFrame = 0;
        }
    }

    /// <summary>The first effect of that kind, by the order of learning.</summary>
    public bool TryGetCustomEffect<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? effect) where T : class, IRogueEffect
    {
        foreach (RogueAbility ability in _rogueAbilities)
        {
            foreach (IRogueEffect candidate in ability.RogueEffects)
            {
                if (candidate is T found)
                {
                    effect = found;
                    return true;
                }
            }
        }
        effect = null;
        return false;
    }
}
