namespace ClientOnly.UI;

/// <summary>A button that shows the chosen item; a click slides all items out from behind it.</summary>
public sealed class UiDropdown : Component, IUiBase
{
    /// <summary>Where the items slide to.</summary>
    public enum DropdownDirection
    {
        Top = 1,
        Down = 2,
        Left = 3,
        Right = 4,
    }

    private readonly CallBackListener _callBackListener = new();
    private bool _open;
    private int _index;

    /// <summary>From it further items are made, below <see cref="Content"/>.</summary>
    [Stored] public UiDropdownItem? ItemTemplate { get; set; }

    [Stored] public DropdownDirection Direction { get; set; } = DropdownDirection.Down;

    [Stored] public List<UiDropdownItem> DropdownItems { get; set; } = [];

    /// <summary>Seen while the list is open.</summary>
    [Stored] public UiImage? BackGroup { get; set; }

    [Stored] public UiButton? HeadBtn { get; set; }

    [Stored] public SceneObject? Content { get; set; }

    /// <summary>Seconds that an item is under way.</summary>
    [Stored] public float ItemMoveDuration { get; set; } = 0.2f;

    /// <summary>From one item to the next.</summary>
    [Stored] public float ItemMoveSpacing { get; set; } = 100f;

    /// <summary>Seconds by which an item starts later than the one before.</summary>
    [Stored] public float ItemMoveInterval { get; set; } = 0.1f;

    [Stored] public bool UseSmooth { get; set; } = true;

    /// <summary>The head takes the size of the chosen item's picture.</summary>
    [Stored] public bool HeadBtnNativeSize { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public int Index => _index;

    public int ItemCount => DropdownItems.Count;

    public void SetRefreshDelegate(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.DropdownRefresh, InstanceId, call);

    public void SetLuaClickListener(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.DropdownItemClick, InstanceId, call);

    public void SetLuaDownListener(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.DropdownItemDownClick, InstanceId, call);

    public void SetLuaUpListener(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.DropdownItemUpClick, InstanceId, call);

    /// <summary>Has the scripts fill so many items. Those beyond stay as they are.</summary>
    public void ResetCount(int count)
    {
        for (int i = 0; i < count; i++)
        {
            if ((GetItem(i) ?? CreateItem()) is not { } item)
            {
                Log.Error($"{SceneObject.Path} has {ItemCount} items and no template for more");
                break;
            }
            item.InitItem(this, i);
            _callBackListener.CallLua(CallBackType.DropdownRefresh, InstanceId, ScriptValue.Host(item), i);
        }
        _open = false;
    }

    public void Open()
    {
        foreach (UiDropdownItem item in DropdownItems)
            item.Open(UseSmooth ? ItemMoveDuration : 0f, ItemMoveSpacing, UseSmooth ? ItemMoveInterval : 0f);
        Show(true);
    }

    public void Close()
    {
        foreach (UiDropdownItem item in DropdownItems)
            item.Close(UseSmooth ? ItemMoveDuration : 0f, UseSmooth ? ItemMoveInterval : 0f);
        Show(false);
    }

    /// <summary>Chooses the item and shows it on the head.</summary>
    public void SetTitle(UiDropdownItem item)
    {
        _index = item.Index;
        if (!HeadBtn.Alive())
            return;
        if (item.Icon?.Sprite is { } sprite && HeadBtn.TargetGraphic is Image head)
            head.Sprite = sprite;
        if (HeadBtnNativeSize)
            HeadBtn.ButtonImage?.SetImageNativeSize();
        if (item.Text is { } text)
            HeadBtn.ButtonText?.SetText(text.GetText());
    }

    public void SetTitleIndex(int index)
    {
        if (index < 0 || ItemCount == 0)
            return;
        SetTitle(DropdownItems[index]);
        Close();
    }

    public UiDropdownItem? GetItem(int index) => index >= ItemCount ? null : DropdownItems[index];

    public UiDropdownItem? CreateItem()
    {
        if (!ItemTemplate.Alive())
            return null;
        SceneObject item = ItemTemplate.SceneObject.Clone(Content.Alive() ? Content.Transform : Transform);
        item.Transform.LocalPosition = default;
        UiDropdownItem made = item.GetComponent<UiDropdownItem>()!;
        DropdownItems.Add(made);
        return made;
    }

    public void CellOnClick(int index, UiDropdownItem item)
    {
        _callBackListener.CallLua(CallBackType.DropdownItemClick, InstanceId, index, ScriptValue.Host(item));
        SetTitle(item);
        Close();
    }

    public void CellOnDown(int index, UiDropdownItem item) =>
        _callBackListener.CallLua(CallBackType.DropdownItemDownClick, InstanceId, index, ScriptValue.Host(item));

    public void CellOnUp(int index, UiDropdownItem item) =>
        _callBackListener.CallLua(CallBackType.DropdownItemUpClick, InstanceId, index, ScriptValue.Host(item));

    protected override void OnCreated()
    {
        for (int i = 0; i < ItemCount; i++)
            DropdownItems[i].InitItem(this, i);
        if (ItemCount > 0)
        {
            // One that is awake has its text, perhaps from a script.
            if (DropdownItems[0].Text is { IsRunning: false } text)
                text.Localize();
            SetTitle(DropdownItems[0]);
        }
        HeadBtn?.SetClickListener(() =>
        {
            if (_open)
                Close();
            else
                Open();
        });
    }

    protected override void OnDestroyed() => _callBackListener.Release();

    private void Show(bool isOpen)
    {
        _open = isOpen;
        if (BackGroup.Alive())
            BackGroup.SceneObject.SetActive(isOpen);
    }
}
