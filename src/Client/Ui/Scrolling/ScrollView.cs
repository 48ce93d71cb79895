using System.Collections;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>A list whose items each have a size that the scripts tell. Only the items in view have cells.</summary>
public sealed partial class ScrollView : ScrollRect
{
    private Func<int, int>? _itemCountFunc;
    private Func<int, Vector2>? _itemSizeFunc;
    private Action<int, RectTransform>? _updateFunc;
    private Func<int, RectTransform?>? _itemGetFunc;
    private Action<RectTransform>? _itemRecycleFunc;
    private SimpleObjPool<RectTransform>? _itemPool;
    private int _first, _last = -1;
    private bool _isPending, _isPendingAnew;

    [Stored] private ItemLayoutType _layoutType = ItemLayoutType.Vertical;

    /// <summary>So many free cells are kept.</summary>
    [Stored] public int poolSize { get; set; } = 5;

    /// <summary>Without a function that tells sizes; (0, 0) is the template's.</summary>
    [Stored] public Vector2 defaultItemSize { get; set; }

    [Stored] public RectTransform? itemTemplate { get; set; }

    private bool ScrollsVertically => ((int)_layoutType & 1) != 0;

    /// <summary>The function gets 0.</summary>
    public void SetItemCountFunc(Func<int, int>? function) => _itemCountFunc = function;

    public void SetItemSizeFunc(Func<int, Vector2>? function) => _itemSizeFunc = function;

    /// <summary>Fills a cell.</summary>
    public void SetUpdateFunc(Action<int, RectTransform>? function) => _updateFunc = function;

    /// <summary>Cells come from the scripts and go back there.</summary>
    public void SetItemGetAndRecycleFunc(Func<int, RectTransform?>? get, Action<RectTransform>? recycle)
    {
        if (get != null && recycle != null)
            (_itemGetFunc, _itemRecycleFunc) = (get, recycle);
    }

    /// <summary>All sizes may have changed.</summary>
    /// <param name="immediately">Otherwise with the next frame, once for all requests.</param>
    public void UpdateData(bool immediately) => Request(immediately, anew: true);

    /// <summary>The known items have kept their sizes.</summary>
    public void UpdateDataIncrementally(bool immediately) => Request(immediately, anew: false);

    /// <summary>The item comes to the start of the view.</summary>
    public void ScrollTo(int index)
    {
        if (_dataCount == 0)
            return;
        Rect place = RectOf(Math.Clamp(index, 0, _dataCount - 1));
        int axis = ScrollsVertically ? 1 : 0;
        float hidden = Content!.Rect.Size[axis] - View.Rect.Size[axis];
        if (hidden > 0f)
            SetNormalizedPosition(Math.Clamp(axis == 1 ? place.YMax / hidden + 1f : place.X / hidden, 0f, 1f), axis);
    }

    public override void SetNormalizedPosition(float value, int axis)
    {
        base.SetNormalizedPosition(value, axis);
        if (_itemPool != null)
            ShowAllSeen();
    }

    protected override void SetContentPosition(Vector2 place)
    {
        base.SetContentPosition(place);
        if (_itemPool != null)
            ShowMoved();
    }

    protected override void OnDestroyed() => (_itemCountFunc, _itemSizeFunc, _updateFunc) = (null, null, null);

    private void Request(bool immediately, bool anew)
    {
        if (_itemPool == null)
            InitScrollView();
        _isPendingAnew |= anew;
        if (immediately)
        {
            Refresh();
        }
        else if (!_isPending)
        {
            _isPending = true;
            RoutineRunner.Main.Start(RefreshLater());
        }
    }

    private void InitScrollView()
    {
        itemTemplate!.SceneObject.SetActive(false);
        (Vertical, Horizontal) = (ScrollsVertically, !ScrollsVertically);
        Content!.TieToTopLeft();
        var holder = new SceneObject("POOL", Transform, rect: true);
        holder.SetActive(false);
        _itemPool = new(poolSize, cell => cell.SetParent(holder.Transform, keepWorldPlacement: false), () =>
        {
            RectTransform cell = itemTemplate.CloneCell(holder.Transform);
            cell.AnchorTopLeft(Vector2.Zero);
            cell.SceneObject.SetActive(true);
            return cell;
        });
    }

    private IEnumerator RefreshLater()
    {
        yield return null;
        if (_isPending && this.Alive())
            Refresh();
    }

    private void Refresh()
    {
        SetCount(_itemCountFunc?.Invoke(0) ?? 0, _isPendingAnew);
        _isPending = _isPendingAnew = false;
        ShowAllSeen();
    }

    private void ShowAllSeen()
    {
        (_first, _last) = (0, -1);
        for (int i = 0; i < _dataCount; i++)
        {
            if (!IsSeen(i))
            {
                Hide(i);
                continue;
            }
            Show(i);
            if (_last < 0)
                _first = i;
            _last = i;
        }
    }

    /// <summary>After a small move only the ends change.</summary>
    private void ShowMoved()
    {
        while (_first <= _last && !IsSeen(_first))
            Hide(_first++);
        while (_first <= _last && !IsSeen(_last))
            Hide(_last--);
        if (_first > _last)
        {
            ShowAllSeen();
            return;
        }
        while (IsSeen(_first - 1))
            Show(--_first);
        while (IsSeen(_last + 1))
            Show(++_last);
    }

    private void Show(int index)
    {
        ScrollItemWithRect record = _managedItems[index];
        bool isNew = record.Cell == null;
        record.Cell ??= _itemGetFunc != null ? _itemGetFunc(index) : _itemPool!.Get();
        if (record.Cell is not { } cell)
            return;
        _updateFunc?.Invoke(index, cell);
        if (isNew)
            cell.SetParent(Content, keepWorldPlacement: false);
        Rect place = RectOf(index);
        cell.SizeDelta = place.Size;
        cell.LocalPosition = new(place.Min, 0f);
    }

    private void Hide(int index)
    {
        if (_managedItems[index].Cell is not { } cell)
            return;
        _managedItems[index].Cell = null;
        if (_itemRecycleFunc != null)
            _itemRecycleFunc(cell);
        else if (!_itemPool!.Recycle(cell))
            cell.SceneObject.Destroy();
    }
}
