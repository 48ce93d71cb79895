using System.Numerics;
using CSCommon.SoldierSpawner;
using Ombrel.Kernal;

namespace ClientOnly.SoldierSpawner;

/// <summary>Soldiers without a troop sleep until one comes for them. Only those that the camera sees are marked.</summary>
public sealed class SoldierSpawnerMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const float CheckInterval = 0.1f;

    private readonly List<SoldierData> _zzzList = [];
    private SoldierSpawnerProxy _spawnerProxy = null!;
    private StageProxy _stageProxy = null!;
    private CameraMediator _cameraMediator = null!;
    private EffectMediator _effectMediator = null!;
    private RoleMediator _roleMediator = null!;

    public override void Start()
    {
        _spawnerProxy = RetrieveProxy<SoldierSpawnerProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        _effectMediator = RetrieveMediator<EffectMediator>()!;
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        AddEventListener(MEventType.EnterScene, _ => EnterScene(), 0);
        AddEventListener(MEventType.ExitScene, _ => ExitScene(), 0);
    }

    private void EnterScene()
    {
        if (_spawnerProxy.IsEnabled || _stageProxy.Mode.IsGuideStage)
            RepeatCall(CheckInterval, OnTick);
    }

    private void ExitScene()
    {
        CancelCallback(OnTick);
        for (int i = _zzzList.Count - 1; i >= 0; i--)
            WakeUp(i);
    }

    private void OnTick(float seconds)
    {
        if (_cameraMediator.MainCamera is not { } camera)
            return;
        float height = 2f * camera.OrthographicSize, width = height * camera.Aspect;
        Vector3 middle = camera.Transform.Position;
        var view = new RectFix(middle.X - width / 2f, middle.Z - height / 2f, width, height);
        List<SoldierData>? sleepers = _spawnerProxy.Manager.QuerySoldiers(view, null);
        for (int i = _zzzList.Count - 1; i >= 0; i--)
        {
            if (sleepers?.Remove(_zzzList[i]) != true)
                WakeUp(i);
        }
        foreach (SoldierData soldier in sleepers ?? [])
        {
            _zzzList.Add(soldier);
            if (_roleMediator.GetRole(soldier.Id) is { } role)
                _effectMediator.AddEffect(role, Config.EffectZzz);
        }
    }

    private void WakeUp(int index)
    {
        if (_roleMediator.GetRole(_zzzList[index].Id) is { } role)
            _effectMediator.RemoveEffect(role, Config.EffectZzz);
        _zzzList.RemoveAt(index);
    }
}
