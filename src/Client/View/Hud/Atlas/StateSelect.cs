namespace UI;

/// <summary>Gives one state to several.</summary>
public sealed class StateSelect : Component
{
    [Stored] private Component[] selects = [];

    public void Set(int state)
    {
        foreach (Component select in selects)
            (select as ISelect)?.Set(state);
    }
}
