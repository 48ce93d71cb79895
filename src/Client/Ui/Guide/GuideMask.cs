using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Covers its rectangle but for a hole, and takes all clicks that miss the hole.</summary>
public sealed class GuideMask : Graphic, IHitFilter
{
    private Vector2 _targetMin, _targetMax;

    /// <summary>Lies over the hole. Without one there is no hole.</summary>
    [Stored] private RectTransform? _target;

    public void SetTarget(RectTransform target)
    {
        if (!_target.Alive())
            return;
        _target.Position = target.Position;
        _target.SizeDelta = target.Rect.Size;
        RefreshView();
    }

    public void SetColor(float r, float g, float b, float a) => Color = new(r, g, b, a);

    public void SetActive(bool value) => SceneObject.SetActive(value);

    public bool TakesPointer(Vector2 screenPoint, Camera? camera) => !_target.Alive() || !_target.ContainsScreenPoint(screenPoint, camera);

    protected override void OnLateFrame() => RefreshView();

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (_targetMin == default && _targetMax == default)
        {
            base.BuildMesh(mesh);
            return;
        }
        mesh.Texture = null;
        Rect area = RectTransform.Rect;
        Vector2 min = _targetMin, max = _targetMax;
        Span<Vector2> outer = [new(area.X, area.YMax), area.Max, new(area.XMax, area.Y), area.Min];
        Span<Vector2> inner = [new(min.X, max.Y), max, new(max.X, min.Y), min];
        for (int i = 0; i < 4; i++)
        {
            int next = (i + 1) % 4;
            mesh.AddQuad(Corner(inner[i]), Corner(outer[i]), Corner(outer[next]), Corner(inner[next]));
        }
    }

    private Vertex Corner(Vector2 place) => new(place, default, Color.Packed);

    private void RefreshView()
    {
        Bounds hole = _target.Alive() ? RectTransform.BoundsOf(_target) : default;
        Vector2 min = new(hole.Min.X, hole.Min.Y), max = new(hole.Max.X, hole.Max.Y);
        if (Vector2.DistanceSquared(min, _targetMin) < 1e-10f && Vector2.DistanceSquared(max, _targetMax) < 1e-10f)
            return;
        (_targetMin, _targetMax) = (min, max);
        MarkMeshDirty();
    }
}
