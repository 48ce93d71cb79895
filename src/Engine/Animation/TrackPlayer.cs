namespace Ombrel.Engine;

/// <summary>Writes a track's value at a time into one component.</summary>
internal abstract class TrackPlayer
{
    public abstract void Apply(float time);
}
