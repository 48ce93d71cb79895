using System.Numerics;

namespace ClientOnly.UI;

// Moving to an item, and coming to rest at one.
public sealed partial class ListView
{
    private int? _snapTarget;
    private bool _isDragged, _turnsToNearest;

    /// <summary>After a drag the list comes to rest at its nearest item.</summary>
    [Stored] public bool ItemSnapEnable { get; set; }

    /// <summary>The point of an item that is brought to the view's line: 0 its start, 1 its end.</summary>
    [Stored] public float ItemSnapPivot { get; set; } = 0.5f;

    /// <summary>The line of the view: 0 its start, 1 its end.</summary>
    [Stored] public float ViewPortSnapPivot { get; set; } = 0.5f;

    /// <summary>-1 before there is one.</summary>
    public int CurSnapNearestItemIndex { get; private set; } = -1;

    public Action<ListView, ListViewItem>? OnSnapNearestChanged { get; set; }
    public Action<ListView, ListViewItem>? OnSnapItemFinished { get; set; }
    public Action? OnBeginDragAction { get; set; }
    public Action? OnDragingAction { get; set; }
    public Action? OnEndDragAction { get; set; }

    public float SmoothDumpRate
    {
        set => _settings.SmoothDumpRate = value;
    }

    public void SetSnapTargetItemIndex(int index)
    {
        if (IsItem(index))
            _snapTarget = index;
    }

    public void UpdateAllShownItemSnapData()
    {
        foreach (ListViewItem item in _shown)
            item.DistanceWithViewPortSnapCenter = SnapScroll(item.ItemIndex, item.Template) - Scroll;
    }

    public void OnDragBegin(PointerData e)
    {
        (_isDragged, _snapTarget) = (true, null);
        OnBeginDragAction?.Invoke();
    }

    public void OnDrag(PointerData e) => OnDragingAction?.Invoke();

    public void OnDragEnd(PointerData e)
    {
        _isDragged = false;
        _turnsToNearest = ItemSnapEnable;
        OnEndDragAction?.Invoke();
    }

    /// <summary>A step of the wheel is too short for a list that rests at its items: it goes to the next one.</summary>
    public void OnScroll(PointerData e)
    {
        if (!ItemSnapEnable)
            return;
        var steps = new Vector2(e.ScrollDelta.X, -e.ScrollDelta.Y);
        float step = (steps[Axis] != 0f ? steps[Axis] : steps[1 - Axis]) * Direction;
        int next = (_snapTarget ?? CurSnapNearestItemIndex) + MathF.Sign(step);
        SetSnapTargetItemIndex(IsItem(next) ? next : CurSnapNearestItemIndex);
    }

    protected override void OnDisabled() => _isDragged = false;

    /// <summary>How far the list is scrolled when this item is at the line.</summary>
    private float SnapScroll(int index, ListTemplate template)
    {
        float size = _places.SizeOf(index) - template.Padding;
        return _places.StartOf(index) + size * ItemSnapPivot - ViewPortSize * ViewPortSnapPivot;
    }

    private void StepSnap()
    {
        FindNearest();
        if (_isDragged || ScrollRect is not { } scroll)
            return;
        if (_turnsToNearest && _snapTarget == null && MathF.Abs(scroll.Velocity[Axis]) < _settings.SnapVecThreshold)
            _snapTarget = CurSnapNearestItemIndex;
        if (_snapTarget is not { } target || !IsItem(target))
            return;
        _turnsToNearest = false;
        scroll.StopMovement();
        float wanted = Within(SnapScroll(target, GetShownItemByItemIndex(target)?.Template ?? ItemPrefabDataList[0])), left = wanted - Scroll;
        // Three times the length of such an approach leaves a twentieth of the way.
        left *= MathF.Exp(-3f * Clock.DeltaTime / Math.Max(0.01f, _settings.SmoothDumpRate));
        bool isThere = MathF.Abs(left) < _settings.SnapFinishThreshold;
        Scroll = isThere ? wanted : wanted - left;
        if (!isThere)
            return;
        UpdateItems();
        FindNearest(); // tells of the item on the way, which one long step may have reached at once
        if (_snapTarget == target)
            _snapTarget = null;
        if (GetShownItemByItemIndex(target) is { } item)
            OnSnapItemFinished?.Invoke(this, item);
    }

    private void FindNearest()
    {
        ListViewItem? nearest = null;
        UpdateAllShownItemSnapData();
        foreach (ListViewItem item in _shown)
        {
            if (nearest == null || MathF.Abs(item.DistanceWithViewPortSnapCenter) < MathF.Abs(nearest.DistanceWithViewPortSnapCenter))
                nearest = item;
        }
        if (nearest == null || nearest.ItemIndex == CurSnapNearestItemIndex)
            return;
        CurSnapNearestItemIndex = nearest.ItemIndex;
        if (ItemSnapEnable || _snapTarget != null)
            OnSnapNearestChanged?.Invoke(this, nearest);
    }
}
