namespace Ombrel.Engine;

/// <summary>A handle whose length shows how much of something is seen.</summary>
public class Scrollbar : SlideControl
{
    private const float KeyStep = 0.1f;

    private float _value;

    /// <summary>Called with the new value; setting it replaces all listeners.</summary>
    public Action<float>? Changed { get; set; }

    /// <summary>0 to 1.</summary>
    [Stored]
    public float Value
    {
        get => _value;
        set => Set(value, tell: true);
    }

    /// <summary>Length of the handle, 0 to 1.</summary>
    [Stored]
    public float Size
    {
        get;
        set
        {
            value = Math.Clamp(value, 0f, 1f);
            if (field == value)
                return;
            field = value;
            Show();
        }
    } = 0.2f;

    public void SetWithoutTelling(float value) => Set(value, tell: false);

    private protected override float HandleShare => Size;

    private protected override float Position
    {
        get => _value;
        set => Value = value;
    }

    private protected override void Step(float direction) => Value += direction * KeyStep;

    private void Set(float value, bool tell)
    {
        value = Math.Clamp(value, 0f, 1f);
        if (_value == value)
            return;
        _value = value;
        Show();
        if (tell)
            Changed?.Invoke(value);
    }

    private protected override void Show() => Span(HandleRect, Axis, _value * (1f - Size), _value * (1f - Size) + Size, IsReversed);
}
