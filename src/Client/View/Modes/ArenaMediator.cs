using System.Numerics;
using CSCommon.Arena;
using CSCommon.Map;
using Ombrel.Kernal;

namespace ClientOnly.Arena;

/// <summary>An arena is seen from its middle at first, and in its own size.</summary>
public sealed class ArenaMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private ArenaProxy _arenaProxy = null!;
    private CameraMediator _cameraMediator = null!;

    public override void Start()
    {
        _arenaProxy = RetrieveProxy<ArenaProxy>();
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
    }

    private void OnEnterScene(MEventArgs args)
    {
        if (_arenaProxy is not { IsEnabled: true, Current: { } arena })
            return;
        _cameraMediator.SetCameraSize(arena.CameraSize, true);
        Vector2 size = args.GetData<MapData>().Size.ToFloatVec();
        _cameraMediator.MainCameraRoot.Transform.LocalPosition = new(size.X / 2f, 0f, size.Y / 2f);
    }
}
