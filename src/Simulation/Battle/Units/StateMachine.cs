namespace CSCommon.Role.Data;

/// <summary>Which state may follow which, for the battle and for the views alike.</summary>
public static class StateMachine
{
    // TODO units
    public static bool CanTransition(StateEnum current, StateEnum input) => current != StateEnum.Death;

    /// <summary>The state that a unit is in after it asked for another.</summary>
    public static StateEnum Transition(StateEnum current, StateEnum input) => CanTransition(current, input) ? input : current;
}
