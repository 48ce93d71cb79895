namespace ClientOnly.UI;

// How cells enter, what the panel waits for, and the scripts' listeners.
public sealed partial class UiScrollView
{
    private Action<SceneObject>? _preprocessFinishCallBack;
    private LuaCall? _assetLoadFinishCallBackLua;
    private bool _needPlayAnim = true;
    private int _oneLayerCount;

    /// <summary>The panel waits for its cells before it opens.</summary>
    [Stored] public bool NeedLoad { get; set; }

    /// <summary>New cells enter with an animation.</summary>
    [Stored] public bool OneLayerAnim { get; set; }

    /// <summary>So do the cells inside them, afterwards.</summary>
    [Stored] public bool TwoLayerAnim { get; set; }

    /// <summary>Seconds from one cell to the next.</summary>
    [Stored] public float OneLayerIntervalTime { get; set; }

    [Stored] public float TwoLayerIntervalTime { get; set; }

    public UIAssetPreprocess UIAssetPreprocess
    {
        get
        {
            field ??= new();
            field.Target = SceneObject;
            field.SetPreprocessFinishCallBack(PreprocessAssetFinishCallBack);
            return field;
        }
    }

    public void SetPreprocessFilishCallBack(Action<SceneObject>? callBack) => _preprocessFinishCallBack = callBack;

    /// <summary>Kept for the scripts.</summary>
    public void SetAssetLoadFinishCallLua(ScriptFunction call) => _ = (_assetLoadFinishCallBackLua ??= LuaCall.Create(null)) + call;

    /// <summary>Its cells are filled: nobody needs to wait for it any longer.</summary>
    public void FinishAllPreprocessAsset()
    {
        if (!NeedLoad)
            return;
        if (UIAssetPreprocess.GetNeedLoadAssetCount() > 0)
            UIAssetPreprocess.FinishAllPreprocessAsset();
        else
            PreprocessAssetFinishCallBack();
    }

    public void PreprocessAssetFinishCallBack() => _preprocessFinishCallBack?.Invoke(SceneObject);

    public void InitListCellAnim(UiItemCell cell)
    {
        if (OneLayerAnim)
            cell.InitListCellAnim();
        if (!TwoLayerAnim)
            return;
        foreach ((UiItemCell inner, int _) in cell.SecondLayer())
            inner.InitListCellAnim();
    }

    /// <summary>Cells that come together enter one after another.</summary>
    public void AddToPlayList(UiItemCell cell)
    {
        if (!OneLayerAnim && !TwoLayerAnim)
            return;
        if (!cell.AnimationRoot.Alive())
        {
            Log.Info("试图使用列表动画，但没有添加AnimationRoot节点");
            return;
        }
        InitListCellAnim(cell);
        // Cells from before the list was filled anew may still report.
        cell.PlayListCellAnim(
            _oneLayerCount * OneLayerIntervalTime, TwoLayerIntervalTime, () => _oneLayerCount = Math.Max(0, _oneLayerCount - 1));
        _oneLayerCount++;
    }

    public void SetRefreshDelegate(ScriptFunction? call) => Listen(CallBackType.ListRefreshCall, call);

    public void SetLuaRefreshEndDelegate(ScriptFunction? call) => Listen(CallBackType.ListRefreshEndCall, call);

    public void SetLuaRefreshOneEndDelegate(ScriptFunction? call) => Listen(CallBackType.ListRefreshOneEnd, call);

    public void SetLuaClickListener(ScriptFunction? call) => Listen(CallBackType.ListItemClickCall, call);

    public void SetLuaDownListener(ScriptFunction? call) => Listen(CallBackType.ListItemDownCall, call);

    public void SetLuaUpListener(ScriptFunction? call) => Listen(CallBackType.ListItemUpCall, call);

    public void SetLuaLongPressListener(ScriptFunction? call) => Listen(CallBackType.ListLongPressCall, call);

    public void SetLuaChangePreDelegate(ScriptFunction? call) => Listen(CallBackType.ListChangePreCall, call);

    public void SetLuaAddItemEndDelegate(ScriptFunction? call) => Listen(CallBackType.ListAddItemEndCall, call);

    public void SetLuaBeginDragDelegate(ScriptFunction? call) => Listen(CallBackType.ListBeginDragCall, call);

    public void SetLuaEndDragDelegate(ScriptFunction? call) => Listen(CallBackType.ListEndDragCall, call);

    public void SetLuaDragMoveDelegate(ScriptFunction? call) => Listen(CallBackType.ListDragMoveCall, call);

    public void SetLuaDragDelegate(ScriptFunction? call) => Listen(CallBackType.ListDragCall, call);

    public void SetLuaDragOverTopDelegate(ScriptFunction? call) => Listen(CallBackType.ListDragOverTopCall, call);

    public void SetLuaDragOverBottomDelegate(ScriptFunction? call) => Listen(CallBackType.ListDragOverBottomCall, call);

    public void SetLuaDragOverLeftDelegate(ScriptFunction? call) => Listen(CallBackType.ListDragOverLeftCall, call);

    public void SetLuaDragOverRightDelegate(ScriptFunction? call) => Listen(CallBackType.ListDragOverRightCall, call);

    public void SetLuaRefreshChanagePageDelegate(ScriptFunction? call) => Listen(CallBackType.ListPageStartCall, call);

    public void SetLuaSnapNearestEnd(ScriptFunction? call) => Listen(CallBackType.ListPageEndCall, call);

    /// <summary>Called with each cell that goes out of use.</summary>
    public void SetLuaRecycleItemDelegate(ScriptFunction? call) => _recycleCall = call;

    private void Listen(CallBackType type, ScriptFunction? call) => _callBackListener.AddLua(type, InstanceId, call);
}
