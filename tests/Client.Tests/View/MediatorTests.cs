using ClientOnly.HUD;
using ClientOnly.SandTable;
using ClientOnly.View;
using MVC.Event;
using MVC.Patterns;
using Ombrel.Kernal;

namespace Ombrel.Client.Tests.View;

public sealed class MediatorTests : IDisposable
{
    private readonly List<string> _heard = [];

    public MediatorTests() => SceneManager.Reset();

    public void Dispose()
    {
        SceneManager.Reset();
        HostLuaBridge.Facade?.Dispose();
    }

    internal static SceneObject BuildScene()
    {
        var scene = new SceneObject("Scene");
        new SceneObject("MainCamera").AddComponent<Camera>();
        Transform parent = new SceneObject("UIFramework").Transform;
        parent = new SceneObject("UI", parent).Transform;
        parent = new SceneObject("Root", parent).Transform;
        foreach (string layer in new[] { "ScreenEffect", "HUD", "HUDForRoom", "Bottom", "Middle", "Top" })
            _ = new SceneObject(layer, parent);
        return scene;
    }

    [Fact]
    public void ViewModulesStandBelowTheirLayersAndHearTheBattle()
    {
        SceneObject scene = BuildScene();
        MiscConfig.Load();
        var facade = new GameFacade(null, MediatorManager.Create);

        HUDMediator hud = facade.RetrieveMediator<HUDMediator>()!;
        Assert.Equal(["/UIFramework/UI/Root/HUD", "/Scene"], hud.Layers.Select(layer => layer.SceneObject.Path));
        Assert.Same(scene.Transform, hud.RetrieveMediator<SandTableMediator>()!.Layers[0]);

        void Hear(MEventArgs args) => _heard.Add($"{args.Type} {args.Data}");
        hud.AddEventListener(MEventType.GameOver, Hear, 0);
        hud.AddEventListener(MEventType.LevelUp, hud.OnEventTransition, 0);
        facade.DispatchEvent(MEventType.LevelUp, new object?[] { MEventType.GameOver, "packed" });
        Assert.Equal([$"{MEventType.GameOver} packed"], _heard);
    }

    [Fact]
    public void SceneWithoutALayerIsNamed()
    {
        SceneObject scene = BuildScene();
        scene.Name = "Elsewhere";
        InvalidOperationException error = Assert.Throws<InvalidOperationException>(() => new GameFacade(null, MediatorManager.Create));
        Assert.Contains("/Scene", error.Message);
    }
}
