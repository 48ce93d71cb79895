/*
 * Keeps the list of running toggles that share one choice. Toggles add and remove themselves, ask
 * Needs before switching off, and call SwitchOthersOff after switching on.
 */
namespace Ombrel.Engine;

/// <summary>Lets only one of its toggles be on.</summary>
public class ToggleGroup : RectComponent
{
    private readonly List<Toggle> _toggles = [];

    /// <summary>The player may switch the last one off.</summary>
    [Stored] public bool AllowsNone { get; set; }

    public Toggle? Active => _toggles.Find(static toggle => toggle.IsOn);

    public void SwitchAllOff()
    {
        bool allowed = AllowsNone;
        // Otherwise Needs would keep the last lit toggle on; the old setting returns after the
        // loop.
        AllowsNone = true;
        for (int i = 0; i < _toggles.Count; i++)
            _toggles[i].IsOn = false;
        AllowsNone = allowed;
    }

    internal void Add(Toggle toggle)
    {
        if (_toggles.Contains(toggle))
            return;
        // Joins the list first, so that Needs finds it lit when the others are switched off.
        _toggles.Add(toggle);
        if (toggle.IsOn)
            SwitchOthersOff(toggle, tell: true);
    }

    internal void Remove(Toggle toggle) => _toggles.Remove(toggle);

    internal bool Needs(Toggle toggle) => !AllowsNone && !_toggles.Exists(other => other != toggle && other.IsOn);

    internal void SwitchOthersOff(Toggle toggle, bool tell)
    {
        // Goes by index because Changed listeners run inside the loop, and a foreach would throw
        // if they altered the list.
        for (int i = 0; i < _toggles.Count; i++)
        {
            Toggle other = _toggles[i];
            if (other == toggle)
                continue;
            if (tell)
                other.IsOn = false;
            else
                other.SetWithoutTelling(false);
        }
    }
}
