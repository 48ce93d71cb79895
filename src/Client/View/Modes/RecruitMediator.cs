using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Recruit;

public sealed class RecruitMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(RecruitMediator), layers);
