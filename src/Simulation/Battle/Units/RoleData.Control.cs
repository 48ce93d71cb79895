namespace CSCommon.Role.Data;

/// <summary>
/// Control states nest: whoever imposes one sets it true and later false, and it holds while somebody still holds it.
/// Most of them end with the unit's death.
/// </summary>
public abstract partial class RoleData
{
    private int _disableAttack;
    private int _disableSkill;
    private int _disableDeath;
    private int _stun;
    private int _confusion;
    private int _fear;
    private int _invincible;
    private int _immobility;
    private int _taunt;
    private int _immunity;
    private int _immunitySpeed;
    private int _immunityAttack;
    private int _controllerBuffNum;

    /// <summary>The dead neither attack nor cast.</summary>
    public bool DisableAttack { get => _disableAttack >= 1 || IsDead; set => Count(ref _disableAttack, value); }

    public bool DisableSkill { get => _disableSkill >= 1 || IsDead; set => Count(ref _disableSkill, value); }

    public bool DisableDeath { get => _disableDeath >= 1; set => Count(ref _disableDeath, value); }
    public bool IsImmobility { get => _immobility >= 1; set => Count(ref _immobility, value); }

    public bool IsStun { get => HoldsAlive(_stun); set => Count(ref _stun, value); }
    public bool IsFear { get => HoldsAlive(_fear); set => Count(ref _fear, value); }
    public bool IsInvincible { get => HoldsAlive(_invincible); set => Count(ref _invincible, value); }
    public bool IsTaunt { get => HoldsAlive(_taunt); set => Count(ref _taunt, value); }
    public bool IsImmunity { get => HoldsAlive(_immunity); set => Count(ref _immunity, value); }
    public bool IsImmunitySpeed { get => HoldsAlive(_immunitySpeed); set => Count(ref _immunitySpeed, value); }
    public bool IsImmunityAttack { get => HoldsAlive(_immunityAttack); set => Count(ref _immunityAttack, value); }
    public bool IsHasControllerBuff { get => HoldsAlive(_controllerBuffNum); set => Count(ref _controllerBuffNum, value); }

    public bool IsConfusion
    {
        get => HoldsAlive(_confusion);
        set
        {
            Count(ref _confusion, value);
            if (_confusion >= 1)
                Group?.AddConfusions(this);
            else
                Group?.RemoveConfusions(this);
        }
    }

    /// <summary>No state of control: a fight of the unit's own is under way.</summary>
    public bool IsAttacking { get; internal set; }

    /// <summary>It doesn't walk with its group.</summary>
    public bool IsHeld => State == StateEnum.KnockBack
        || ((IsFear || IsStun) && !IsImmunity)
        || IsWaitingBorn || IsConfusion || IsImmobility || IsPublicCd || IsTaunt;

    private bool HoldsAlive(int counter) => counter >= 1 && !IsDead;

    private static void Count(ref int counter, bool on) => counter += on ? 1 : -1;
}
