using System.Numerics;
using Ombrel.Kernal;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.MysteryLand;

/// <summary>The gate out of the rift, and the flash of a troop that takes it.</summary>
public sealed class MysteryLandMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    private const string AssetPath = "Assets/Res/Effect/COmbat/dmjchuansongmen_1.prefab";
    private const string CrossPath = "Assets/Res/Effect/COmbat/dmjchuansongmen_2.prefab";
    private const float CrossTime = 2f;

    private TransportView? _transport;

    public override void Start()
    {
        AddEventListener(MEventType.ShowMysteryLandTransport, ShowMysteryLandTransport, 0);
        AddEventListener(MEventType.ShowMysteryLandCrossEffect, ShowMysteryLandCrossEffect, 0);
        AddEventListener(MEventType.ExitScene, _ => RemoveTransport(), 0);
    }

    private void ShowMysteryLandTransport(MEventArgs args)
    {
        RemoveTransport();
        _transport = new TransportView(AssetPath, args.GetData<Vector3>());
    }

    private void ShowMysteryLandCrossEffect(MEventArgs args)
    {
        if (_transport == null)
            return;
        var flash = new TransportView(CrossPath, _transport.View.Transform.Position);
        Scheduler.NeverPause.DelayCall(CrossTime, flash.Destroy);
    }

    private void RemoveTransport()
    {
        _transport?.Destroy(0f);
        _transport = null;
    }

    private sealed class TransportView
    {
        private readonly TemplateBody _body;

        public TransportView(string assetPath, Vector3 position)
        {
            View = new SceneObject("TransportView") { Layer = Config.LayerScene };
            View.Transform.Position = position;
            _body = new TemplateBody(assetPath, View.Transform);
        }

        public SceneObject View { get; }

        public void Destroy(float seconds)
        {
            _body.Release();
            if (View.Alive())
                View.DestroyNow();
        }
    }
}
