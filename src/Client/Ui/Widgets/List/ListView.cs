using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// A list of any length that only has objects for the items in view. It asks its owner for each item; objects that leave the
/// view show other items.
/// </summary>
public sealed partial class ListView : RectComponent, IDragBegin, IDrag, IDragEnd, IScroll
{
    private const int MostTries = 10;

    private readonly List<ListViewItem> _shown = [];
    private readonly Dictionary<string, Stack<ListViewItem>> _pools = [];
    private readonly ListPlaces _places = new();
    private Func<ListView, int, ListViewItem?>? _supply;
    private ListViewInitParam _settings = new();

    /// <summary>While the list is a loop: how it moves when it is none.</summary>
    private ScrollMovement? _movement;

    /// <summary>Where the latest jump leads: who fills an item on the way may jump elsewhere.</summary>
    private (int Index, float Offset) _jump;

    private float _seenScroll = float.NaN, _seenView;
    private bool _isUpdating;

    [Stored] public List<ListTemplate> ItemPrefabDataList { get; set; } = [];

    [Stored] public ListDirection ArrangeType { get; set; }

    /// <summary>-1 has no end.</summary>
    public int ItemTotalCount { get; private set; }

    /// <summary>Without an end it has no beginning either: there are items below 0.</summary>
    public bool IsLoop { get; set; }

    /// <summary>No item comes or goes while this is on.</summary>
    public bool StopUpdate { get; set; }

    public Action<ListViewItem>? OnRecycleItem { get; set; }

    public int ShownItemCount => _shown.Count;

    public ScrollRect? ScrollRect => GetComponent<ScrollRect>();

    public RectTransform? ContainerTrans => ScrollRect?.Content;

    public bool IsVertList => ArrangeType is ListDirection.TopToBottom or ListDirection.BottomToTop;

    public float ViewPortSize => (ScrollRect?.View ?? RectTransform).Rect.Size[Axis];

    private int Axis => IsVertList ? 1 : 0;

    /// <summary>Where the content goes when the list is scrolled on.</summary>
    private float Direction => ArrangeType is ListDirection.TopToBottom or ListDirection.RightToLeft ? 1f : -1f;

    private bool IsEndless => ItemTotalCount < 0;

    /// <summary>How far the list is scrolled from the start of item 0.</summary>
    private float Scroll
    {
        get => ContainerTrans.Alive() ? ContainerTrans.AnchoredPosition[Axis] * Direction : 0f;
        set
        {
            if (!ContainerTrans.Alive())
                return;
            Vector2 place = ContainerTrans.AnchoredPosition;
            place[Axis] = value * Direction;
            ContainerTrans.AnchoredPosition = place;
        }
    }

    public void InitListView(int count, Func<ListView, int, ListViewItem?> supply, ListViewInitParam? settings)
    {
        _supply = supply;
        _settings = settings ?? _settings;
        foreach (ListTemplate template in ItemPrefabDataList)
            template.Item?.SetActive(false);
        ResetSizes();
        SetListItemCount(count, resetPos: true);
    }

    public void SetListItemCount(int count, bool resetPos, int index = 0, bool forgetSizes = false)
    {
        ItemTotalCount = count;
        if (forgetSizes)
            ResetSizes();
        for (int i = _shown.Count - 1; i >= 0; i--)
        {
            if (!IsItem(_shown[i].ItemIndex))
                Recycle(i);
        }
        FitContainer();
        if (resetPos)
            MovePanelToItemIndex(index, 0f);
        else
            Scroll = Within(Scroll);
        UpdateItems();
    }

    /// <summary>For an item of a template; null when there is no such template.</summary>
    public ListViewItem? NewListViewItem(string name)
    {
        if (_pools.TryGetValue(name, out Stack<ListViewItem>? pool) && pool.TryPop(out ListViewItem? free))
            return free;
        if (FindTemplate(name) is not { Item: { } source } template)
            return null;
        SceneObject made = source.Clone(ContainerTrans);
        made.Name = name;
        return new(made, template);
    }

    public ListTemplate? FindTemplate(string name) => ItemPrefabDataList.Find(template => template.Name == name);

