/*
 * Holds an on or off state and shows it through the alpha of Mark. Clicks, IsOn and
 * SetWithoutTelling all end in Switch, which asks the group before switching off and has it switch
 * the others off after switching on. The toggle is a member of its group only while it runs, so
 * before that its state changes without the group's say.
 */
namespace Ombrel.Engine;

/// <summary>An on and off switch; in a group, switching one on switches the others off.</summary>
public class Toggle : Selectable, IPointerClick
{
    private bool _isOn;
    private ToggleGroup? _group;

    /// <summary>Called with the new state; setting it replaces all listeners.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>Seen only while the toggle is on.</summary>
    [Stored]
    public Graphic? Mark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    [Stored]
    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group == value)
                return;
            if (_group.Alive())
                _group.Remove(this);
            // A toggle that is not running yet joins later, in OnRunningChanged.
            _group = value;
            if (IsRunning && value.Alive())
                value.Add(this);
        }
    }

    [Stored]
    public bool IsOn
    {
        get => _isOn;
        set => Switch(value, tell: true);
    }

    public void SetWithoutTelling(bool on) => Switch(on, tell: false);

    public virtual void OnPointerClick(PointerData e)
    {
        if (e.Button == PointerButton.Left && IsInteractable)
            IsOn = !IsOn;
    }

    private void Switch(bool on, bool tell)
    {
        if (_isOn == on)
            return;
        // The group refuses when this is its last lit toggle and it does not allow none.
        if (!on && IsRunning && _group.Alive() && _group.Needs(this))
            return;
        // Must be set before the others are switched off: each of them asks Needs, which lets it
        // go only because this one is already on.
        _isOn = on;
        ShowMark();
        if (on && IsRunning && _group.Alive())
            _group.SwitchOthersOff(this, tell);
        if (tell)
            Changed?.Invoke(on);
    }

    private void ShowMark()
    {
        if (Mark.Alive())
            Mark.Tint = Mark.Tint.WithAlpha(_isOn ? 1f : 0f);
    }

    private protected override void OnRunningChanged(bool running)
    {
        base.OnRunningChanged(running);
        ShowMark();
        if (!_group.Alive())
            return;
        if (running)
            _group.Add(this);
        else
            _group.Remove(this);
    }
}
