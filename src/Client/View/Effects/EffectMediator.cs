using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Effect;

public sealed class EffectMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(EffectMediator), layers);
