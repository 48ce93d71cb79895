using CSCommon.Map;
using CSCommon.SafeArea;
using Ombrel.Kernal;

namespace ClientOnly.SafeArea;

/// <summary>Clouds of poison over everything outside the safe area.</summary>
public sealed class SafeAreaMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private bool _hasSafeArea;
    private MapProxy _mapProxy = null!;
    private PoisonEffectHandler _poisonEffectHandler = null!;

    public override void Start()
    {
        _mapProxy = RetrieveProxy<MapProxy>();
        _poisonEffectHandler = new PoisonEffectHandler(Layers[0], RetrieveMediator<CameraMediator>()!, RetrieveProxy<SafeAreaProxy>());
        AddEventListener(MEventType.SetSafeArea, SetSafeArea, 0);
        AddEventListener(MEventType.LoadSceneDone, LoadSceneDone, 0);
        AddEventListener(MEventType.ExitScene, ExitScene, 0);
    }

    private void SetSafeArea(MEventArgs args)
    {
        _hasSafeArea = true;
        _poisonEffectHandler.Init(_mapProxy.Manager.Current.Size);
    }

    private void LoadSceneDone(MEventArgs args)
    {
        if (_hasSafeArea)
            RepeatCall(0f, OnTick);
    }

    private void ExitScene(MEventArgs args)
    {
        _hasSafeArea = false;
        CancelCallback(OnTick);
        _poisonEffectHandler.Clear();
    }

    private void OnTick(float seconds)
    {
        if (!LogicFrame.SkipView && !LogicFrame.DontRender)
            _poisonEffectHandler.Update();
    }
}
