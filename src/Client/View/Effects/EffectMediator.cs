using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Effect;

public sealed class EffectMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(EffectMediator), layers)
{
    /// <summary>Takes the colours out of the battle's picture.</summary>
    public void EnableScreenGrey(bool enable)
    {
    }
}
