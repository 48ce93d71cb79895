using System.Numerics;

namespace ClientOnly.UI;

// Drags, pages and rolling.
public sealed partial class UiScrollView
{
    private const float LeastWeight = 0.4f;

    private Vector2 _mousePos;
    private bool _isForceMove, _isMovingPage, _wasStopped, _scrollRectEnabled = true;
    private int _curShowItemIndex = -1, _pageCount = 5;
    private int _rollCurIndex, _rollNextIndex, _rollListMaxCount, _rollStopIndex = -1;

    /// <summary>Pixels that a drag must be long to count as a swipe.</summary>
    [Stored] public float DragDis { get; set; } = 20f;

    /// <summary>Cells of a paging list shrink with their distance from the middle.</summary>
    [Stored] public bool UseScaleSmooth { get; set; }

    /// <summary>Cells of a paging list fade with their distance from the middle.</summary>
    [Stored] public bool UseAlphaSmooth { get; set; }

    /// <summary>The distance at which nothing would be left of them.</summary>
    [Stored] public float SmoothWeight { get; set; } = 700f;

    /// <summary>It is being dragged; buttons in it don't click meanwhile.</summary>
    public bool m_IsDrag { get; private set; }

    public float GetVerticalNormalizedPosition() => ScrollRect?.VerticalNormalizedPosition ?? 0f;

    public float GetScrollRectPosY() => LoopListView.ContainerTrans?.AnchoredPosition.Y ?? 0f;

    public float GetContentPositionX() => ScrollRect?.Content?.LocalPosition.X ?? 0f;

    public float GetContentPositionY() => ScrollRect?.Content?.LocalPosition.Y ?? 0f;

    public void SetScrollRectEnabled(bool enabled)
    {
        if (ScrollRect is { } scroll)
            scroll.Enabled = enabled;
    }

    /// <summary>Until the drag that is under way has ended.</summary>
    public void StopMove()
    {
        if (_isForceMove)
            return;
        _isForceMove = true;
        // The list itself goes on, so that it hears the end of the drag.
        (_wasStopped, _scrollRectEnabled) = (LoopListView.StopUpdate, ScrollRect is { Enabled: true });
        LoopListView.StopUpdate = true;
        SetScrollRectEnabled(false);
    }

    public void ResetForceMove()
    {
        LoopListView.StopUpdate = _wasStopped;
        SetScrollRectEnabled(_scrollRectEnabled);
        _isForceMove = false;
    }

    public void SetLoopList(bool isLoop) => IsLoop = isLoop;

    public void SetMaxItemCount(int count) => MaxItemCount = count;

    /// <summary>Kept for the scripts.</summary>
    public void SetPageCount(int count) => _pageCount = count;

    /// <summary>The item nearest to the middle of a paging list.</summary>
    public int GetPage() => ScrollListType == ScrollType.Paging ? LoopListView.CurSnapNearestItemIndex : 0;

    public bool GetMoveingPage() => ScrollListType == ScrollType.Paging && _isMovingPage;

    public void OnPageChanage(int pageIndex)
    {
        if (ScrollListType == ScrollType.Paging && (GetCount() == -1 || (pageIndex >= 0 && pageIndex < GetCount())))
            LoopListView.SetSnapTargetItemIndex(pageIndex);
    }

    /// <summary>Rolls on from the item that it stands at.</summary>
    /// <param name="maxCount">So many entries come round again and again; 0 stands still.</param>
    public void RestartRoll(int maxCount)
    {
        (_rollListMaxCount, _rollStopIndex) = (maxCount, -1);
        _rollCurIndex = _rollNextIndex = Math.Max(0, LoopListView.CurSnapNearestItemIndex);
    }

    /// <summary>Rolls on to this entry. The function is called once.</summary>
    public void SetRollStopIndex(int index, ScriptFunction? call)
    {
        _rollStopIndex = index;
        _callBackListener.AddLua(CallBackType.RollStopIndexEndCall, InstanceId, call);
    }

    protected override void OnFrame()
    {
        if (!_initSuccess || ScrollListType != ScrollType.Roll || _rollListMaxCount < 1 || _rollCurIndex != _rollNextIndex)
            return;
        int entry = (_rollCurIndex % _rollListMaxCount + _rollListMaxCount) % _rollListMaxCount;
        if (_rollStopIndex != entry)
        {
            _rollNextIndex = _rollCurIndex + 1;
            LoopListView.SetSnapTargetItemIndex(_rollNextIndex);
        }
        else if (_callBackListener.HasCallBack(CallBackType.RollStopIndexEndCall, InstanceId))
        {
            Tell(CallBackType.RollStopIndexEndCall);
            _callBackListener.RemoveLua(CallBackType.RollStopIndexEndCall);
        }
    }

