using System.Collections;
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// Plays how panels come and go. All but the animator's states stop with the next one and with the panel's routines, and then
/// tell nobody.
/// </summary>
public sealed class UiPanelAnimtion
{
    /// <summary>Wide enough to be out of view.</summary>
    private const float Outside = 1500f;

    private const float Seconds = 0.2f, SettleSeconds = 0.1f;
    private const float Overshoot = 1.1f;

    private Routine? _movement;

    /// <summary>To which <see cref="LessenOut"/> has shrunk the panel, perhaps only part of the way.</summary>
    internal Vector3 ShrunkScale { get; private set; }

    public void PlayAnim(UiPanel panel, PanelAnimtionType type, Action? callBack, string? stateName)
    {
        _movement?.Stop();
        switch (type)
        {
            case PanelAnimtionType.Animtor:
                UseAnimtor(panel, stateName ?? "", callBack);
                break;
            case PanelAnimtionType.LeftIn:
                LeftIn(panel, callBack);
                break;
            case PanelAnimtionType.RightOut:
                RightOut(panel, callBack);
                break;
            case PanelAnimtionType.RightIn:
                RightIn(panel, callBack);
                break;
            case PanelAnimtionType.LeftOut:
                LeftOut(panel, callBack);
                break;
            case PanelAnimtionType.Magnify:
                MagnifyIn(panel, callBack);
                break;
            case PanelAnimtionType.Lessen:
                LessenOut(panel, callBack);
                break;
            default:
                panel.UIBase.SetAnchoredPositionXYZ(0f, 0f, 0f);
                callBack?.Invoke();
                break;
        }
    }

    public void UseAnimtor(UiPanel panel, string stateName, Action? callBack)
    {
        // A new panel waits out of view, and not every animation moves it.
        panel.UIBase.SetAnchoredPositionXYZ(0f, 0f, 0f);
        panel.UIBase.OpenUIAnimtion(stateName, 1f, autoStop: true, null, callBack);
    }

    public void LeftIn(UiPanel panel, Action? callBack) => Slide(panel, -Outside, 0f, 0f, callBack);

    public void RightIn(UiPanel panel, Action? callBack) => Slide(panel, Outside, 0f, 0f, callBack);

    public void RightOut(UiPanel panel, Action? callBack) => Slide(panel, 0f, Outside, panel.UIBase.GetAnchoredPositionY(), callBack);

    public void LeftOut(UiPanel panel, Action? callBack) => Slide(panel, 0f, -Outside, panel.UIBase.GetAnchoredPositionY(), callBack);

    public void MagnifyIn(UiPanel panel, Action? callBack)
    {
        void Scale(float value) => panel.Transform.LocalScale = new Vector3(value);
        panel.UIBase.SetAnchoredPositionXYZ(0f, 0f, 0f);
        _movement = panel.StartRoutine(SmoothValue(0f, Overshoot, Seconds, Scale,
            () => _movement = panel.StartRoutine(SmoothValue(Overshoot, 1f, SettleSeconds, Scale, callBack))));
    }

    public void LessenOut(UiPanel panel, Action? callBack) =>
        _movement = panel.StartRoutine(SmoothValue(1f, 0f, Seconds, value => panel.Transform.LocalScale = ShrunkScale = new Vector3(value), callBack));

    public IEnumerator SmoothValue(float startVal, float endVal, float duration, Action<float>? update, Action? end)
    {
        for (float elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.DeltaTime;
            update?.Invoke(float.Lerp(startVal, endVal, Math.Clamp(elapsed / duration, 0f, 1f)));
            yield return Wait.EndOfFrame;
        }
        end?.Invoke();
    }

    private void Slide(UiPanel panel, float from, float to, float y, Action? callBack)
    {
        panel.UIBase.SetAnchoredPositionXY(from, y);
        _movement = panel.StartRoutine(SmoothValue(from, to, Seconds, x => panel.UIBase.SetAnchoredPositionXY(x, y), callBack));
    }
}
