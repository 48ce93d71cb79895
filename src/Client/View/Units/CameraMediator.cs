using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.BattleCamera;

public sealed class CameraMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(CameraMediator), layers);
