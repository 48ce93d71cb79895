namespace ClientOnly.UI;

// What stands on the panel.
public sealed partial class UiPanel
{
    /// <summary>The first object of a name stays.</summary>
    public void AddValue(string key, SceneObject value) => WidgetCache.Add(Dict, key, value);

    public void AddValue(int key, SceneObject value) => WidgetCache.Add(IdDict, key, value);

    public void RemoveValue(string key) => Dict.Remove(key);

    public SceneObject? Get(string key) => _cache.Get(Dict, key);

    public SceneObject? Get(int key) => WidgetCache.Find(IdDict, key);

    public Component? Get(string key, string TypeName) => WidgetCache.Refuse(key, TypeName);

    public Component? Get(string key, Type comType) => _cache.Get(Dict, key, comType);

    /// <param name="typeName">A <see cref="UIComType"/>.</param>
    public Component? Get(int key, int typeName) => _cache.Get(IdDict, key, typeName);

    public T? Get<T>(string key) where T : class => WidgetCache.Find(Dict, key)?.GetComponent<T>();

    public LayoutController[] LayoutControllers => field ??= [.. SceneObject.GetComponentsInChildren<LayoutController>()];

    /// <summary>Lays out everything on it at once.</summary>
    public void RefreshLayout() => CanvasLayout.Rebuild(RectTransform);

    /// <summary>Warns of texts that no other language will ever replace.</summary>
    public void CheckLocalization()
    {
        foreach (UiText text in SceneObject.GetComponentsInChildren<UiText>(includeInactive: true))
            text.CheckLocalization();
    }

    /// <summary>The scripts hear nothing more of its buttons.</summary>
    public void ClearAllEventTrigger()
    {
        foreach (UiButton button in SceneObject.GetComponentsInChildren<UiButton>())
            button.GetComponent<UiEventTrigger>()?.Clean();
        _callBackListener.RemoveLua(CallBackType.UIBackGroupClick);
    }

    public void ClearAllDynamicLoadImage()
    {
        foreach (UiImage image in SceneObject.GetComponentsInChildren<UiImage>())
            image.ClearDynamicLoadImage();
        foreach (UiRawImage image in SceneObject.GetComponentsInChildren<UiRawImage>())
            image.ClearDynamicLoadImage();
    }
}
