using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.GuildLeague;

public sealed class GuildLeagueMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(GuildLeagueMediator), layers);
