using System.Collections;

namespace ClientOnly.UI;

/// <summary>A slider that tells the scripts of changes and drags, and can glide to a value.</summary>
public sealed class UiSlider : Slider, IUiBase, IDragBegin, IDragEnd
{
    private readonly CallBackListener _callBackListener = new();
    private Routine? _glide;

    /// <summary>Heard at every change, once there is a listener for changes.</summary>
    [Stored] public int SoundId { get; set; }

    public UiBase UIBase => SceneObject.GetOrAddComponent<UiBase>();

    public void onChangeListener(ScriptFunction? call) => Changed = value =>
    {
        PlayUISound();
        call?.CallBack(value);
    };

    public void onBeginDragListener(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.SliderBeginDragCall, InstanceId, call);

    public void onEndDragListener(ScriptFunction? call) => _callBackListener.AddLua(CallBackType.SliderEndDragCall, InstanceId, call);

    public void SetValue(float value) => Value = value;

    public float GetValue() => Value;

    public void SetMaxValue(float value) => MaxValue = value;

    public void SetMinValue(float value) => MinValue = value;

    public RectTransform? GetHandle() => HandleRect;

    public UiImage? GetFillRectImg() => FillRect?.GetComponent<UiImage>();

    public void PlayUISound() => UIFramework.AssetBridge?.PlayUISound(SoundId);

    /// <summary>Replaces a glide that is under way; its end isn't reported then.</summary>
    public void DoValue(float toVal, float duration, ScriptFunction? updateCall = null, ScriptFunction? endCall = null)
    {
        if (!SceneObject.ActiveInHierarchy)
            return;
        StopValue();
        _glide = StartRoutine(Glide(toVal, duration, updateCall, endCall));
    }

    public void StopValue() => _glide?.Stop();

    public void OnDragBegin(PointerData e) => _callBackListener.CallLua(CallBackType.SliderBeginDragCall, InstanceId);

    public void OnDragEnd(PointerData e) => _callBackListener.CallLua(CallBackType.SliderEndDragCall, InstanceId);

    protected override void OnDestroyed() => _callBackListener.Release();

    private IEnumerator Glide(float toVal, float duration, ScriptFunction? updateCall, ScriptFunction? endCall)
    {
        float start = Value;
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            Value = float.Lerp(start, toVal, Math.Clamp(elapsed / duration, 0f, 1f));
            updateCall?.CallBack(Value);
            yield return Wait.EndOfFrame;
        }
        Value = toVal;
        endCall?.CallBack(Value);
    }
}
