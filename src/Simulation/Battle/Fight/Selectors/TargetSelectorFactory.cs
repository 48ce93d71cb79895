namespace CSCommon.Fight;

/// <summary>
/// Sets up the selector that a skill asks for. A selector that was given back keeps some of its settings for its next
/// user, which is part of the battle: so what nobody gives back must not turn up again with settings on it.
/// </summary>
public static class TargetSelectorFactory
{
    private const byte EveryTag = 255;

    // How many numbers each mode reads.
    private static readonly int[] ArgumentCounts = [2, 1, 3, 2, 1, 1, 2];

    private static readonly SelectorPool RangeTargetSelectors = new(CreateRangeTargetSelector);
    private static readonly SelectorPool RandomTargetSelectors = new(CreateRandomTargetSelector);
    private static readonly SelectorPool PropertyTargetSelectors = new(CreatePropertyTargetSelector);
    private static readonly SelectorPool HpPersentTargetSelectors = new(CreateHpPersentTargetSelector);
    private static readonly SelectorPool MostUnitsTargetSelectors = new(CreateMostUnitsTargetSelector);
    private static readonly SelectorPool BufflessTargetSelectors = new(CreateBufflessTargetSelector);
    private static readonly SelectorPool AngerPercentTargetSelectors = new(CreateAngerPercentTargetSelector);

    // By mode.
    private static readonly SelectorPool[] Pools =
    [
        RangeTargetSelectors, RandomTargetSelectors, PropertyTargetSelectors, HpPersentTargetSelectors,
        MostUnitsTargetSelectors, BufflessTargetSelectors, AngerPercentTargetSelectors,
    ];

    private static GameFacade gameFacade = null!;

    /// <summary>The game whose units are searched.</summary>
    public static GameFacade GameFacade
    {
        get => gameFacade;
        set
        {
            ClearAllTargetSelectors();
            gameFacade = value;
        }
    }

    /// <returns>None for a skill without a mode, or with too few numbers for it, which is logged.</returns>
    public static ITargetSelector? CreateTargetSelector(SkillData def)
    {
        if ((int)def.FindTargetMode < Pools.Length && !(def.FindTargetModeArgs?.Length >= ArgumentCounts[(int)def.FindTargetMode]))
        {
            Log.Error("failed to create TargetSelector. SkillDef.Id: " + def.Id);
            return null;
        }
        return CreateTargetSelector(
            def.FindTargetMode, def.FindTargetModeArgs!, def.Distance, def.Tags, def.Radius, def.PriorityTags, def.TargetBuff);
    }

    public static ITargetSelector? CreateTargetSelector(
        FindTargetModes mode, fix[] args, fix radius, byte[]? tags, fix skillRadius, byte[]? priorityTags, List<SkillData.BuffInfo>? targetBuffs)
    {
        if ((int)mode >= Pools.Length)
            return null;
        TargetSelector selector = Pools[(int)mode].Take();
        selector.Radius = radius;
        SetArguments(selector, args, skillRadius, targetBuffs);
        selector.Tags = tags != null && tags[0] != 0 ? new TagData(tags) : Everything();
        if (priorityTags is { Length: > 0 })
            selector.PriorityTags = new TagData(priorityTags);
        return selector;
    }

    /// <summary>Gives a selector back.</summary>
    public static void RecycleTargetSelectors(ITargetSelector? selector)
    {
        if (selector is TargetSelector known)
            Pools[(int)known.Mode].Recycle(known);
        selector?.Clear();
    }

    /// <summary>For selectors that are not given back: the object serves again, but as a new one.</summary>
    public static void DropTargetSelector(ITargetSelector? selector)
    {
        if (selector is TargetSelector known)
            Pools[(int)known.Mode].Drop(known);
    }

    /// <summary>Before every battle, or an earlier one would show in it.</summary>
    public static void ClearAllTargetSelectors()
    {
        foreach (SelectorPool pool in Pools)
            pool.Reset();
    }

    public static RangeTargetSelector CreateRangeTargetSelector() => new(GameFacade);

    public static RandomTargetSelector CreateRandomTargetSelector() => new(GameFacade);

    public static PropertyTargetSelector CreatePropertyTargetSelector() => new(GameFacade);

    public static HpPersentTargetSelector CreateHpPersentTargetSelector() => new(GameFacade);

    public static MostUnitsTargetSelector CreateMostUnitsTargetSelector() => new(GameFacade);

    public static BufflessTargetSelector CreateBufflessTargetSelector() => new(GameFacade);

    public static AngerPercentTargetSelector CreateAngerPercentTargetSelector() => new(GameFacade);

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
