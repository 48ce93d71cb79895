namespace Ombrel.Engine;

/// <summary>One playing of a clip. It ends by itself unless it loops.</summary>
public abstract class Voice
{
    public abstract bool Playing { get; }

    /// <summary>Seconds of the clip played so far; starts over with each loop.</summary>
    public abstract float Time { get; }

    public abstract float Volume { get; set; }

    /// <summary>Speed and height; 1 as recorded.</summary>
    public abstract float Pitch { get; set; }

    public abstract bool Loop { get; set; }

    public abstract void Stop();
}
