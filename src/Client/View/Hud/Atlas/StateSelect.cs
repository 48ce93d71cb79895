namespace UI;

/// <summary>Gives one state to several.</summary>
public sealed class StateSelect : Component
{
    [Stored] private Component[] _selects = [];

    public void Set(int state)
    {
        foreach (Component select in _selects)
            (select as ISelect)?.Set(state);
    }
}
