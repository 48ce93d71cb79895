namespace ClientOnly.UI;

/// <summary>
/// A list that the scripts fill: for each item that comes into view they choose a template and fill the cell. Items are
/// counted from 0; a loop has items below 0 too.
/// </summary>
public sealed partial class UiScrollView : Component, IUiBase
{
    private const float SizeTolerance = 1f;

    private readonly PreData _preData = new();
    private readonly CallBackListener _callBackListener = new();
    private ScriptFunction? _recycleCall;
    private UiPanel? _panel;
    private float _cellHeight, _cellWidth;
    private bool _initSuccess;
    private int _selectIndex = -1;

    [Stored] public ScrollType ScrollListType { get; set; }

    /// <summary>Off, a list that fits the view can't be dragged.</summary>
    [Stored] public bool CanDragUnFull { get; set; } = true;

    /// <summary>Cells keep their own size.</summary>
    [Stored] public bool IsRevisabilityCellSize { get; set; }

    [Stored]
    public bool IsLoop
    {
        get => LoopListView.IsLoop;
        set => LoopListView.IsLoop = value;
    }

    /// <summary>The most cells at once; -1 is no limit.</summary>
    [Stored] public int MaxItemCount { get; set; } = -1;

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public ListView LoopListView => field.Alive() ? field : field = SceneObject.GetOrAddComponent<ListView>();

    private ScrollRect? ScrollRect => LoopListView.ScrollRect;

    public void SetActive(bool isShow)
    {
        UIBase.SetActive(isShow);
        FinishAllPreprocessAsset();
    }

    public void SetHeight(float height)
    {
        UIBase.SetHeight(height);
        LoopListView.ResetListView(resetPos: false);
    }

    /// <summary>Once for each list; later <see cref="ResetCount"/> fills it anew.</summary>
    public void InitList(int count, ListViewInitParam? initParam = null)
    {
        if (_initSuccess)
            return;
        _oneLayerCount = 0;
        _panel = SceneObject.GetComponentInParent<UiPanel>();
        ListView list = LoopListView;
        list.OnSnapNearestChanged = OnSnapNearestChanged;
        list.OnSnapItemFinished = OnSnapNearestEnd;
        list.OnBeginDragAction = OnBeginDrag;
        list.OnDragingAction = OnDrag;
        list.OnEndDragAction = OnEndDrag;
        list.OnRecycleItem = item => _recycleCall?.CallBack(ScriptValue.Host(item.Cell));
        if (list.ItemPrefabDataList is [var first, ..])
        {
            _preData.OldName = first.Name;
            SetListPreName(first.Name);
        }
        _initSuccess = true;
        list.InitListView(count, OnGetItemByIndex, initParam);
    }

    public ListViewInitParam GetListInitParam() => new();

    /// <param name="itemCount">-1 has no end.</param>
    public void ResetCount(
        int itemCount, bool resetPos = false, int indexPos = 0, bool isRefresh = true, bool isRefreshHeight = false, bool needPlayAnim = true)
    {
        if (!_initSuccess)
        {
            Log.Warning("列表未初始化：请调用InitList");
            return;
        }
        if (!SceneObject.Alive())
            return;
        UIAssetPreprocess.CleanPreprocessAsset();
        _oneLayerCount = 0;
        LoopListView.StopUpdate = false;
        _needPlayAnim = needPlayAnim;
        if (itemCount is not (-1 or 0) && itemCount == GetCount())
        {
            if (!resetPos)
            {
                RefreshCellView(needPlayAnim);
                return;
            }
            // As many as before, but maybe others.
            LoopListView.RecycleAllItem();
            GoToIndex(indexPos, needPlayAnim);
            return;
        }
        // Before the new ones come, so that each is filled once and enters in its turn.
        if (isRefresh)
            LoopListView.RecycleAllItem();
        LoopListView.SetListItemCount(itemCount, resetPos, indexPos, isRefreshHeight);
        if (itemCount != 0 && isRefresh)
            Tell(CallBackType.ListRefreshEndCall);
        Tell(CallBackType.ListAddItemEndCall);
        if (itemCount == 0 || !IsRunning)
            PreprocessAssetFinishCallBack();
    }

