using System.Numerics;

namespace ClientOnly.SandTable.View;

/// <summary>The line from a marching actor to where he goes.</summary>
public sealed class WayLineView
{
    private readonly SceneObject _rootObject;
    private readonly LineRenderer? _lineRenderer;
    private readonly ParticleSystem? _end;
    private readonly ParticleSystem? _endEffect;
    private readonly Action<WayLineView> _disabledCallback;

    public WayLineView(ObjectTemplate prefab, Transform parent, Action<WayLineView> disabledCallback)
    {
        _disabledCallback = disabledCallback;
        _rootObject = prefab.Instantiate(parent);
        Transform root = _rootObject.Transform;
        _lineRenderer = root.Find("Line")?.SceneObject.GetComponent<LineRenderer>();
        _end = root.Find("End")?.SceneObject.GetComponent<ParticleSystem>();
        _endEffect = root.Find("End/Effect")?.SceneObject.GetComponent<ParticleSystem>();
    }

    public void Set(Vector3 start, Vector3 end, Color color)
    {
        Update(start);
        if (_lineRenderer != null)
        {
            _lineRenderer.SetPoint(1, end with { Y = 0f });
            _lineRenderer.StartColor = _lineRenderer.EndColor = color;
        }
        if (_end != null)
            _end.Transform.Position = end with { Y = 0f };
        Play(_end, color);
        Play(_endEffect, color);
    }

    /// <summary>The line grows shorter behind the actor.</summary>
    public void Update(Vector3 current) => _lineRenderer?.SetPoint(0, current with { Y = 0f });

    public void Enable() => _rootObject.SetActive(true);

    /// <summary>It is free for the next march.</summary>
    public void Disable()
    {
        if (!_rootObject.ActiveSelf)
        {
            Log.Error("Repeat disable this way line effect");
            return;
        }
        _rootObject.SetActive(false);
        _disabledCallback(this);
    }

    public void Destroy() => _rootObject.DestroyNow();

    private static void Play(ParticleSystem? particles, Color color)
    {
        if (particles == null)
            return;
        particles.StartColor = color;
        particles.Clear();
        particles.Play();
    }
}
