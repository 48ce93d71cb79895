using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.CommanderSealDungeon;

public class CommanderSealDungeonProxy(GameFacade facade) : Proxy(facade, nameof(CommanderSealDungeonProxy))
{
    public bool IsEnabled => false;

    public override void Clear()
    {
    }
}
