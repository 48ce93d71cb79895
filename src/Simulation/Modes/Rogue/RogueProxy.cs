using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Rogue;

public class RogueProxy(GameFacade facade) : Proxy(facade, nameof(RogueProxy))
{
    /// <summary>Gives an ability to one unit, or to everybody it fits.</summary>
    public void AddAbility(int id, int level, bool fromSelection, CSCommon.Role.Data.RoleData? owner)
    {
    }

    public override void Clear()
    {
    }
}
