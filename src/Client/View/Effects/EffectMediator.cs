using System.Numerics;
using ClientOnly.Effect.View;
using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Effect;

public sealed class EffectMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(EffectMediator), layers)
{
    public EffectView? AddEffect(IView? owner, int effectId) => null; // TODO effects

    public EffectView? AddEffect(IView? owner, int effectId, Vector3 point) => null; // TODO effects

    public void RemoveEffect(EffectView? view) // TODO effects
    {
    }

    public void RemoveEffect(IView? owner, int effectId) // TODO effects
    {
    }

    public void RemoveEffect(IView? owner, bool destroy) // TODO effects
    {
    }

    /// <summary>Takes the colours out of the battle's picture.</summary>
    public void EnableScreenGrey(bool enable)
    {
    }
}