    protected override void OnLateFrame()
    {
        if (!_initSuccess || ScrollListType != ScrollType.Paging || (!UseScaleSmooth && !UseAlphaSmooth))
            return;
        ListView list = LoopListView;
        list.UpdateAllShownItemSnapData();
        for (int i = 0; i < list.ShownItemCount; i++)
        {
            ListViewItem item = list.GetShownItemByIndex(i)!;
            if (item.Cell?.ContentRootObj is not { } content || !content.Alive())
                continue;
            float weight = Math.Clamp(1f - MathF.Abs(item.DistanceWithViewPortSnapCenter) / SmoothWeight, LeastWeight, 1f);
            if (UseAlphaSmooth)
                content.GetOrAddComponent<CanvasGroup>().Alpha = weight;
            if (UseScaleSmooth)
                content.Transform.LocalScale = new(weight, weight, 1f);
        }
    }

    private void OnSnapNearestChanged(ListView list, ListViewItem item)
    {
        _callBackListener.CallLua(CallBackType.ListPageStartCall, InstanceId, item.ItemIndex, ScriptValue.Host(item.Cell));
        if (ScrollListType == ScrollType.Roll)
            _rollCurIndex = item.ItemIndex;
        _isMovingPage = false;
    }

    private void OnSnapNearestEnd(ListView list, ListViewItem item)
    {
        _callBackListener.CallLua(CallBackType.ListPageEndCall, InstanceId, item.ItemIndex, ScriptValue.Host(item.Cell));
        _isMovingPage = false;
    }

    private void OnBeginDrag()
    {
        if (!_isMovingPage)
        {
            Tell(CallBackType.ListBeginDragCall);
            m_IsDrag = true;
            _curShowItemIndex = LoopListView.CurSnapNearestItemIndex;
        }
        _mousePos = Platform.Input.MousePosition;
    }

    private void OnDrag() => Tell(CallBackType.ListDragCall);

    private void OnEndDrag()
    {
        if (_isForceMove)
        {
            ResetForceMove();
            m_IsDrag = false;
            return;
        }
        if (!_isMovingPage)
        {
            Tell(CallBackType.ListEndDragCall);
            m_IsDrag = false;
        }
        Vector2 moved = Platform.Input.MousePosition - _mousePos;
        int axis = LoopListView.IsVertList ? 1 : 0;
        float across = moved[1 - axis], along = moved[axis];
        if (MathF.Abs(across) > DragDis && MathF.Abs(across) > MathF.Abs(along))
            _callBackListener.CallLua(CallBackType.ListDragMoveCall, InstanceId, across > 0f ? -1 : 1);
        TurnPage(along);
        TellEdge();
    }

    /// <summary>A short drag turns the page too.</summary>
    private void TurnPage(float along)
    {
        if (ScrollListType != ScrollType.Paging || LoopListView.CurSnapNearestItemIndex != _curShowItemIndex || MathF.Abs(along) <= DragDis)
            return;
        int last = GetCount() - 1;
        bool isForward = (LoopListView.ArrangeType is ListDirection.TopToBottom or ListDirection.RightToLeft) == (along > 0f);
        OnPageChanage(!isForward ? Math.Max(0, _curShowItemIndex - 1) : last < 0 ? _curShowItemIndex + 1 : Math.Min(_curShowItemIndex + 1, last));
    }

    /// <summary>Pulls past the ends.</summary>
    private void TellEdge()
    {
        if (ScrollRect is not { } scroll)
            return;
        if (LoopListView.IsVertList)
        {
            // A short list has no position: only the pull itself tells the end.
            bool isFull = IsContentFull();
            float place = isFull ? scroll.VerticalNormalizedPosition : scroll.Content?.AnchoredPosition.Y > 0f ? 0f : 1f;
            if (place < 0f || (place == 0f && !isFull))
                Tell(CallBackType.ListDragOverBottomCall);
            else if (place >= 1f)
                Tell(CallBackType.ListDragOverTopCall);
            return;
        }
        float horizontal = scroll.HorizontalNormalizedPosition;
        if (horizontal < 0f)
            Tell(CallBackType.ListDragOverLeftCall);
        else if (horizontal > 1f)
            Tell(CallBackType.ListDragOverRightCall);
    }
}
