namespace CSCommon.Role.Data;

/// <summary>Which state may follow which, for the battle and for the views alike. All peers need the same table.</summary>
public static class StateMachine
{

    /// <summary>The states in the order of the table's columns, and their names in its first column.</summary>
    private static readonly (StateEnum State, string Name)[] Columns =
    [
        (StateEnum.Any, "any"), (StateEnum.Stand, "stand"), (StateEnum.Move, "move"), (StateEnum.Death, "death"),
        (StateEnum.Attack, "attack"), (StateEnum.Hurt, "hurt"), (StateEnum.Freeze, "freeze"), (StateEnum.KnockBack, "hitBack"),
        (StateEnum.General, "general"), (StateEnum.Stun, "stun"), (StateEnum.Jump, "jump"), (StateEnum.Born, "born"),
    ];

    /// <summary>By the state asked for: from which states it may be reached.</summary>
    private static readonly bool[]?[] StateConfig = ReadTable();

    public static StateEnum StringToState(string stateString)
    {
        foreach ((StateEnum state, string name) in Columns)
        {
            if (name == stateString)
                return state;
        }
        return StateEnum.None;
    }

    public static bool CanTransition(StateEnum current, StateEnum input)
    {
        bool[]? from = StateConfig[(int)input];
        return from != null && (current is StateEnum.None or StateEnum.Any || from[(int)current]);
    }

    /// <summary>The state that a unit is in after it asked for another.</summary>
    public static StateEnum Transition(StateEnum current, StateEnum input) => CanTransition(current, input) ? input : current;

    private static bool[]?[] ReadTable()
    {
        bool[]?[] config = new bool[]?[(int)StateEnum.Born + 1];
        foreach (RowCells row in DesignRows.Read("RoleStateMachine", Columns.Length + 1))
        {
            StateEnum state = StringToState(row.Text(0));
            if (state == StateEnum.None)
                continue;
            bool[] from = new bool[config.Length];
            for (int i = 0; i < Columns.Length; i++)
                from[(int)Columns[i].State] = row.Bool(i + 1);
            config[(int)state] = from;
        }
        return config;
    }
}
