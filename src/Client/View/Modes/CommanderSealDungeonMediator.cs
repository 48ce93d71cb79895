using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.CommanderSealDungeon;

public sealed class CommanderSealDungeonMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(CommanderSealDungeonMediator), layers);
