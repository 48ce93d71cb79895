using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Sound;

public sealed class SoundMediator(GameFacade facade) : Mediator(facade, nameof(SoundMediator), [])
{
    /// <summary>On one of the display object's own sources.</summary>
    public void PlaySound(int soundId, AudioComponent? audioComponent) // TODO effects
    {
    }

    /// <summary>Music, or a sound of the interface.</summary>
    public void PlaySound(int soundId, bool isSync) // TODO effects
    {
    }

    public void PlayMapBGM(int soundId) // TODO effects
    {
    }
}
