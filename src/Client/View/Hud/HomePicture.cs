using ClientOnly.GuildLeague;
using Ombrel.Kernal;

namespace ClientOnly.HUD;

/// <summary>What is seen while there is neither a battle nor a map: its children give way to them.</summary>
public sealed class HomePicture : Component
{
    private bool _isShown = true;

    protected override void OnFrame()
    {
        GameFacade? game = HostLuaBridge.Facade;
        bool isShown = game?.RetrieveMediator<MapMediator>() is not { IsLoadSceneDone: true }
            && game?.RetrieveMediator<GuildLeagueMediator>() is not { IsMapShown: true };
        if (isShown == _isShown)
            return;
        _isShown = isShown;
        for (int i = 0; i < Transform.ChildCount; i++)
            Transform.Child(i).SceneObject.SetActive(isShown);
    }
}
