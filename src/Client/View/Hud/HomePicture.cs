using ClientOnly.Map;
using Ombrel.Kernal;

namespace ClientOnly.HUD;

/// <summary>What is seen while no battle is: its children give way to the battlefield.</summary>
public sealed class HomePicture : Component
{
    private bool _isShown = true;

    protected override void OnFrame()
    {
        bool isShown = (HostLuaBridge.Facade as GameFacade)?.RetrieveMediator<MapMediator>() is not { IsLoadSceneDone: true };
        if (isShown == _isShown)
            return;
        _isShown = isShown;
        for (int i = 0; i < Transform.ChildCount; i++)
            Transform.Child(i).SceneObject.SetActive(isShown);
    }
}
