namespace ClientOnly.Effect.View;

/// <summary>A line from one unit to another.</summary>
public sealed class ConnectionEffect : SchedulerRegister
{
    private Role _attacker = null!;
    private Role _target = null!;
    private EffectPlay _line;
    private LineRenderer? _lineRenderer;

    public uint Id => _attacker.Data!.Id;

    /// <summary>The effect that carries the line; none after the end.</summary>
    public EffectView? Line => _line.View;

    public Role Target => _target;

    public void Init(Role attacker, Role target, EffectView line)
    {
        _attacker = attacker;
        _target = target;
        _line = new(line);
        _lineRenderer = null;
        if (line.Transform is { } node)
        {
            node.SetParent(attacker.Transform, keepWorldPlacement: false);
            // Only the line is to be seen, and it is drawn in the world.
            node.LocalScale = default;
        }
        RepeatCall(0f, OnTick);
        OnTick(0f);
    }

    public void Stop()
    {
        _line = default;
        _lineRenderer = null;
        CancelCallback(OnTick);
    }

    private void OnTick(float elapsed)
    {
        Transform end = _target.Transform;
        if (Line?.Transform is not { } start || !end.Alive())
            return;
        if (!_lineRenderer.Alive())
        {
            _lineRenderer = start.SceneObject.GetComponentInChildren<LineRenderer>();
            if (_lineRenderer == null)
                return;
            _lineRenderer.PointCount = 2;
        }
        _lineRenderer.SetPoint(0, start.Position);
        _lineRenderer.SetPoint(1, end.Position);
    }
}
