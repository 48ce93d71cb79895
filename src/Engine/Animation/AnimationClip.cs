using System.Text.Json;

namespace Ombrel.Engine;

/// <summary>
/// Changes of objects over time. Its file:
/// <code>
/// { "length": 0.5, "loop": true, "frameRate": 12, "sheet": "Archer.sheet",
///   "tracks": [ { "path": "Body", "property": "SpriteRenderer.Sprite", "frames": ["walk0", "walk1"] },
///               { "property": "Transform.LocalScale.X", "keys": [[0, 1], [0.5, 2]] } ],
///   "events": [ { "time": 0.25, "name": "FrameEvent1" } ] }
/// </code>
/// A path starts at the animator's object. Without a length the longest track sets it.
/// </summary>
public sealed class AnimationClip
{
    public const float DefaultFrameRate = 12f;

    public AnimationClip(string name, float length, bool loop, AnimationTrack[] tracks, AnimationEvent[]? events = null, float frameRate = DefaultFrameRate)
    {
        (Name, Loop, Tracks, FrameRate) = (name, loop, tracks, frameRate);
        Events = events ?? [];
        Length = length > 0f ? length : tracks.Length == 0 ? 0f : tracks.Max(static track => track.Length);
    }

    public string Name { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    public float FrameRate { get; }

    public bool Loop { get; }

    public IReadOnlyList<AnimationTrack> Tracks { get; }

    /// <summary>In the order of their times.</summary>
    public IReadOnlyList<AnimationEvent> Events { get; }

    /// <summary>A sprite renderer's pictures, one after another.</summary>
    public static AnimationClip OfSprites(string name, Sprite[] frames, float frameRate = DefaultFrameRate, bool loop = true) =>
        new(name, 0f, loop, [new SpriteTrack("", "SpriteRenderer.Sprite", frames, frameRate)], null, frameRate);

    internal static AnimationClip Read(string address, JsonElement json)
    {
        ClipFile file = StoredReader.ReadRecord<ClipFile>(address, json);
        string name = file.Name.Length > 0 ? file.Name : Path.GetFileNameWithoutExtension(address);
        AnimationTrack[] tracks = file.Tracks.Select(track => track.Make(file)).ToArray();
        return new(name, file.Length, file.Loop, tracks, file.Events.OrderBy(static e => e.Time).ToArray(), file.FrameRate);
    }

    private sealed class ClipFile
    {
        public string Name = "";
        public float Length;
        public bool Loop;
        public float FrameRate = DefaultFrameRate;
        public SpriteSheet? Sheet;
        public TrackPart[] Tracks = [];
        public AnimationEvent[] Events = [];
    }

    private sealed class TrackPart
    {
        public string Path = "", Property = "SpriteRenderer.Sprite";
        public string[] Frames = [];
        public Curve Keys = new();

        public AnimationTrack Make(ClipFile clip)
        {
            if (Frames.Length == 0)
                return new CurveTrack(Path, Property, Keys);
            var sprites = new Sprite?[Frames.Length];
            for (int i = 0; i < sprites.Length; i++)
                sprites[i] = clip.Sheet?.Find(Frames[i]) ?? Content.Load<Sprite>(clip.Sheet == null ? Frames[i] : $"{clip.Sheet.Name}#{Frames[i]}");
            return new SpriteTrack(Path, Property, sprites, clip.FrameRate);
        }
    }
}
