namespace CSCommon.Rogue;

/// <summary>
/// One corner of the battle that an ability changes. An effect is made for one unit, but hears of the stacks of every
/// unit that its ability reaches.
/// </summary>
public interface IRogueEffect
{
    string Name => GetType().Name;

    /// <summary>The argument text; once, before anything else.</summary>
    void Config(string args);

    void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
    }

    void OnDetach(RogueHooks hooks)
    {
    }

    /// <summary>The ability's stacks on a unit changed.</summary>
    void Apply(RoleData target, int oldCount, int newCount)
    {
    }
}
