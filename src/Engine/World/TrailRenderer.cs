using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A band that stays behind a moving object for a while.</summary>
public sealed class TrailRenderer : Renderer
{
    private readonly record struct Place(Vector3 Point, float Time);

    private readonly List<Place> places = [];
    private Strip.Stop[] stops = [];

    /// <summary>Seconds until a place fades away.</summary>
    [Stored] public float Lifetime { get; set; } = 0.5f;

    [Stored] public float StartWidth { get; set; } = 0.2f;

    [Stored] public float EndWidth { get; set; }

    [Stored] public Color StartColor { get; set; } = Color.White;

    [Stored] public Color EndColor { get; set; } = Color.White.WithAlpha(0f);

    /// <summary>World units to move before a new place is kept.</summary>
    [Stored] public float MinDistance { get; set; } = 0.1f;

    [Stored] public bool Emitting { get; set; } = true;

    [Stored] public Texture? Texture { get; set; }

    public int PointCount => places.Count;

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(Transform.Position, Transform.Position);
            foreach (var place in places) bounds.Encapsulate(place.Point);
            var width = new Vector3(Math.Max(StartWidth, EndWidth));
            return new(bounds.Min - width, bounds.Max + width);
        }
    }

    /// <summary>Forgets the way so far, for an object that jumps.</summary>
    public void Clear() => places.Clear();

    public override void Draw(WorldPainter painter)
    {
        int count = places.Count + (Emitting ? 1 : 0);
        if (count < 2) return;
        if (stops.Length < count) stops = new Strip.Stop[count + 16];
        for (int i = 0; i < places.Count; i++) stops[i] = StopAt(painter, places[i].Point, (Clock.Time - places[i].Time) / Lifetime);
        if (Emitting) stops[count - 1] = StopAt(painter, Transform.Position, 0f);
        Strip.Draw(painter, Texture ?? painter.Graphics.White, SharedMaterial, stops.AsSpan(0, count), Effect);
    }

    protected override void OnDisabled() => Clear();

    /// <summary>After everything has moved.</summary>
    protected override void OnLateFrame()
    {
        int gone = 0;
        while (gone < places.Count && Clock.Time - places[gone].Time >= Lifetime) gone++;
        places.RemoveRange(0, gone);
        var here = Transform.Position;
        if (Emitting && (places.Count == 0 || Vector3.Distance(places[^1].Point, here) >= MinDistance)) places.Add(new(here, Clock.Time));
    }

    private Strip.Stop StopAt(WorldPainter painter, Vector3 point, float age)
    {
        age = Math.Clamp(age, 0f, 1f);
        var color = Color.Lerp(StartColor, EndColor, age);
        float width = StartWidth + (EndWidth - StartWidth) * age;
        return new(painter.ToScreen(point), width * painter.PixelsPerUnit, (color with { A = color.A * Alpha }).Packed, age);
    }
}
