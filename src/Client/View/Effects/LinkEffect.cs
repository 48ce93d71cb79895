namespace ClientOnly.Effect.View;

/// <summary>Draws the line of its object between two nodes of its template.</summary>
public sealed class LinkEffect : Component
{
    private LineRenderer? _lineRenderer;

    [Stored] public Transform? Point1 { get; set; }

    [Stored] public Transform? Point2 { get; set; }

    protected override void OnCreated() => _lineRenderer = GetComponent<LineRenderer>();

    protected override void OnEnabled() => SetPoints(default, default);

    // Late, so that it ends where its points have moved to in this frame.
    protected override void OnLateFrame()
    {
        if (Point1.Alive() && Point2.Alive())
            SetPoints(Point1.Position, Point2.Position);
    }

    private void SetPoints(System.Numerics.Vector3 from, System.Numerics.Vector3 to)
    {
        if (!_lineRenderer.Alive())
            return;
        _lineRenderer.PointCount = 2;
        _lineRenderer.SetPoint(0, from);
        _lineRenderer.SetPoint(1, to);
    }
}
