using System.Numerics;

namespace ClientOnly.UI;

// Its place before and behind the other panels.
public sealed partial class UiPanel
{
    private const int DepthFactor = 20, UIGroupFactor = 1000;

    /// <summary>The sorting orders of what stands on it, as its template has them. Things of one name share one.</summary>
    private readonly Dictionary<(Type Kind, string Name), int> _authoredOrders = [];

    private Canvas _canvas = null!;
    private string _layerName = "";

    /// <summary>What has a sorting order of its own moves along with the panel.</summary>
    [Stored] public bool AutoDepthChanged { get; set; } = true;

    /// <summary>As the template has it.</summary>
    public int OriginalDepth { get; set; }

    public int Depth => _canvas.SortingOrder;

    public override void OnDepthChanged(int uiGroupDepth, int depthInUIGroup) =>
        RefreshChildDepth(uiGroupDepth * UIGroupFactor + depthInUIGroup * DepthFactor);

    public void SetSortingGroup(string layerName, int order)
    {
        _layerName = layerName;
        _canvas.OverrideSorting = true;
        RefreshChildDepth(order);
    }

    public void FindNeedRefreshDepthChild()
    {
        if (!AutoDepthChanged)
            return;
        foreach (SortedItem item in SortedItem.Below(SceneObject))
        {
            if (item.Item != _canvas)
                _authoredOrders.TryAdd((item.Item.GetType(), item.Item.Name), item.Order);
        }
    }

    public void RefreshChildDepth(int baseDepth)
    {
        (_canvas.SortingOrder, _canvas.SortingLayerName) = (baseDepth, _layerName);
        if (ShowBgMask)
        {
            if (_uiBackgroundMask.Alive())
                _uiBackgroundMask.UpdateLayer(baseDepth, _layerName);
            else
                AddFullScreenBgMask();
        }
        if (AutoDepthChanged)
        {
            foreach (SortedItem item in SortedItem.Below(SceneObject))
            {
                if (item.Item != _canvas && _authoredOrders.TryGetValue((item.Item.GetType(), item.Item.Name), out int order))
                    item.Sort(baseDepth + order, _layerName);
            }
        }
        _callBackListener.CallLua(CallBackType.UIDepthChanged, InstanceId);
    }

    /// <summary>Fills its parent but for the strip of the notch.</summary>
    public void AdaptiveNotchFit()
    {
        RectTransform.Pivot = RectTransform.AnchorMin = Vector2.Zero;
        RectTransform.AnchorMax = new(1f, 1f - GameGlobalSetting.OffsetHeight / GameGlobalSetting.DesignHeight);
        RectTransform.SizeDelta = Vector2.Zero;
    }

    private void InitCanvas()
    {
        _canvas = SceneObject.GetOrAddComponent<Canvas>();
        _canvas.OverrideSorting = true;
        _canvas.TakesPointers = AddGraphicRaycaster;
        OriginalDepth = _canvas.SortingOrder;
        _canvas.SortingLayerName = _layerName = Layers.ToString();
        FindNeedRefreshDepthChild();
    }
}
