using CSCommon.Loading;
using MVC.Event;
using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Map;

public sealed class MapMediator : Mediator
{
    private const int Loaded = 100;

    public MapMediator(GameFacade facade, Transform[] layers) : base(facade, nameof(MapMediator), layers) =>
        AddEventListener(MEventType.EnterScene, EnterScene, -100);

    private void EnterScene(MEventArgs args) => MVC.Scheduler.Scheduler.NeverPause.DelayCall(0f, UpdateLoadingProgress);

    private void UpdateLoadingProgress(float elapsed) => RetrieveProxy<LoadingProxy>().UpdateLoadingProgress(Loaded);
}
