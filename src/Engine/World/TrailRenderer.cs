/*
 * Records where an object has been and draws those places as a band that changes width and colour
 * with age. OnLateFrame drops expired places and appends the current one once the object has moved
 * far enough; Draw turns the places into stops and hands them to Strip. While emitting, the
 * object's present position is added as a last stop for drawing only, so the band reaches the
 * object between two kept places.
 */
using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A band that stays behind a moving object for a while.</summary>
public sealed class TrailRenderer : Renderer
{
    private readonly record struct Place(Vector3 Point, float Time);

    /// <summary>
    /// Oldest first: places are appended at the end and removed from the front, which the expiry
    /// loop relies on.
    /// </summary>
    private readonly List<Place> _places = [];
    private Strip.Stop[] _stops = [];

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

    public int PointCount => _places.Count;

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(Transform.Position, Transform.Position);
            foreach (Place place in _places)
                bounds.Encapsulate(place.Point);
            // Widens the box on each axis by the larger width, because the places describe only
            // the middle of the band.
            var width = new Vector3(Math.Max(StartWidth, EndWidth));
            return new(bounds.Min - width, bounds.Max + width);
        }
    }

    /// <summary>Forgets the way so far, for an object that jumps.</summary>
    public void Clear() => _places.Clear();

    public override void Draw(WorldPainter painter)
    {
        int count = _places.Count + (Emitting ? 1 : 0);
        if (count < 2)
            return;
        // The spare 16 entries save a new array for each added place; the span passed on below
        // leaves out unused ones.
        if (_stops.Length < count)
            _stops = new Strip.Stop[count + 16];
        for (int i = 0; i < _places.Count; i++)
            _stops[i] = StopAt(painter, _places[i].Point, (Clock.Time - _places[i].Time) / Lifetime);
        if (Emitting)
            _stops[count - 1] = StopAt(painter, Transform.Position, 0f);
        Strip.Draw(painter, Texture ?? painter.Graphics.White, SharedMaterial, _stops.AsSpan(0, count), Effect);
    }

    /// <summary>
    /// Otherwise the band would run from the old places to wherever the object is enabled again.
    /// </summary>
    protected override void OnDisabled() => Clear();

    /// <summary>After everything has moved.</summary>
    protected override void OnLateFrame()
    {
        int gone = 0;
        // Stops at the first place still young enough, since those after it are younger.
        while (gone < _places.Count && Clock.Time - _places[gone].Time >= Lifetime)
            gone++;
        _places.RemoveRange(0, gone);
        Vector3 here = Transform.Position;
        if (Emitting && (_places.Count == 0 || Vector3.Distance(_places[^1].Point, here) >= MinDistance))
            _places.Add(new(here, Clock.Time));
    }

    private Strip.Stop StopAt(WorldPainter painter, Vector3 point, float age)
    {
        age = Math.Clamp(age, 0f, 1f);
        var color = Color.Lerp(StartColor, EndColor, age);
        // Widths 0.2 to 0 at age 0.25 give 0.15 world units, then scaled to pixels.
        float width = StartWidth + (EndWidth - StartWidth) * age;
        return new(painter.ToScreen(point), width * painter.PixelsPerUnit, (color with { A = color.A * Alpha }).Packed, age);
    }
}
