namespace Ombrel.Engine;

/// <summary>Pictures one after another, each as long.</summary>
public sealed class SpriteTrack(string path, string property, Sprite?[] frames, float frameRate) : AnimationTrack(path, property)
{
    public override float Length => frames.Length / frameRate;

    internal override TrackPlayer? Bind(Transform root) =>
        frames.Length > 0 && FindTarget(root, out string member) is { } target && PropertyAccess.Setter<Sprite?>(target, member) is { } set
            ? new Player(frames, frameRate, set)
            : null;

    private sealed class Player(Sprite?[] frames, float frameRate, Action<Sprite?> set) : TrackPlayer
    {
        public override void Apply(float time)
        {
            // A hair of tolerance: 5 steps of 0.1 s make less than 0.5 s.
            set(frames[Math.Clamp((int)(time * frameRate + 1e-3f), 0, frames.Length - 1)]);
        }
    }
}
