namespace UI;

/// <summary>Gives one state to several.</summary>
public sealed class StateSelect : Component
{
    [Stored] private ISelect?[] _selects = [];

    public void Set(int state)
    {
        foreach (ISelect? select in _selects)
            select?.Set(state);
    }
}
