using System.Numerics;

namespace ClientOnly.UI;

/// <summary>A row of cells of which the one nearest to the middle comes to the middle. Those aside are smaller.</summary>
public sealed class CenterOnChild : RectComponent, IDragBegin, IDrag, IDragEnd
{
    private const float SmallestScale = 0.8f;

    private readonly List<RectTransform> _items = [];
    private readonly Queue<RectTransform> _itemPools = [];
    private readonly List<float> _childrenPos = [];
    private ScrollRect _scroll = null!;
    private RectTransform _content = null!, _item = null!;
    private CanvasGroup? _firstCg, _lastCg;
    private Vector2 _viewSize, _itemSize;
    private float _targetPos, _sTime;
    private int _scrollIndex = -1, _lastIndex = -1;
    private bool _isCentering, _isSlowing, _isDrag;

    [Stored] public float columnSpace { get; set; }

    /// <summary>The share of the way that is left for each second.</summary>
    [Stored] public float centerSpeed { get; set; } = 10f;

    /// <summary>The greater, the less cells shrink aside.</summary>
    [Stored] public float correction { get; set; } = 1000f;

    /// <summary>Seconds that it may glide after a drag.</summary>
    [Stored] public float slowTime { get; set; } = 0.5f;

    public Action<int, SceneObject>? onItemRender { get; set; }

    /// <summary>Gets the number of the cell that comes to the middle, the cell and all cells.</summary>
    public Action<int, SceneObject, List<SceneObject>>? onCenter { get; set; }

    /// <summary>Gets how many there are, and the one in the middle.</summary>
    public Action<int, int>? OnPageChanged { get; set; }

    public Action<float, float>? StartDragCall { get; set; }

    public Action<float, float>? OnDragCall { get; set; }

    public Action<float, float>? EndDragCall { get; set; }

    private float Pitch => _itemSize.X + columnSpace;

    private float Offset
    {
        get => _content.AnchoredPosition.X;
        set => _content.AnchoredPosition = _content.AnchoredPosition with { X = value };
    }

    public void Init(int totalRow)
    {
        foreach (RectTransform cell in _items)
            PutAway(cell);
        _items.Clear();
        _childrenPos.Clear();
        _scroll.Changed -= OnValueChanged;
        _scroll.Changed += OnValueChanged;
        _content.SizeDelta = new(Pitch * Math.Max(0, totalRow), _viewSize.Y);
        for (int i = 0; i < totalRow; i++)
            _childrenPos.Add((RectTransform.Rect.Width - _itemSize.X) * 0.5f - i * Pitch);
        _isCentering = totalRow > 0;
        if (!_isCentering)
            return;
        _targetPos = FindClosestPos(Offset);
        UpdateRectItem(0);
    }

    public void GotoIndex(int index)
    {
        if (_childrenPos.Count == 0)
            return;
        Offset = _childrenPos[Math.Clamp(index, 0, _childrenPos.Count - 1)];
        OnValueChanged(default);
        _targetPos = FindClosestPos(Offset);
        _isCentering = true;
    }

    /// <summary>They fade in when the row's ends are near.</summary>
    public void SetCanvasGroup(CanvasGroup? first, CanvasGroup? last) => (_firstCg, _lastCg) = (first, last);

    public void OnDragBegin(PointerData e)
    {
        (_isCentering, _isDrag) = (false, true);
        StartDragCall?.Invoke(e.Position.X, e.Position.Y);
    }

    public void OnDrag(PointerData e) => OnDragCall?.Invoke(e.Position.X, e.Position.Y);

    public void OnDragEnd(PointerData e)
    {
        (_isSlowing, _isDrag) = (true, false);
        EndDragCall?.Invoke(e.Position.X, e.Position.Y);
    }

    protected override void OnCreated()
    {
        _scroll = GetComponent<ScrollRect>()!;
        _scroll.Movement = ScrollMovement.Unrestricted;
        _content = Transform.FirstChild().FirstChild();
        _item = _content.FirstChild();
        (_viewSize, _itemSize) = (RectTransform.Rect.Size, _item.Rect.Size);
        _item.AnchorTopLeft(new(0.5f));
        _item.SizeDelta = _itemSize;
        _item.SceneObject.SetActive(false);
        _content.TieToTopLeft();
    }

