namespace CSCommon.Sound;

/// <summary>Keeps the sound table and the player's settings over all battles.</summary>
public class SoundProxy(GameFacade facade) : Proxy(facade)
{
    public SoundManager Manager { get; } = new();

    public override void Clear()
    {
    }
}
