/*
 * Animates interface elements and bare numbers by giving Tweens a way to read the present value, a
 * way to write it, an end and a duration. Tweens on an element name that element as their target.
 * Bare numbers have no element, so they live in two static dictionaries under an id that the
 * caller picks: To and ToVector3 fill an entry, the tween rewrites it, and the getters read it
 * back.
 */
using System.Globalization;
using System.Numerics;

// Interface elements, and numbers that the scripts read themselves.
public static partial class Tween
{
    // An entry outlives its tween, so that the scripts can read the end.
    private static readonly Dictionary<int, float> tweenValueDic = [];
    private static readonly Dictionary<int, Vector3> tweenVector3ValueDic = [];

    public static TweenHandle TweenAnchorMove(RectTransform panel, Vector2 end, float duration) =>
        Tweens.AnchorMove(panel, end, duration);

    /// <summary>
    /// The node must be a RectTransform; another kind of Transform makes the cast throw.
    /// </summary>
    public static TweenHandle TweenResize(Transform node, Vector2 end, float duration) =>
        Tweens.Resize((RectTransform)node, end, duration);

    public static TweenHandle TweenColor(Graphic graphic, Color end, float duration) =>
        Tweens.Value(() => graphic.Color, color => graphic.Color = color, end, duration).SetTarget(graphic);

    /// <summary>
    /// Red, green and blue of the end are taken at the time of the call, yet all four channels are
    /// animated. A fade to 0 from (1, 0.5, 0.5, 1) heads for (1, 0.5, 0.5, 0).
    /// </summary>
    public static TweenHandle TweenFadeImage(Graphic graphic, float end, float duration) =>
        TweenColor(graphic, graphic.Color.WithAlpha(end), duration);

    public static TweenHandle TweenFill(Image image, float end, float duration) =>
        Tweens.Value(() => image.FillAmount, amount => image.FillAmount = amount, end, duration).SetTarget(image);

    public static TweenHandle TweenImageFillAmount(Image image, float end, float duration) => TweenFill(image, end, duration);

    /// <summary>Counts from the number that the text shows.</summary>
    public static TweenHandle TweenIntNum(Label text, int end, float duration) => Tweens.Value(
        () => int.Parse(text.Text, CultureInfo.InvariantCulture),
        number => text.Text = number.ToString(CultureInfo.InvariantCulture),
        end, duration).SetTarget(text);

    /// <summary>
    /// The text must hold a plain whole number whenever it is read: an empty text or "1,000" makes
    /// int.Parse throw.
    /// </summary>
    public static TweenHandle TweenCustomIntNum(CustomFont text, int end, float duration) => Tweens.Value(
        () => int.Parse(text.text, CultureInfo.InvariantCulture),
        number => text.text = number.ToString(CultureInfo.InvariantCulture),
        end, duration).SetTarget(text);

    /// <summary>
    /// The invariant culture takes the comma for a group sign, so "1.5" is read as 1.5 but "1,5" as
    /// 15.
    /// </summary>
    public static TweenHandle TweenFloatNum(Label text, float end, float duration) => Tweens.Value(
        () => float.Parse(text.Text, CultureInfo.InvariantCulture),
        number => text.Text = number.ToString(CultureInfo.InvariantCulture),
        end, duration).SetTarget(text);

    public static TweenHandle TweenText(Label text, string end, float duration) =>
        Tweens.Value(() => text.Text, shown => text.Text = shown, end, duration).SetTarget(text);

    public static TweenHandle To(float start, float end, float duration, int id)
    {
        // Must come before the tween, whose reader looks the id up. It also makes the start
        // readable at once, and replaces what an earlier tween left under this id.
        tweenValueDic[id] = start;
        return Tweens.Value(() => tweenValueDic[id], value => tweenValueDic[id] = value, end, duration);
    }

    public static TweenHandle ToVector3(Vector3 start, Vector3 end, float duration, int id)
    {
        tweenVector3ValueDic[id] = start;
        return Tweens.Value(() => tweenVector3ValueDic[id], value => tweenVector3ValueDic[id] = value, end, duration);
    }

    /// <summary>
    /// Throws for an id that To was never given; ids of ToVector3 are kept apart and don't count
    /// here.
    /// </summary>
    public static float GetTweenToValue(int id) => tweenValueDic[id];

    public static Vector3 GetTweenToVector3Value(int id) => tweenVector3ValueDic[id];
}
