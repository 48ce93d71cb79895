/*
 * Counts a number in a label towards a target, one step a frame. NumberUpAnimation stores the
 * start, the target, the texts around the number and a fixed step; OnFrame then shows the number
 * and moves it on until the target is reached, when it sets _numUpdate back to None and stops
 * writing. _oldNum is the running value, so SetNewNum can start from it without being told where
 * the last count ended.
 */
using System.Globalization;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Counts the number in a text up or down.</summary>
public sealed class TextAnimation : Component
{
    public enum NumUpdate
    {
        Increase,
        Decrease,
        None,
    }

    public enum TextEffect
    {
        None,
        ScaleJump,
    }

    private const float LeastChange = 0.01f, JumpScale = 1.5f;
    private const string WholeNumber = "F0";

    private NumUpdate _numUpdate = NumUpdate.None;
    private float _oldNum, _targetNum, _deltaNum;
    private string _format = "", _prefix = "", _preText = "", _aftText = "";

    [Stored] public Label? m_text { get; set; }

    /// <summary>Shows whether the number rises or falls.</summary>
    [Stored] public bool 根据变化显示符号 { get; set; }

    [Stored] public string Plus { get; set; } = "+";

    [Stored] public string Minus { get; set; } = "-";

    /// <summary>The steps are as large as they must be at the present frame rate.</summary>
    public void NumberUpAnimation(float oldNum, float newNum, float duration, string preText, string aftText, string format, TextEffect effect)
    {
        // Leaves before anything is stored, so a count under way goes on with its old target and
        // texts.
        if (MathF.Abs(oldNum - newNum) < LeastChange)
            return;
        (_oldNum, _targetNum, _format) = (oldNum, newNum, format);
        (_preText, _aftText) = (preText, aftText);
        // From 0 to 100 in 2 seconds, with frames of 0.02 seconds, the step is 100 * 0.02 / 2 = 1.
        // Without a duration or frame time the step is the whole difference.
        _deltaNum = (newNum - oldNum) * (duration > 0f && Clock.DeltaTime > 0f ? Clock.DeltaTime / duration : 1f);
        _numUpdate = oldNum < newNum ? NumUpdate.Increase : NumUpdate.Decrease;
        // The jump takes a third of the duration to grow and, through the second loop, another
        // third to shrink back.
        ShowTextEffect(effect, duration / 3f);
    }

    /// <summary>Counts on from the number that is shown.</summary>
    /// <param name="format">Stands before the number.</param>
    public void SetNewNum(float newNum, float duration, string format) =>
        NumberUpAnimation(_oldNum, newNum, duration, format, "", WholeNumber, TextEffect.None);

    public void SetPrefix(string prefix) => _prefix = prefix;

    public void ShowTextEffect(TextEffect effect, float duration)
    {
        if (effect == TextEffect.ScaleJump && m_text.Alive())
            Tweens.Scale(m_text.Transform, new Vector3(JumpScale), duration).SetLoops(2, LoopKind.Yoyo);
    }

    protected override void OnEnabled()
    {
        Transform.LocalScale = Vector3.One;
        // A prefix doesn't outlast being disabled, so SetPrefix has to come after enabling.
        _prefix = "";
    }

    protected override void OnFrame()
    {
        if (_numUpdate == NumUpdate.None || !m_text.Alive())
            return;
        bool rises = _numUpdate == NumUpdate.Increase;
        string sign = !根据变化显示符号 ? "" : rises ? Plus : Minus;
        bool isUnderWay = rises ? _oldNum < _targetNum : _oldNum > _targetNum;
        // Once the running value reaches or passes the target, the target itself is shown, so the
        // count never overshoots: 0 to 1 in steps of 0.4 shows 0, 0.4, 0.8 and 1.
        float shown = isUnderWay ? _oldNum : _targetNum;
        if (isUnderWay)
            _oldNum += _deltaNum;
        else
            (_oldNum, _numUpdate) = (_targetNum, NumUpdate.None);
        m_text.Text = _preText + _prefix + sign + shown.ToString(_format, CultureInfo.InvariantCulture) + _aftText;
    }
}