    /// <summary>Asks for all items in view again.</summary>
    public void RefreshAllShownItem()
    {
        foreach (int index in _shown.ConvertAll(static item => item.ItemIndex))
            RefreshItemByItemIndex(index);
    }

    public void RefreshItemByItemIndex(int index)
    {
        int place = _shown.FindIndex(item => item.ItemIndex == index);
        if (place < 0)
            return;
        Recycle(place);
        if (Take(index) is { } item)
            _shown.Insert(place, item);
        PlaceItems();
    }

    /// <summary>The next update asks for all items in view again.</summary>
    public void RecycleAllItem()
    {
        for (int i = _shown.Count - 1; i >= 0; i--)
            Recycle(i);
    }

    public ListViewItem? GetShownItemByItemIndex(int index)
    {
        foreach (ListViewItem item in _shown)
        {
            if (item.ItemIndex == index)
                return item;
        }
        return null;
    }

    public ListViewItem? GetShownItemByIndex(int place) => (uint)place < (uint)_shown.Count ? _shown[place] : null;

    public int GetIndexInShownItemList(ListViewItem? item) => item == null ? -1 : _shown.IndexOf(item);

    /// <param name="offset">How far the item stands from the start of the view.</param>
    public void MovePanelToItemIndex(int index, float offset)
    {
        _snapTarget = null;
        ScrollRect?.StopMovement();
        if (!IsEndless)
            index = Math.Clamp(index, 0, Math.Max(0, ItemTotalCount - 1));
        _jump = (index, offset);
        // Items turn out larger or smaller when they come, and then the place is another one.
        for (int tries = 0; tries < MostTries; tries++)
        {
            float wanted = Within(_places.StartOf(_jump.Index) - _jump.Offset);
            // NaN: somebody jumped elsewhere, and the items there are still to come.
            if (tries > 0 && !float.IsNaN(_seenScroll) && MathF.Abs(wanted - Scroll) < 0.5f)
                break;
            Scroll = wanted;
            UpdateItems();
        }
        FindNearest();
    }

    public void OnItemSizeChanged(int index)
    {
        if (GetShownItemByItemIndex(index) is { } item)
            Measure(item);
        PlaceItems();
    }

    /// <summary>The view has another size.</summary>
    public void ResetListView(bool resetPos)
    {
        FitContainer();
        if (resetPos)
            MovePanelToItemIndex(0, 0f);
        UpdateItems();
    }

    protected override void OnLateFrame()
    {
        if (_supply == null || StopUpdate)
            return;
        StepSnap();
        if (_seenScroll == Scroll && _seenView == ViewPortSize)
            return;
        UpdateItems();
    }

    private bool IsItem(int index) => IsEndless || (index >= 0 && index < ItemTotalCount);

    private void ResetSizes()
    {
        if (ItemPrefabDataList is [{ Item: { } first } template, ..])
            _places.Reset(((RectTransform)first.Transform).Rect.Size[Axis] + template.Padding);
        foreach (ListViewItem item in _shown)
            Measure(item);
    }

    /// <summary>Brings items that have come into view, and takes those back that have left it.</summary>
    private void UpdateItems()
    {
        if (_supply == null || !ContainerTrans.Alive())
            return;
        if (_isUpdating)
        {
            // The owner changed the list while it was asked for an item.
            _seenScroll = float.NaN;
            return;
        }
        _isUpdating = true;
        (_seenScroll, _seenView) = (Scroll, ViewPortSize);
        float from = Scroll - _settings.RecycleDistance, to = Scroll + ViewPortSize + _settings.RecycleDistance;
        for (int i = _shown.Count - 1; i >= 0; i--)
        {
            int index = _shown[i].ItemIndex;
            if (_places.StartOf(index + 1) <= from || _places.StartOf(index) >= to)
                Recycle(i);
        }
        int next = _shown.Count > 0 ? _shown[^1].ItemIndex + 1 : Math.Max(_places.IndexAt(Scroll), IsEndless ? int.MinValue : 0);
        for (; IsItem(next) && _places.StartOf(next) < to && Take(next) is { } item; next++)
            _shown.Add(item);
        int before = _shown.Count > 0 ? _shown[0].ItemIndex - 1 : next - 1;
        for (; IsItem(before) && _places.StartOf(before + 1) > from && Take(before) is { } item; before--)
            _shown.Insert(0, item);
        PlaceItems();
        if (IsEndless)
            FitContainer();
        _isUpdating = false;
    }

