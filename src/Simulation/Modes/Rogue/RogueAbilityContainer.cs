using Ombrel.Kernal;

namespace CSCommon.Rogue;

/// <summary>The rogue-like abilities of one unit.</summary>
public class RogueAbilityContainer(RoleData owner, GameFacade facade)
{
    protected readonly GameFacade _facade = facade;

    public RoleData Owner { get; } = owner;

    /// <summary>Ends every ability.</summary>
    public void Clear()
    {
    }
}
