using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.ShortcutKey;

public sealed class ShortcutKeyMediator(GameFacade facade) : Mediator(facade, nameof(ShortcutKeyMediator), []);
