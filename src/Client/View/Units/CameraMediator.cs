using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.BattleCamera;

public sealed class CameraMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(CameraMediator), layers)
{
    /// <summary>Shows the battle.</summary>
    public Camera? MainCamera => GameGlobalSetting.MainCamera;

    public void UpdateRenderQuality(Config.QualityLevelEnum quality)
    {
    }
}
