namespace CSCommon.Fight;

/// <summary>
/// Sets up the selector that a skill asks for. A selector that was given back keeps some of its settings for its next
/// user, which is part of the battle: so what nobody gives back must not turn up again with settings on it.
/// </summary>
public sealed class TargetSelectorFactory
{
    private const byte EveryTag = 255;

    // How many numbers each mode reads.
    private static readonly int[] ArgumentCounts = [2, 1, 3, 2, 1, 1, 2];

    private readonly GameFacade _gameFacade;

    // By mode.
    private readonly SelectorPool[] _pools;

    public TargetSelectorFactory(GameFacade gameFacade)
    {
        _gameFacade = gameFacade;
        _pools =
        [
            new(CreateRangeTargetSelector), new(CreateRandomTargetSelector), new(CreatePropertyTargetSelector),
            new(CreateHpPersentTargetSelector), new(CreateMostUnitsTargetSelector), new(CreateBufflessTargetSelector),
            new(CreateAngerPercentTargetSelector),
        ];
    }

    /// <returns>None for a skill without a mode, or with too few numbers for it, which is logged.</returns>
    public ITargetSelector? CreateTargetSelector(SkillData def)
    {
        if ((int)def.FindTargetMode < _pools.Length && !(def.FindTargetModeArgs?.Length >= ArgumentCounts[(int)def.FindTargetMode]))
        {
            Log.Error("failed to create TargetSelector. SkillDef.Id: " + def.Id);
            return null;
        }
        return CreateTargetSelector(
            def.FindTargetMode, def.FindTargetModeArgs!, def.Distance, def.Tags, def.Radius, def.PriorityTags, def.TargetBuff);
    }

    public ITargetSelector? CreateTargetSelector(
        FindTargetModes mode, fix[] args, fix radius, byte[]? tags, fix skillRadius, byte[]? priorityTags, List<SkillData.BuffInfo>? targetBuffs)
    {
        if ((int)mode >= _pools.Length)
            return null;
        TargetSelector selector = _pools[(int)mode].Take();
        selector.Radius = radius;
        SetArguments(selector, args, skillRadius, targetBuffs);
        selector.Tags = tags != null && tags[0] != 0 ? new TagData(tags) : Everything();
        if (priorityTags is { Length: > 0 })
            selector.PriorityTags = new TagData(priorityTags);
        return selector;
    }

    /// <summary>Gives a selector back.</summary>
    public void RecycleTargetSelectors(ITargetSelector? selector)
    {
        if (selector is TargetSelector known)
            _pools[(int)known.Mode].Recycle(known);
        selector?.Clear();
    }

    /// <summary>For selectors that are not given back: the object serves again, but as a new one.</summary>
    public void DropTargetSelector(ITargetSelector? selector)
    {
        if (selector is TargetSelector known)
            _pools[(int)known.Mode].Drop(known);
    }

    /// <summary>Before every battle, or an earlier one would show in it.</summary>
    public void ClearAllTargetSelectors()
    {
        foreach (SelectorPool pool in _pools)
            pool.Reset();
    }

    public RangeTargetSelector CreateRangeTargetSelector() => new(_gameFacade);

    public RandomTargetSelector CreateRandomTargetSelector() => new(_gameFacade);

    public PropertyTargetSelector CreatePropertyTargetSelector() => new(_gameFacade);

    public HpPersentTargetSelector CreateHpPersentTargetSelector() => new(_gameFacade);

    public MostUnitsTargetSelector CreateMostUnitsTargetSelector() => new(_gameFacade);

    public BufflessTargetSelector CreateBufflessTargetSelector() => new(_gameFacade);

    public AngerPercentTargetSelector CreateAngerPercentTargetSelector() => new(_gameFacade);

    private static TagData Everything()
    {
        TagData tags = default;
        TagData.Add(ref tags, EveryTag);
        return tags;
    }

    private static void SetArguments(TargetSelector selector, fix[] args, fix skillRadius, List<SkillData.BuffInfo>? targetBuffs)
    {
        switch (selector)
        {
            case PropertyTargetSelector property:
                property.PropertyId = fix.FloorToInt(args[0]);
                property.Compare = args[1];
                property.FindSameFaction = args[2] == fix.One;
                break;
            case MostUnitsTargetSelector mostUnits:
                mostUnits.SkillRadius = skillRadius;
                mostUnits.FindSameFaction = args[0] == fix.One;
                break;
            case RankingTargetSelector ranking:
                ranking.Compare = args[0];
                ranking.FindSameFaction = args[1] == fix.One;
                break;
            case BufflessTargetSelector buffless:
                SetBuff(buffless, args, targetBuffs);
                buffless.FindSameFaction = args[0] == fix.One;
                break;
            default:
                selector.FindSameFaction = args[0] == fix.One;
                break;
        }
    }

    // The buff in the numbers counts only when there are three of them.
    private static void SetBuff(BufflessTargetSelector selector, fix[] args, List<SkillData.BuffInfo>? targetBuffs)
    {
        if (targetBuffs is { Count: > 0 })
            selector.TargetBuffId = targetBuffs[0].BuffId;
        if (args.Length >= 3 && args[1] != fix.Zero)
            selector.TargetBuffId = fix.FloorToInt(args[1]);
    }
}
