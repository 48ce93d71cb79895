/*
 * Keeps a number between two limits and maps it to the 0 to 1 Position that presses and drags work
 * with. Setting the value or a limit notes the old Value, stores the new number and ends in
 * Report, which redraws and may call Changed. Until the slider runs, the raw number is stored and
 * only clamped on reading.
 */
namespace Ombrel.Engine;

/// <summary>A value between two limits, shown by a handle and a filled part; either may be missing.</summary>
public class Slider : SlideControl
{
    private const float KeyStep = 0.1f;

    private float _value;

    /// <summary>Called with the new value; setting it replaces all listeners.</summary>
    public Action<float>? Changed { get; set; }

    [Stored]
    public RectTransform? FillRect
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    [Stored]
    public float MinValue
    {
        get;
        set => Limit(ref field, value);
    }

    [Stored]
    public float MaxValue
    {
        get;
        set => Limit(ref field, value);
    } = 1f;

    [Stored] public bool WholeNumbers { get; set; }

    [Stored]
    public float Value
    {
        get => Within(_value);
        set => Set(value, tell: true);
    }

    public void SetWithoutTelling(float value) => Set(value, tell: false);

    private protected override float Position
    {
        get => MaxValue > MinValue ? (Value - MinValue) / (MaxValue - MinValue) : 0f;
        set => Value = MinValue + (MaxValue - MinValue) * value;
    }

    /// <summary>
    /// A key moves by a tenth of the range, 5 for limits of 0 and 50, or by 1 with whole numbers.
    /// </summary>
    private protected override void Step(float direction) =>
        Value += direction * (WholeNumbers ? 1f : (MaxValue - MinValue) * KeyStep);

    private void Set(float value, bool tell)
    {
        float old = Value;
        // A template may name the value before its limits.
        _value = IsRunning ? Within(value) : value;
        Report(old, tell);
    }

    private void Limit(ref float limit, float value)
    {
        // Read before the limit changes, because Value is clamped on reading and would already
        // give the new result afterwards.
        float old = Value;
        limit = value;
        if (IsRunning)
            _value = Within(_value);
        Report(old, tell: true);
    }

    private void Report(float old, bool tell)
    {
        Show();
        if (tell && Value != old)
            Changed?.Invoke(Value);
    }

    private float Within(float value)
    {
        // Math.Clamp throws when the lower limit is above the upper one; with crossed limits the
        // result is MinValue.
        value = Math.Clamp(value, MinValue, Math.Max(MinValue, MaxValue));
        return WholeNumbers ? MathF.Round(value) : value;
    }

    private protected override void Show()
    {
        float at = Position;
        Span(HandleRect, Axis, at, at, IsReversed);
        if (!FillRect.Alive())
            return;
        // A filled image shows the share through its own amount, so its anchors are left alone.
        if (FillRect.SceneObject.GetComponent<Image>() is { Mode: ImageMode.Filled } image)
            image.FillAmount = at;
        else
            Span(FillRect, Axis, 0f, at, IsReversed);
    }
}
