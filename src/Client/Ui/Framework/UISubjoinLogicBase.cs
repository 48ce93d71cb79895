namespace ClientOnly.UI;

/// <summary>A lent piece of interface that scripts treat like any widget.</summary>
public class UISubjoinLogicBase : IUISubjoinLogic, IUiBase
{
    private UiDictionary? _dict;
    private UiBase? _uiBase;

    /// <summary>Kept for the scripts.</summary>
    public int Id { get; set; }

    public UiBase UIBase => _uiBase ??= SceneObject.GetOrAddComponent<UiBase>();

    /// <summary>Its named parts, if it has any.</summary>
    public UiDictionary? Dict => _dict ??= GetComponent<UiDictionary>();

    public SceneObject? Get(string name) => Dict?.Get(name);

    public Component? Get(string name, string typeName) => Dict?.Get(name, typeName);

    public Component? Get(string name, Type type) => Dict?.Get(name, type);

    /// <param name="type">A <see cref="UIComType"/>.</param>
    public Component? Get(int id, int type) => Dict?.Get(id, type);

    public T? Get<T>(string name) where T : class => Dict?.Get<T>(name);

    public void SetActive(bool isShow) => SceneObject.SetActive(isShow);

    public void SetAnchoredPositionXYZ(float x, float y, float z) => UIBase.SetAnchoredPositionXYZ(x, y, z);

    /// <summary>Below another object, at its place and in its own size.</summary>
    protected void PlaceBelow(Transform? target)
    {
        Transform.SetParent(target, keepWorldPlacement: false);
        (Transform.LocalPosition, Transform.LocalScale) = (default, System.Numerics.Vector3.One);
    }
}
