namespace Ombrel.Engine;

/// <summary>Something that a clip reports at a time.</summary>
public sealed class AnimationEvent
{
    /// <summary>Seconds from the clip's start.</summary>
    public float Time;

    public string Name = "";

    public string Value = "";
}
