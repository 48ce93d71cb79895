namespace CSCommon.Role.Data;

/// <summary>What a unit is doing, for the battle and for its view.</summary>
public enum StateEnum
{
    None,
    Any,
    Stand,
    Move,
    Hurt,
    Death,
    Attack,
    Freeze,

    /// <summary>Only the battle knows it; no view has this state.</summary>
    KnockBack,
    General,
    Stun,
    Jump,
    Born,
}