    private ListViewItem? Take(int index)
    {
        if (_supply!(this, index) is not { } item)
            return null;
        item.ItemIndex = index;
        item.CachedRectTransform.SceneObject.SetActive(true);
        Measure(item);
        return item;
    }

    private void Recycle(int place)
    {
        ListViewItem item = _shown[place];
        _shown.RemoveAt(place);
        OnRecycleItem?.Invoke(item);
        if (!item.CachedRectTransform.Alive())
            return;
        item.CachedRectTransform.SceneObject.SetActive(false);
        if (!_pools.TryGetValue(item.ItemPrefabName, out Stack<ListViewItem>? pool))
            _pools[item.ItemPrefabName] = pool = [];
        pool.Push(item);
    }

    /// <summary>What is in view stays where it is when something before it turns out larger.</summary>
    private void Measure(ListViewItem item)
    {
        float change = _places.SetSize(item.ItemIndex, item.CachedRectTransform.Rect.Size[Axis] + item.Template.Padding);
        if (change == 0f)
            return;
        FitContainer();
        // Items from 0 on push those after them on, items below 0 those before them back.
        bool isBelow = item.ItemIndex < 0, isBefore = _places.StartOf(item.ItemIndex + 1) - (isBelow ? 0f : change) <= Scroll;
        if (isBefore != isBelow)
            ScrollRect?.Shift((IsVertList ? Vector2.UnitY : Vector2.UnitX) * ((isBelow ? -change : change) * Direction));
    }

    private void PlaceItems()
    {
        foreach (ListViewItem item in _shown)
        {
            RectTransform rect = item.CachedRectTransform;
            float edge = ArrangeType is ListDirection.TopToBottom or ListDirection.RightToLeft ? 1f : 0f;
            Pin(rect, edge);
            Vector2 place = rect.AnchoredPosition;
            place[Axis] = -Direction * _places.StartOf(item.ItemIndex);
            rect.AnchoredPosition = place;
        }
    }

    /// <summary>As long as all its items. The content of a loop only carries them.</summary>
    private void FitContainer()
    {
        if (ContainerTrans is not { } container)
            return;
        Pin(container, ArrangeType is ListDirection.TopToBottom or ListDirection.RightToLeft ? 1f : 0f);
        bool isLoop = IsEndless && IsLoop;
        if (ScrollRect is { } scroll && isLoop != _movement.HasValue)
            (scroll.Movement, _movement) = (_movement ?? ScrollMovement.Unrestricted, isLoop ? scroll.Movement : null);
        container.SetSize(Axis, isLoop ? ViewPortSize : TotalSize);
    }

    /// <summary>Without an end there is always another view to come.</summary>
    private float TotalSize => IsEndless ? _places.StartOf(_shown is [.., var last] ? last.ItemIndex + 1 : 0) + ViewPortSize
        : ItemTotalCount == 0 ? 0f : _places.StartOf(ItemTotalCount) - (ItemPrefabDataList is [var first, ..] ? first.Padding : 0f);

    private float Within(float scroll) => IsEndless ? IsLoop ? scroll : Math.Max(0f, scroll) : Math.Clamp(scroll, 0f, Math.Max(0f, TotalSize - ViewPortSize));

    /// <summary>Fixes it to one end of what is around it.</summary>
    private void Pin(RectTransform rect, float edge)
    {
        float size = rect.Rect.Size[Axis];
        Vector2 min = rect.AnchorMin, max = rect.AnchorMax, pivot = rect.Pivot;
        if (min[Axis] == edge && max[Axis] == edge && pivot[Axis] == edge)
            return;
        min[Axis] = max[Axis] = pivot[Axis] = edge;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (min, max, pivot);
        rect.SetSize(Axis, size);
    }
}
