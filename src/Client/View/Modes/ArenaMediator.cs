using System.Numerics;
using CSCommon.Arena;
using CSCommon.Map;
using Ombrel.Kernal;

namespace ClientOnly.Arena;

/// <summary>An arena is seen from its middle, and in its own size.</summary>
public sealed class ArenaMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private ArenaProxy _arenaProxy = null!;
    private CameraMediator _cameraMediator = null!;

    public override void Start()
    {
        _arenaProxy = RetrieveProxy<ArenaProxy>();
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        // After the camera has taken the size of all battles that are only watched.
        AddEventListener(MEventType.EnterScene, OnEnterScene, -1);
    }

    private void OnEnterScene(MEventArgs args)
    {
        if (_arenaProxy is not { IsEnabled: true, Current: { } arena })
            return;
        Vector2 size = args.GetData<MapData>().Size.ToFloatVec();
        _cameraMediator.ShowPlace(arena.CameraSize, new(size.X / 2f, 0f, size.Y / 2f));
    }
}
