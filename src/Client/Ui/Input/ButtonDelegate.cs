using System.Numerics;

/// <summary>Tells of presses, clicks and long presses on its object, which shrinks a little under the finger.</summary>
public sealed class ButtonDelegate : Component, IPointerPress, IPointerRelease, IPointerExit
{
    private const float LongPress = 0.5f;
    private const float PressedSize = 0.95f;

    private float _timer;
    private bool _onPress, _onLongPress;

    public Action<Transform>? OnButtonDown { get; set; }

    public Action<Transform>? OnButtonUp { get; set; }

    /// <summary>The finger has left it.</summary>
    public Action<Transform>? OnOutOfButton { get; set; }

    /// <summary>After a short press.</summary>
    public Action<Transform>? OnClick { get; set; }

    /// <summary>While the finger is still down.</summary>
    public Action<Transform>? OnLongPress { get; set; }

    public void OnPointerPress(PointerData e)
    {
        (_timer, _onPress, _onLongPress) = (0f, true, false);
        Transform.LocalScale = new Vector3(PressedSize);
        OnButtonDown?.Invoke(Transform);
    }

    public void OnPointerRelease(PointerData e)
    {
        Transform.LocalScale = Vector3.One;
        if (!_onPress)
            return;
        _onPress = false;
        OnButtonUp?.Invoke(Transform);
        if (_timer < LongPress)
            OnClick?.Invoke(Transform);
    }

    public void OnPointerExit(PointerData e)
    {
        Transform.LocalScale = Vector3.One;
        if (!_onPress)
            return;
        _onPress = false;
        OnOutOfButton?.Invoke(Transform);
    }

    protected override void OnFrame()
    {
        if (!_onPress || _onLongPress)
            return;
        _timer += Clock.DeltaTime;
        if (_timer < LongPress)
            return;
        _onLongPress = true;
        OnLongPress?.Invoke(Transform);
    }
}
