using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Reward;

public sealed class RewardMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(RewardMediator), layers);