    protected override void OnFrame()
    {
        if (_childrenPos.Count == 0)
            return;
        if (_isCentering)
        {
            Offset += (_targetPos - Offset) * Math.Clamp(centerSpeed * Clock.DeltaTime, 0f, 1f);
            _isCentering = Math.Abs(Offset - _targetPos) >= 0.01f;
        }
        ChangeScale(Offset);
        if (_isSlowing)
        {
            _sTime += Clock.DeltaTime;
            if (_sTime >= slowTime)
                Snap();
        }
        bool isBeyond = _childrenPos[0] < MathF.Floor(Offset) || _childrenPos[^1] > MathF.Ceiling(Offset);
        if (!_isDrag && isBeyond)
            Snap();
    }

    /// <summary>The end of a drag doesn't reach a hidden list.</summary>
    protected override void OnDisabled() => (_isSlowing, _isDrag) = (_isSlowing || _isDrag, false);

    private void Snap()
    {
        _targetPos = FindClosestPos(Offset);
        _scroll.StopMovement();
        _sTime = 0f;
        (_isSlowing, _isCentering) = (false, true);
    }

    /// <summary>Tells which one comes to the middle from here, and answers where the content is then.</summary>
    private float FindClosestPos(float offset)
    {
        int closest = 0;
        for (int i = 1; i < _childrenPos.Count; i++)
        {
            if (Math.Abs(_childrenPos[i] - offset) < Math.Abs(_childrenPos[closest] - offset))
                closest = i;
        }
        if (onCenter != null && _items.Find(cell => cell.Number() == closest) is { } shown)
        {
            onCenter(closest, shown.SceneObject, _items.ConvertAll(static cell => cell.SceneObject));
            SetAlpha(closest);
        }
        OnPageChanged?.Invoke(_childrenPos.Count, closest);
        return _childrenPos[closest];
    }

    private void OnValueChanged(Vector2 position)
    {
        int first = (int)(Math.Abs(Math.Min(Offset, 0.1f)) / Pitch);
        if (first != _scrollIndex || FindLast() != _lastIndex)
            UpdateRectItem(first);
    }

    private int FindLast() => Math.Min((int)(Math.Abs(Offset - _viewSize.X) / Pitch), _childrenPos.Count - 1);

    private void UpdateRectItem(int first)
    {
        int last = FindLast();
        for (int i = _items.Count - 1; i >= 0; i--)
        {
            if (_items[i].Number() is var number && number >= first && number <= last)
                continue;
            PutAway(_items[i]);
            _items.RemoveAt(i);
        }
        for (int i = first; i <= last; i++)
        {
            if (!_items.Exists(cell => cell.Number() == i))
                AddCell(i);
        }
        (_scrollIndex, _lastIndex) = (first, last);
    }

    private void AddCell(int index)
    {
        if (!_itemPools.TryDequeue(out RectTransform? cell))
            cell = _item.CloneCell(_content);
        _items.Add(cell);
        cell.SceneObject.SetActive(true);
        cell.LocalPosition = new(_itemSize.X * 0.5f + index * Pitch, -_itemSize.Y * 0.5f, 0f);
        cell.SetNumber(index);
        onItemRender?.Invoke(index, cell.SceneObject);
    }

    private void PutAway(RectTransform cell)
    {
        cell.SceneObject.SetActive(false);
        _itemPools.Enqueue(cell);
    }

    private void ChangeScale(float offset)
    {
        float half = Math.Abs(_childrenPos[0] + _itemSize.X * 0.5f);
        foreach (RectTransform cell in _items)
        {
            int index = cell.Number();
            if (index >= _childrenPos.Count)
                continue;
            float away = Math.Abs(_childrenPos[index] - offset);
            float scale = away > half ? SmallestScale : Math.Clamp((half - away + correction) / (half + correction), SmallestScale, 1f);
            cell.LocalScale = new(scale);
            ChangeAlpha(index, cell);
        }
    }

    private void ChangeAlpha(int index, RectTransform cell)
    {
        if (_firstCg == null)
            return;
        if (index == 0 && cell.Position.X - _firstCg.Transform.Position.X is > 0f and var fromFirst)
            _firstCg.Alpha = Math.Clamp(fromFirst * 0.25f, 0f, 1f);
        if (_lastCg != null && index == _childrenPos.Count - 1 && _lastCg.Transform.Position.X - cell.Position.X is > 0f and var fromLast)
            _lastCg.Alpha = Math.Clamp(fromLast * 0.25f, 0f, 1f);
    }

    private void SetAlpha(int index)
    {
        if (_firstCg == null || _lastCg == null)
            return;
        if (index > 1)
            _firstCg.Alpha = 0f;
        if (index < _childrenPos.Count - 2)
            _lastCg.Alpha = 0f;
    }
}
