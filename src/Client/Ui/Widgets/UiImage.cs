using System.Collections;

namespace ClientOnly.UI;

/// <summary>An image whose sprite, colour, material and filling the scripts change. Without a sprite it isn't seen.</summary>
public sealed partial class UiImage : Image, IUiBase
{
    private readonly CallBackListener _callBackListener = new();
    private readonly MaterialSwap _material;
    private Routine? _tween;

    public UiImage() => _material = new(this);

    /// <summary>Kept for the scripts.</summary>
    [Stored] public bool IgnoreAutoAtlas { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    /// <summary>The alpha stays 0 as long as there is no sprite.</summary>
    public void SetAlpha(float alpha) => Color = Color.WithAlpha(Sprite == null ? 0f : alpha);

    public void SetColor(float r, float g, float b, float a) => Color = new(r, g, b, a);

    public void SetColor(Color color) => Color = color;

    public void SetColor(string colorStr) => Color = ColorText.Parse(colorStr);

    public string GetColorString() => ColorText.Of(Color);

    public string GetColorString(Color color) => ColorText.Of(color);

    public void SetCanvasGroupAlpha(float endValue)
    {
        if (SceneObject.Alive())
            SceneObject.GetOrAddComponent<CanvasGroup>().Alpha = endValue;
    }

    public void SetMaterial(string? materialsAsset, ScriptFunction? callBack = null, float restoreTime = -1f, bool isLocalized = false)
    {
        if (callBack != null && !string.IsNullOrEmpty(materialsAsset))
            _callBackListener.AddLua(CallBackType.LoadMaterialCall, InstanceId, callBack);
        _material.Set(materialsAsset, () => _callBackListener.CallLua(CallBackType.LoadMaterialCall, InstanceId), restoreTime, isLocalized);
    }

    public void RestoreMaterial() => _material.Restore();

    public void SetMaterialParameterFloat(string name, float val) => Material?.SetFloat(name, val);

    public void SetImageNativeSize() => SetNativeSize();

    public void SetRaycastTarget(bool isRaycastTarget) => RaycastTarget = isRaycastTarget;

    public void SetParent(SceneObject? go)
    {
        if (go.Alive() && SceneObject.Alive())
            Transform.SetParent(go.Transform);
    }

    public void SetFillAmount(float value)
    {
        _tween?.Stop();
        if (Mode == ImageMode.Filled)
            FillAmount = value;
    }

    public void DoFillAmount(float toVal, float duration, ScriptFunction? updateCall = null, ScriptFunction? endCall = null)
    {
        if (!SceneObject.ActiveInHierarchy)
            return;
        _tween?.Stop();
        if (updateCall != null)
            _callBackListener.AddLua(CallBackType.ImageDoFillUpdateCall, InstanceId, updateCall);
        if (endCall != null)
            _callBackListener.AddLua(CallBackType.ImageDoFillEndCall, InstanceId, endCall);
        _tween = StartRoutine(Fill(toVal, duration));
    }

    /// <summary>Changes the colour itself, always in game time.</summary>
    public override void CrossFadeAlpha(float alpha, float seconds, bool ignoreTimeScale)
    {
        if (!SceneObject.ActiveInHierarchy)
            return;
        _tween?.Stop();
        _tween = StartRoutine(Fade(alpha, seconds));
    }

    protected override void OnCreated() => StartDynamicLoadImage();

    protected override void OnEnabled() => StartDynamicLoadImage();

    protected override void OnDisabled()
    {
        m_PreprocessFinishCallBack?.Invoke(SceneObject);
        _callBackListener.Release();
        CancelDownloadImage();
    }

    protected override void OnDestroyed()
    {
        _material.StopRestoring();
        _callBackListener.Release();
        CancelDownloadImage();
        ReleaseBindAsset();
        (Material, Sprite) = (null, null);
    }

    private IEnumerator Fill(float toVal, float duration)
    {
        float start = FillAmount;
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            FillAmount = float.Lerp(start, toVal, Math.Clamp(elapsed / duration, 0f, 1f));
            _callBackListener.CallLua(CallBackType.ImageDoFillUpdateCall, InstanceId, FillAmount);
            yield return Wait.EndOfFrame;
        }
        FillAmount = toVal;
        _callBackListener.CallLua(CallBackType.ImageDoFillEndCall, InstanceId, FillAmount);
    }

    private IEnumerator Fade(float alpha, float duration)
    {
        Color start = Color;
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            Color = start.WithAlpha(float.Lerp(start.A, alpha, Math.Clamp(elapsed / duration, 0f, 1f)));
            yield return Wait.EndOfFrame;
        }
        Color = Color.WithAlpha(alpha);
    }
}
