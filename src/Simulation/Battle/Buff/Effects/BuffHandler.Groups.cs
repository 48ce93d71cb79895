/*
 * Applies buffs to the owner's group instead of a single unit: troop bonuses, speed, black hole
 * size, stealth, teleporting and the drawing in of soldiers and gold. Methods with isAdded add the
 * buff's value at the start and the same value negated at the end, so these values must not change
 * while the buff runs, or a remainder stays on the group. SuckSoldier keeps its progress in the
 * buff itself and continues from there on the next call.
 */
namespace CSCommon.Buff;

// What buffs do to a group as a whole.
public partial class BuffHandler
{
    private const int LeaveEffect = 1591;
    private const int ArriveEffect = 1592;

    public void ChangeTroopFeature(bool isAdded, BuffData buff)
    {
        if (buff.OwnerGroup is not TroopData troop)
            return;
        int sign = isAdded ? 1 : -1;
        troop.BarracksTimes += sign * buff.BarracksTimes;
        troop.HitMonsterDamage += isAdded ? buff.HitMonsterDamage : -buff.HitMonsterDamage;
        troop.PoisonFactor += isAdded ? buff.PoisonFactor : -buff.PoisonFactor;
        // Tested on the new sum: going from 0.3 to 0.6 starts the timing, exactly 0.5 doesn't. A
        // further buff above the limit starts it afresh with its own duration.
        if (isAdded && troop.PoisonFactor > fix.Half)
        {
            troop.PositionFactorTimestamp = _stageProxy.Time;
            troop.PositionFactorTotalTime = buff.Duration;
        }
        troop.KillBonusTimes += sign * buff.KillBonusTimes;
        // Guarded, so that a buff without this trait doesn't clear the flag when it ends.
        if (buff.InvincibleInSnowstorm)
            troop.InvincibleInSnowstorm = isAdded;
    }

    /// <summary>Only the buff of the whole troop changes speed.</summary>
    public void ChangeSpeed(bool isAdded, BuffData buff)
    {
        if (buff.SpeedScale == fix.Zero)
            return;
        if (buff.State == BuffData.StateEnum.DisableSkill)
            _buffProxy.ShowImmunity(MEventType.DamageType.ImmunitySpeed, buff.OwnerRole);
        else
            buff.OwnerGroup?.ChangeSpeed(isAdded ? buff.SpeedScale : -buff.SpeedScale);
    }

    public void ChangeRadius(bool isAdded, BuffData buff)
    {
        if (buff.RadiusScale == fix.Zero || buff.OwnerGroup is not { Type: GroupData.TypeEnum.BlackHole } group)
            return;
        group.ChangeRadius(isAdded ? buff.RadiusScale : -buff.RadiusScale);
        _buffProxy.DispatchEvent(MEventType.UpdateBlackHoleSize, group);
    }

    public void ChangeStealth(bool isAdded, BuffData buff)
    {
        if (!buff.Stealth || buff.OwnerGroup is not { } group)
            return;
        bool before = group.IsStealth;
        group.IsStealth = isAdded;
        // The event goes out only if the value read back differs, so a second stealth buff on a
        // hidden group stays silent.
        if (group.IsStealth != before)
            _buffProxy.DispatchEvent(MEventType.UpdateGroupStealth, group);
    }

    /// <summary>Sends a wave's group back to where it came from; bosses stay.</summary>
    public void TeleportToMonsterSpawnPoint(BuffData buff)
    {
        // Any unit of the group may carry the buff, but the leader must be alive. The search for
        // the start comes last because it is needed only when everything else holds.
        if (!_stageProxy.IsTowerDefence || buff.OwnerRole?.Group is not MonsterGroupData { MainLeader: { IsDead: false } leader } group
            || leader is MonsterData { Category: MonsterData.MonsterEnum.Boss } || !_wildMonsterProxy.FindWayStart(group, out fix3 start))
        {
            return;
        }
        // Without this the group would stand at the start but still hold the index of a later
        // waypoint.
        _stageProxy.Mode.ResetWaypointIndex(group);
        _wildMonsterProxy.TeleportGroup(group, start, LeaveEffect, ArriveEffect);
    }

    /// <summary>Draws neutral soldiers into the troop.</summary>
    /// <returns>Whether the buff has drawn all it may.</returns>
    public bool SuckSoldier(BuffData buff)
    {
        // False also stands for a buff that draws no soldiers or an owner that isn't a troop, so
        // it doesn't promise that more will come.
        if (buff.SuckSoldier == 0 || buff.OwnerGroup is not TroopData troop)
            return false;
        // Asks only for what is missing. With a limit of 10 and 7 drawn it asks for 3; if 2 come,
        // the count is 9 and the result is false.
        if (buff.SuckedCount < buff.SuckSoldier)
            buff.SuckedCount += _soldierSpawner.SuckSoldier(troop, buff.SuckSoldier - buff.SuckedCount);
        return buff.SuckedCount >= buff.SuckSoldier;
    }

    public void SuckGold(BuffData buff)
    {
        if (buff.SuckGold && buff.OwnerGroup is BlackHoleData hole)
            _stageProxy.Mode.SuckGold(hole);
    }
}
