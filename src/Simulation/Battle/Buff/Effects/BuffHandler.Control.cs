/*
 * Switches the control states of a buff's owner on and off. ChangeState picks the branch from the
 * buff's state: simple states write one flag on the unit, while fear, confusion, immobility and
 * taunt have helpers that may also stop the unit, start a fight or change whom it goes for. States
 * that block casting change the unit first and call DisableSkill afterwards, because that method
 * reads the unit's flags to decide whether the button may open. Fear also goes to _fearHandler,
 * which the Update of this class drives.
 */
namespace CSCommon.Buff;

// The control states. They nest, so a unit is free when the last buff of a state has ended.
public partial class BuffHandler
{
    /// <param name="attacker">None when the buff ends.</param>
    public void ChangeState(bool isAdded, BuffData buff, RoleData? attacker)
    {
        if (buff.OwnerRole is not { } role)
            return;
        switch (buff.State)
        {
            case BuffData.StateEnum.DisableAttack:
                role.DisableAttack = isAdded;
                break;
            case BuffData.StateEnum.DisableSkill:
                role.DisableSkill = isAdded;
                // Has to follow the flag: when the state ends, the method reads hero.DisableSkill
                // again, and a stale true would keep the button locked.
                DisableSkill(role, isAdded);
                break;
            case BuffData.StateEnum.Stun:
            case BuffData.StateEnum.Freeze:
                // Counts whole seconds per stun when it starts, from the buff's full duration: 1.9
                // adds 1, and 0.9 adds nothing.
                if (isAdded && attacker?.Group is { IsMine: true })
                    _stageProxy.Statistics.StunDuration += fix.FloorToInt(buff.Duration);
                _groupAdapterProxy.Stun(role, isAdded);
                DisableSkill(role, isAdded);
                break;
            case BuffData.StateEnum.Fear:
                Frighten(isAdded, role, buff);
                break;
            case BuffData.StateEnum.Invincible:
                role.IsInvincible = isAdded;
                break;
            case BuffData.StateEnum.Confusion:
                Confuse(isAdded, role);
                break;
            case BuffData.StateEnum.Disperse:
                HandleDisperse(buff);
                break;
            case BuffData.StateEnum.Immobility:
                Hold(isAdded, role);
                break;
            case BuffData.StateEnum.Taunt:
                Taunt(isAdded, role, buff, attacker);
                break;
            case BuffData.StateEnum.Immunity:
                role.IsImmunity = isAdded;
                break;
            case BuffData.StateEnum.ImmunitySpeed:
                role.IsImmunitySpeed = isAdded;
                break;
            case BuffData.StateEnum.ImmunityAttack:
                role.IsImmunityAttack = isAdded;
                break;
        }
    }

    /// <summary>Locks the hero's skill button; it opens when nothing keeps the hero from casting any more.</summary>
    public static void DisableSkill(RoleData role, bool isDisabled)
    {
        if (role is not HeroData { Group.IsObserved: true } hero)
            return;
        // Locking is passed on each time, unlocking only when no blocking state is left. If fear
        // ends while the hero is still stunned, no call goes out and the button stays locked.
        if (isDisabled || !(hero.IsConfusion || hero.IsTaunt || hero.IsFear || hero.IsStun || hero.DisableSkill))
            HostLuaBridge.DisableSkill(hero.SkillSlotIndex, isDisabled);
    }

    public void HandleFear(BuffData buff)
    {
        if (buff.OwnerRole is { Group: not { StaticForever: true } } role)
            _fearHandler.Add(role, buff.Duration);
    }

    /// <summary>Takes all debuffs off the owner.</summary>
    public void HandleDisperse(BuffData buff) =>
        _buffProxy.RemoveWhere(buff.Owner, 0, static (other, _) => other.IsDeBuff);

    private void Frighten(bool isAdded, RoleData role, BuffData buff)
    {
        if (role.Group is { StaticForever: true })
            return;
        role.IsFear = isAdded;
        DisableSkill(role, isAdded);
        if (!isAdded)
            return;
        HandleFear(buff);
        // The fear handler already has the unit at this point; a group that is stunned as well is
        // told to stop.
        if (role.Group is { IsStun: true } group)
            _groupAdapterProxy.StopMove(group);
    }

    private void Confuse(bool isAdded, RoleData role)
    {
        role.IsConfusion = isAdded;
        DisableSkill(role, isAdded);
        if (!isAdded)
            return;
        if (role.Group is { IsAttacking: false } group)
        {
            // Read after the unit's own flag was set. A group that counts as confused enters the
            // fight as a whole; otherwise this one unit starts fighting, through the AI that fits
            // its kind.
            if (group.IsConfusion)
                _groupAdapterProxy.EnterFightState(group);
            else if (role.IsMonster || role.IsPet)
                _wildMonsterAIProxy.StartFight(role);
            else
                _unitsAIProxy.StartFight(role);
        }
        // A unit being knocked back is left alone, so that the stop doesn't cut the push short.
        if (role.State != StateEnum.KnockBack)
            _roleProxy.StopMove(role, false);
    }

    private void Hold(bool isAdded, RoleData role)
    {
        if (role.IsVolume)
            return;
        if (isAdded && role.State != StateEnum.KnockBack)
            _roleProxy.StopMove(role, false);
        role.IsImmobility = isAdded;
    }

    private void Taunt(bool isAdded, RoleData role, BuffData buff, RoleData? attacker)
    {
        role.IsTaunt = isAdded;
        DisableSkill(role, isAdded);
        if (!isAdded)
        {
            // Looks at the flag again after clearing it, since it can stay true while another
            // taunt runs; the source must then remain.
            if (!role.IsTaunt)
                role.TauntSourceRole = null;
            return;
        }
        // Missing or empty parameters give type 1; with [3, 7] the type is 3.
        role.TauntTargetType = buff.StateParams is [var type, ..] ? type : 1;
        role.TauntSourceRole = attacker;
        // A group already fighting isn't sent into the fight again. Dropping the unit's target is
        // enough to make it choose anew; a unit without a group takes this path too.
        if (role.Group is { IsAttacking: false } group)
            _groupAdapterProxy.EnterFightState(group);
        else
            role.Target = null;
    }
}
