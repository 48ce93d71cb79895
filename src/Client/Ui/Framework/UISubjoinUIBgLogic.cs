namespace ClientOnly.UI;

/// <summary>The dimmed picture behind a panel. It takes the clicks that miss the panel.</summary>
public sealed class UISubjoinUIBgLogic : UISubjoinLogicBase
{
    private const int DepthBelowPanel = 9;
    private const float FadeSeconds = 0.3f;

    private UiButton? _button;
    private UiText? _hintText;

    /// <summary>Up to 255.</summary>
    private float _maxMaskAlpha;

    public override void Create(int id)
    {
        _button = GetComponent<UiButton>();
        _hintText = SceneObject.GetComponentInChildren<UiText>(includeInactive: true);
        _hintText?.SetText("");
    }

    public void Init(Transform targetUI, int sortingOrder, string layerName, int maskAlpha)
    {
        _maxMaskAlpha = maskAlpha;
        int place = targetUI.SiblingIndex;
        PlaceBelow(targetUI.Parent);
        Transform.SetSiblingIndex(place);
        UpdateLayer(sortingOrder, layerName);
        _button ??= SceneObject.GetOrAddComponent<UiButton>();
        UIBase.SetSize(GameGlobalSetting.DesignWidth, GameGlobalSetting.DesignHeight);
        CoverScreen();
        SceneObject.SetLayerOfTree(targetUI.SceneObject.Layer);
    }

    public void UpdateLayer(int sortingOrder, string layerName)
    {
        Canvas canvas = SceneObject.GetOrAddComponent<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder, canvas.SortingLayerName) = (true, sortingOrder - DepthBelowPanel, layerName);
    }

    public void Show(bool useFade)
    {
        float alpha = _maxMaskAlpha / 255f;
        UiImage surface = SceneObject.GetOrAddComponent<UiImage>();
        surface.Color = Color.Black.WithAlpha(useFade ? 0f : alpha);
        SetActive(true);
        if (useFade)
            surface.CrossFadeAlpha(alpha, FadeSeconds, ignoreTimeScale: false);
    }

    public void InitText(string hintTextId, bool show, float x, float y, float z)
    {
        if (_hintText == null)
            return;
        if (!show)
        {
            _hintText.SetText("");
            return;
        }
        _hintText.SetLocalizationText(hintTextId);
        _hintText.Transform.LocalPosition = new(x, y, z);
    }

    public void SetBackgrounpOnClick(Action call) => _button?.SetClickListener(call);

    protected override void OnEnabled()
    {
        Platform.Window.Resized += CoverScreen;
        CoverScreen();
    }

    protected override void OnDisabled() => Platform.Window.Resized -= CoverScreen;

    private void CoverScreen()
    {
        float factor = ScreenCover.Factor(GameGlobalSetting.DesignWidth, GameGlobalSetting.DesignHeight);
        UIBase.SetScale(factor, factor, 1f);
    }
}
