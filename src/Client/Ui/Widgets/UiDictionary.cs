namespace ClientOnly.UI;

/// <summary>Gives the scripts the widgets of a part of the interface by name or number.</summary>
public sealed class UiDictionary : Component
{
    private readonly WidgetCache _cache = new();

    [Stored] private MyDictionary _dict = new();

    [Stored] private IntDictionary _idDict = new();

    /// <summary>The first object of a name stays.</summary>
    public void AddValue(string key, SceneObject value) => WidgetCache.Add(_dict, key, value);

    internal void AddValue(int key, SceneObject value) => WidgetCache.Add(_idDict, key, value);

    public void RemoveValue(string key) => _dict.Remove(key);

    public SceneObject? Get(string key) => WidgetCache.Find(_dict, key);

    public SceneObject? Get(int key) => WidgetCache.Find(_idDict, key);

    public Component? Get(string key, string TypeName) => WidgetCache.Refuse(key, TypeName);

    public Component? Get(string key, Type comType) => _cache.Get(_dict, key, comType);

    /// <param name="typeName">A <see cref="UIComType"/>.</param>
    public Component? Get(int key, int typeName) => _cache.Get(_idDict, key, typeName);

    public T? Get<T>(string key) where T : class => Get(key)?.GetComponent<T>();

    public void SetActive(bool isShow)
    {
        if (!SceneObject.Alive())
            return;
        SceneObject.SetActive(isShow);
        if (!isShow)
            FinishAllPreprocessAsset();
    }

    /// <summary>Forgets the names; the numbers stay.</summary>
    public void Clear() => _dict.Clear();

    public SceneObject GetGameObject() => SceneObject;

    /// <summary>Nobody needs to wait for the pictures below any longer.</summary>
    public void FinishAllPreprocessAsset()
    {
        foreach (UiImage image in SceneObject.GetComponentsInChildren<UiImage>(includeInactive: true))
        {
            if (image.DynamicLoad)
                image.m_PreprocessFinishCallBack?.Invoke(image.SceneObject);
        }
        foreach (UiRawImage image in SceneObject.GetComponentsInChildren<UiRawImage>(includeInactive: true))
        {
            if (image.DynamicLoad)
                image.m_PreprocessFinishCallBack?.Invoke(image.SceneObject);
        }
    }

    protected override void OnDisabled() => FinishAllPreprocessAsset();
}
