using System.Collections;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>One row of a list: a button with named widgets in it, which can enter with an animation.</summary>
public sealed class UiItemCell : UiButton
{
    private const string RootName = "m_AnimationRoot";

    private readonly WidgetCache _cache = new();
    private Action? _enterAnimPlayerFinishCall;
    private bool _depthChangedFinish;

    /// <summary>Which of the list's items it shows.</summary>
    public int dataIndex { get; set; }

    [Stored] public ECellType m_CellType { get; set; }

    [Stored] public MyDictionary dict { get; set; } = new();

    [Stored] public IntDictionary IdDict { get; set; } = new();

    /// <summary>Kept for the scripts.</summary>
    public List<UiText> LocalizationTextList { get; } = [];

    /// <summary>What grows and fades with the distance from the middle of a paging list.</summary>
    [Stored] public SceneObject? ContentRootObj { get; set; }

    /// <summary>What the enter animation moves.</summary>
    public RectTransform? AnimationRoot => field.Alive() ? field : field = Transform.Find(RootName) as RectTransform;

    /// <summary>Fits the areas that take clicks to their buttons.</summary>
    public void Init()
    {
        foreach (UiButton button in SceneObject.GetComponentsInChildren<UiButton>(includeInactive: true))
            button.FitClickArea();
    }

    /// <summary>The first object of a name stays.</summary>
    public void AddValue(string key, SceneObject value) => WidgetCache.Add(dict, key, value);

    public void AddValue(int key, SceneObject value) => WidgetCache.Add(IdDict, key, value);

    public void RemoveValue(string key) => dict.Remove(key);

    public SceneObject? Get(string key) => _cache.Get(dict, key);

    public SceneObject? Get(int key) => WidgetCache.Find(IdDict, key);

    public Component? Get(string key, string TypeName) => WidgetCache.Refuse(key, TypeName);

    public Component? Get(string key, Type comType) => _cache.Get(dict, key, comType);

    /// <param name="typeName">A <see cref="UIComType"/>.</param>
    public Component? Get(int key, int typeName) => _cache.Get(IdDict, key, typeName);

    public T? Get<T>(string key) where T : class => WidgetCache.Find(dict, key)?.GetComponent<T>();

    public Vector2 GetSize() => RectTransform.Rect.Size;

    public float GetCellWidth() => UIBase.GetWidth();

    public float GetCellHeight() => UIBase.GetHeight();

    /// <summary>Only presses sound.</summary>
    public override void PlayUISound()
    {
    }

    public void SetCellSizeRefresh() => GetComponent<RefreshSize>()?.RefreshCellSize();

    public void SetHorizontalLayoutGroupAlign(int alignment)
    {
        if (GetComponent<HorizontalLayout>() is { } layout)
            layout.ChildAlignment = (Alignment)alignment;
    }

    public void SetVerticalLayoutGroupAlign(int alignment)
    {
        if (GetComponent<VerticalLayout>() is { } layout)
            layout.ChildAlignment = (Alignment)alignment;
    }

    /// <summary>Sorts everything in the cell with its panel: once for all rows that it will show.</summary>
    public void OnDepthChanged(UiPanel? panel)
    {
        if (_depthChangedFinish)
            return;
        _depthChangedFinish = true;
        if (!panel.Alive())
            return;
        foreach (SortedItem item in SortedItem.Below(SceneObject))
            item.Sort(panel.Depth + item.Order, panel.Layers.ToString());
    }

    /// <summary>Not while the list is being dragged.</summary>
    public override void PointerClick(PointerData e, bool enable)
    {
        if (!IsDragList())
            base.PointerClick(e, enable);
    }

    /// <summary>Not while the list is being dragged.</summary>
    public override void PointerDown(PointerData e, bool enable)
    {
        if (!IsDragList())
            base.PointerDown(e, enable);
    }

    /// <summary>Takes the pose from which it enters.</summary>
    public void InitListCellAnim() => Pose("Init");

    /// <summary>Takes the pose of a cell that has entered.</summary>
    public void ResetListCellAnim() => Pose("Reset");

    /// <param name="secondLayerInterval">Above 0, the cells below the animated part enter after it, each so much later.</param>
    public void PlayListCellAnim(float delay, float secondLayerInterval, Action? finished)
    {
        if (!CanEnter)
            return;
        _enterAnimPlayerFinishCall = finished;
        StartRoutine(PlayEnterAnim(delay, secondLayerInterval));
    }

    public IEnumerator PlayEnterAnim(float delay, float secondLayerInterval)
    {
        if (delay > 0f)
            yield return Wait.Seconds(delay);
        void End()
        {
            if (secondLayerInterval > 0f)
                PlaySecondLayer(secondLayerInterval);
            else
                _enterAnimPlayerFinishCall?.Invoke();
        }
        if (AnimationRoot?.GetComponent<AnimatorHelper>() is { } helper)
            helper.Play("Enter", 1f, autoStop: false, null, End, 0f);
        else if (secondLayerInterval > 0f)
            End();
    }

    internal bool CanEnter => IsRunning && AnimationRoot.Alive();

    /// <summary>Those that enter after the animated part, with their places.</summary>
    internal IEnumerable<(UiItemCell Cell, int Index)> SecondLayer()
    {
        for (int i = 0; i < AnimationRoot?.ChildCount; i++)
        {
            if (AnimationRoot.Child(i).GetComponent<UiItemCell>() is { } cell && cell.AnimationRoot.Alive())
                yield return (cell, i);
        }
    }

    private void Pose(string state)
    {
        StopAllRoutines();
        AnimationRoot?.GetComponent<AnimatorHelper>()?.Play(state, 1f, autoStop: false, null, null, 0f);
    }

    /// <summary>It has entered when all cells that can have.</summary>
    private void PlaySecondLayer(float interval)
    {
        (UiItemCell Cell, int Index)[] cells = SecondLayer().Where(static child => child.Cell.CanEnter && child.Cell.AnimationRoot!.GetComponent<AnimatorHelper>() != null).ToArray();
        int left = cells.Length;
        foreach ((UiItemCell cell, int index) in cells)
        {
            cell.PlayListCellAnim(index * interval, 0f, () =>
            {
                if (--left == 0)
                    _enterAnimPlayerFinishCall?.Invoke();
            });
        }
        if (cells.Length == 0)
            _enterAnimPlayerFinishCall?.Invoke();
    }
}