    public void AddItemToLast()
    {
        if (GetCount() >= 0)
            LoopListView.SetListItemCount(GetCount() + 1, resetPos: false);
    }

    /// <summary>Takes all cells in view again.</summary>
    public void RefreshCellView(bool needPlayAnim = false)
    {
        _needPlayAnim = needPlayAnim;
        LoopListView.RefreshAllShownItem();
        Tell(CallBackType.ListRefreshEndCall);
    }

    public void RefreshItemByItemIndex(int index, bool needPlayAnim = false)
    {
        _needPlayAnim = needPlayAnim;
        LoopListView.RefreshItemByItemIndex(index);
        Tell(CallBackType.ListRefreshOneEnd);
    }

    /// <summary>Has the function go through the cells in view as they are.</summary>
    public void RefreshAllCell(ScriptFunction? function, ScriptFunction? callBack = null, bool needPlayAnim = false)
    {
        if (!_initSuccess)
            return;
        _needPlayAnim = needPlayAnim;
        foreach (UiItemCell cell in CellsInView())
            function?.CallBack(ScriptValue.Host(cell), cell.dataIndex);
        Tell(CallBackType.ListRefreshEndCall);
        callBack?.CallBack();
    }

    /// <summary>False when no cell in view shows this item.</summary>
    public bool RefreshCellByDataIndex(int dataIndex, bool needPlayAnim = false)
    {
        _needPlayAnim = needPlayAnim;
        if (CellsInView().Find(cell => cell.dataIndex == dataIndex) is not { } found)
            return false;
        _callBackListener.CallLua(CallBackType.ListRefreshCall, InstanceId, ScriptValue.Host(found), dataIndex);
        return true;
    }

    public void GoToIndex(int index, bool needPlayAnim = false, bool useItemSnap = false)
    {
        _needPlayAnim = needPlayAnim;
        if (useItemSnap)
            LoopListView.SetSnapTargetItemIndex(index);
        else
            LoopListView.MovePanelToItemIndex(index, 0f);
        Tell(CallBackType.ListRefreshEndCall);
    }

    /// <summary>Cells that come afterwards enter with their animation, whatever was asked for.</summary>
    public void SetSelectIndex(int index, bool needPlayAnim = false)
    {
        _selectIndex = index;
        GoToIndex(index, needPlayAnim: true);
    }

    public int GetSelectIndex() => _selectIndex;

    public int GetCount() => LoopListView.ItemTotalCount;

    public int GetShowCount() => LoopListView.ShownItemCount;

    public UiItemCell? GetCurListCell() => GetListCell(_selectIndex);

    public UiItemCell? GetListCell(int index) => LoopListView.GetShownItemByItemIndex(index)?.Cell;

    /// <param name="i">Counted from the first cell in view.</param>
    public UiItemCell? GetShownItemByIndex(int i) => LoopListView.GetShownItemByIndex(i)?.Cell;

    public int GetIndexInShownItemList(UiItemCell cell) =>
        LoopListView.GetIndexInShownItemList(LoopListView.GetShownItemByItemIndex(cell.dataIndex));

    public void SetListPreName(string name)
    {
        if (LoopListView.FindTemplate(name)?.Item?.GetComponent<UiItemCell>() is not { } cell)
        {
            Log.Error($"{SceneObject.Path} has no cell template {name}");
            return;
        }
        _preData.Name = name;
        (_cellHeight, _cellWidth) = (cell.RectTransform.Rect.Height, cell.RectTransform.Rect.Width);
    }

    public void SetListPreDataPadding(string name, float padding)
    {
        foreach (ListTemplate template in LoopListView.ItemPrefabDataList)
        {
            if (template.Name == name)
                template.Padding = padding;
        }
    }

    public void ResetListView(bool resetPos) => LoopListView.ResetListView(resetPos);

