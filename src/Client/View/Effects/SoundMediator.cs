using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Sound;

public sealed class SoundMediator(GameFacade facade) : Mediator(facade, nameof(SoundMediator), []);
