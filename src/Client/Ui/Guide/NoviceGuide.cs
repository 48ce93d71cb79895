using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// Darkens the interface but for one thing that a new player is to use. Clicks go to that thing alone, and the scripts hear
/// of each.
/// </summary>
public sealed class NoviceGuide : Component, IPointerClick
{
    private const float OwnSize = -1f;

    private readonly List<PointerHit> _hits = [];
    private Canvas? _canvas;
    private Material? _mask;
    private Transform? _target, _clickTarget;
    private Vector2 _center, _size, _offset, _scale;
    private int _power;

    /// <summary>Called after each click, with the shown thing when it was that.</summary>
    public Action<Transform?>? onGuideClick { get; set; }

    /// <summary>True while a story is about to begin: the click must wait.</summary>
    public Func<bool>? IsStopByStory { get; set; }

    public Transform? effect { get; private set; }

    public Transform? raycast { get; private set; }

    /// <summary>The frame around the shown thing, if the template has one.</summary>
    public Transform? select { get; private set; }

    /// <param name="power">Of the hole's edge; 0 hides the frame.</param>
    /// <param name="offset">Of the frame, in the target's own space.</param>
    /// <param name="scale">The hole's size; -1 takes the target's.</param>
    public void Init(Transform target, int power, Vector2 offset, Vector2 scale, Transform? clickTarget)
    {
        (_target, _power, _offset, _scale, _clickTarget) = (target, power, offset, scale, clickTarget);
        FindHole();
        if (_mask != null)
        {
            ShowHole();
            _mask.SetFloat("_Width", _size.X);
            _mask.SetFloat("_Height", _size.Y);
            _mask.SetFloat("_Power", power);
            _mask.SetFloat("_StartTime", Clock.Time);
        }
        PlaceFrame();
    }

    /// <summary>In the space of the canvas.</summary>
    public Vector2 WorldToScreenPoint(Canvas canvas, Vector3 world)
    {
        canvas.RectTransform.ScreenToLocal(RectGeometry.WorldToScreen(canvas.EventCamera, world), canvas.EventCamera, out Vector2 local);
        return local;
    }

    public void OnPointerClick(PointerData e)
    {
        // Buttons and toggles ignore the other mouse buttons, and the tutorial would go on as if they had been clicked.
        if (e.Button != PointerButton.Left)
            return;
        bool stop = IsStopByStory?.Invoke() ?? false;
        _hits.Clear();
        PointerEvents.FindHits(e.Position, _hits);
        foreach (PointerHit hit in _hits)
        {
            if (!IsClickTarget(hit.SceneObject.Transform))
                continue;
            if (stop)
                Log.Info("延迟等待剧情界面");
            else
                PointerEvents.Click(_clickTarget!.SceneObject, e);
            onGuideClick?.Invoke(_target);
            return;
        }
        onGuideClick?.Invoke(null);
    }

    protected override void OnCreated()
    {
        (effect, raycast, select) = (Transform.Find("effect"), Transform.Find("raycast"), Transform.Find("select"));
        if (raycast?.SceneObject.GetComponent<Graphic>() is { } graphic)
            graphic.Material = _mask = graphic.Material == null ? new() : new(graphic.Material);
        _canvas = (GameGlobalSetting.UIRoot?.SceneObject ?? SceneObject).GetComponentInParent<Canvas>()?.Outermost;
    }

    protected override void OnLateFrame()
    {
        if (!_target.Alive())
            return;
        FindHole();
        ShowHole();
        PlaceFrame();
    }

    /// <summary>The picture or text on a toggle counts as the toggle.</summary>
    private bool IsClickTarget(Transform hit) => _clickTarget.Alive() &&
        (hit == _clickTarget || (hit.Parent == _clickTarget && _clickTarget.SceneObject.GetComponent<Toggle>() != null));

    private void FindHole()
    {
        if (_canvas == null || _target is not RectTransform rect)
            return;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        Vector2 min = WorldToScreenPoint(_canvas, corners[0]), max = WorldToScreenPoint(_canvas, corners[2]);
        _center = (min + max) / 2f;
        _size = new(_scale.X == OwnSize ? max.X - min.X : _scale.X, _scale.Y == OwnSize ? max.Y - min.Y : _scale.Y);
    }

    private void ShowHole()
    {
        _mask?.SetVector("_Center", new(_center, 0f, 0f));
        _mask?.SetVector("_COffset", default);
    }

    private void PlaceFrame()
    {
        if (select is not RectTransform frame)
            return;
        if (_scale.LengthSquared() >= 1e-10f)
        {
            frame.SizeDelta = _size;
            frame.Position = TransformUtils.LocalToWorldPos(_target!, new(_offset, 0f));
        }
        frame.SceneObject.SetActive(_power > 0);
    }
}