    public void OnItemSizeChanged(int itemIndex) => LoopListView.OnItemSizeChanged(itemIndex);

    public void SetStopUpdate(bool stop) => LoopListView.StopUpdate = stop;

    public void SetMSmoothDumpRate(float rate) => LoopListView.SmoothDumpRate = rate;

    /// <summary>The items fill the view.</summary>
    public bool IsContentFull()
    {
        ListView list = LoopListView;
        int axis = list.IsVertList ? 1 : 0;
        return list.ContainerTrans is { } container && container.Rect.Size[axis] >= list.ViewPortSize;
    }

    protected override void OnCreated()
    {
        if (LoopListView.ItemPrefabDataList is not [var first, ..])
            Log.Error($"{SceneObject.Path} has no cell template");
        else if (!_initSuccess)
            SetListPreName(first.Name);
    }

    /// <summary>The end of a drag doesn't reach a hidden list.</summary>
    protected override void OnDisabled() => m_IsDrag = false;

    protected override void OnDestroyed()
    {
        _callBackListener.Release();
        UIAssetPreprocess.CleanPreprocessAsset();
    }

    private void Tell(CallBackType type) => _callBackListener.CallLua(type, InstanceId, ScriptValue.Host(this));

    private List<UiItemCell> CellsInView()
    {
        var cells = new List<UiItemCell>();
        for (int i = 0; i < LoopListView.ShownItemCount; i++)
        {
            if (LoopListView.GetShownItemByIndex(i)?.Cell is { } cell && cell.Alive() && cell.SceneObject.ActiveSelf)
                cells.Add(cell);
        }
        return cells;
    }

    private ListViewItem? OnGetItemByIndex(ListView list, int index)
    {
        if ((index < 0 && !IsLoop) || (MaxItemCount != -1 && list.ShownItemCount >= MaxItemCount))
            return null;
        _callBackListener.CallLua(CallBackType.ListChangePreCall, InstanceId, ScriptValue.Host(_preData), index);
        if (list.NewListViewItem(_preData.Name) is not { Cell: { } cell } item)
            return null;
        cell.OnDepthChanged(_panel);
        cell.dataIndex = index;
        cell.SceneObject.SetActive(true);
        if (!_needPlayAnim)
            cell.ResetListCellAnim();
        if (NeedLoad)
            UIAssetPreprocess.AddToPreprocessAssetDict(cell.SceneObject);
        _callBackListener.CallLua(CallBackType.ListRefreshCall, InstanceId, ScriptValue.Host(cell), index);
        GiveListeners(cell);
        FitCell(cell, list.IsVertList);
        cell.SetCellSizeRefresh();
        if (_needPlayAnim)
            AddToPlayList(cell);
        if (!CanDragUnFull && ScrollRect is { } scroll)
            scroll.Enabled = IsContentFull();
        return item;
    }

    /// <summary>The cell reports to the scripts itself, as any button does.</summary>
    private void GiveListeners(UiItemCell cell)
    {
        Give(CallBackType.ListItemClickCall, cell.SetLuaClickListener);
        Give(CallBackType.ListLongPressCall, cell.SetLuaLongPressListener);
        Give(CallBackType.ListItemDownCall, cell.SetLuaDownListener);
        Give(CallBackType.ListItemUpCall, cell.SetLuaUpListener);
    }

    private void Give(CallBackType type, Action<ScriptFunction?, bool> listen)
    {
        if (_callBackListener.GetCallBack(type, InstanceId)?.Get is { } function)
            listen(function, false);
    }

    private void FitCell(UiItemCell cell, bool isVertical)
    {
        if (IsRevisabilityCellSize)
            return;
        float size = isVertical ? cell.RectTransform.Rect.Height : cell.RectTransform.Rect.Width;
        if (MathF.Abs(size - (isVertical ? _cellHeight : _cellWidth)) > SizeTolerance)
            cell.UIBase.SetSize(_cellWidth, _cellHeight);
    }
}
