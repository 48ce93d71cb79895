namespace CSCommon.Buff;

// A buff leaves its owner only by the full removal, which undoes all that it did.
public partial class BuffProxy
{
    /// <param name="isCheckLifeTimeEnd">Set by all but the frame step, which ends buffs by a list of its own.</param>
    public void RemoveBuff(BuffData buff, bool isCheckLifeTimeEnd)
    {
        if (buff.Removal == BuffData.RemovalEnum.Undoing || !Manager.IsHeld(buff))
            return;
        if (buff.Removal == BuffData.RemovalEnum.None)
        {
            // What the end of the buff sets off may already remove it.
            buff.Removal = BuffData.RemovalEnum.Told;
            _passiveImpact.TestTrigger(buff, PassiveImpactData.TriggerEnum.BuffRemoved, null);
            if (!Manager.IsHeld(buff))
                return;
        }
        buff.Removal = BuffData.RemovalEnum.Undoing;
        if (isCheckLifeTimeEnd)
            LeaveEndList(buff);
        if (buff.IsApplied)
        {
            RemoveBuffEffect(buff);
            DiscardBuffImpact(buff);
        }
        if (buff.OwnerRole is { } role)
            FreeOwner(buff, role);
        Manager.RemoveBuff(buff, out bool isClearShieldBuff);
        if (isClearShieldBuff)
            ClearShieldBuffs(buff.Owner);
    }

    public void RemoveBuff(RoleData role, int buffId)
    {
        if (buffId != 0)
            RemoveWhere(role.Id, buffId, static (buff, id) => buff.Id == id);
    }

    public void RemoveBuff(uint ownerId) => RemoveWhere(ownerId, 0, static (_, _) => true);

    public void RemoveBuff(GroupData group)
    {
        RemoveBuff(group.Id);
        for (int i = 0; i < group.Leaders.Count; i++)
            RemoveBuff(group.Leaders[i].Id);
        for (int i = 0; i < group.Followers.Count; i++)
            RemoveBuff(group.Followers[i].Id);
    }

    public void RemoveBuffEffect(BuffData buff)
    {
        if (!buff.IsShown)
            return;
        IMovable? owner = buff.OwnerRole ?? ShowerOf(buff.OwnerGroup);
        foreach (int effect in buff.Effects ?? [])
        {
            if (!IsShownByAnother(buff, effect))
                _effectProxy.RemoveEffect(owner, effect);
        }
        // A shield's sign for the hits that are left goes, too. That for none left has only just come, and may be seen.
        if (buff.RemainingCountShield > 0 && buff.CountShieldEffect?.TryGetValue(buff.RemainingCountShield, out int charges) == true
            && !IsShownByAnother(buff, charges))
        {
            _effectProxy.RemoveEffect(owner, charges);
        }
        if (buff.StatusIcon.Length == 0 || buff.OwnerRole == null)
            return;
        MEventType.BuffIconParam.Icon = buff.StatusIcon;
        MEventType.BuffIconParam.Role = buff.OwnerRole;
        DispatchEvent(MEventType.RemoveBuffIcon, MEventType.BuffIconParam);
    }

    private bool IsShownByAnother(BuffData buff, int effect)
    {
        foreach (BuffData other in Manager.GetBuff(buff.Owner) ?? [])
        {
            if (other != buff && other is { IsApplied: true, IsShown: true, Removal: not BuffData.RemovalEnum.Undoing }
                && other.Effects?.Contains(effect) == true)
            {
                return true;
            }
        }
        return false;
    }

    // On whom one sees what the troop has.
    private IMovable? ShowerOf(GroupData? group) => _stageProxy.IsTowerDefence ? group?.MainLeader : group;

    public void DiscardBuffImpact(BuffData buff)
    {
        RoleData? role = buff.OwnerRole;
        _buffHandler.HandleSoldierUpLimit(false, buff);
        _buffHandler.ChangeTroopFeature(false, buff);
        _buffHandler.ChangeStealth(false, buff);
        _buffHandler.ChangeSpeed(false, buff);
        _buffHandler.ChangeRadius(false, buff);
        _buffHandler.ChangeState(false, buff, null);
        _buffHandler.ChangeModelScale(buff, role, false);
        _buffHandler.ChangeTag(false, buff);
        _buffHandler.HandleRogueTags(false, buff);
        _buffHandler.OverrideAttack(false, buff);
        _buffHandler.HandleMonsterTag(false, role, buff);
        _buffHandler.ChangeSkin(false, buff);
        if (!buff.IsForeverProperty)
        {
            _propertyHandler.ChangeRoleProperty(false, role, buff, buff.PropertyInfos);
            _propertyHandler.ChangeRolePropertyPercentage(role, buff, false);
        }
        _passiveSkill.RemoveHpChangeProperty(buff);
        _passiveImpact.Manager.RemovePassiveImpact(buff);
        if (role != null)
            UpdatePower(role);
    }

    /// <summary>Ends the buffs that last only while the owner has a shield.</summary>
    public void ClearShieldBuffs(uint ownerId)
    {
        if (!Manager.BindShieldBuffDic.Remove(ownerId, out List<BuffData>? buffs))
            return;
        for (int i = 0; i < buffs.Count; i++)
            RemoveBuff(buffs[i], true);
        Manager.ReleaseList(buffs);
    }

    /// <summary>Takes from the other heroes of the group what the source gave them, and every buff of the id.</summary>
    public void RemoveAuraBuffBySourceRole(RoleData source, int buffId)
    {
        if (source.Group is not { } group)
            return;
        for (int i = 0; i < group.Leaders.Count; i++)
        {
            if (group.Leaders[i] != source)
                RemoveWhere(group.Leaders[i].Id, (source.Id, buffId), static (buff, aura) => buff.SourceRole == aura.Id || buff.Id == aura.buffId);
        }
    }

    public void CancelStealth(GroupData group)
    {
        if (!group.IsStealth)
            return;
        RemoveStealthBuff(group.Id);
        for (int i = 0; i < group.Leaders.Count; i++)
            RemoveStealthBuff(group.Leaders[i].Id);
        for (int i = 0; i < group.Followers.Count; i++)
            RemoveStealthBuff(group.Followers[i].Id);
    }

    public void RemoveStealthBuff(uint ownerId) => RemoveWhere(ownerId, 0, static (buff, _) => buff.Stealth);

    // From the last one on. A removal may take others with it, even all of them.
    internal void RemoveWhere<T>(uint ownerId, T wanted, Func<BuffData, T, bool> isWanted)
    {
        for (int i = (Manager.GetBuff(ownerId)?.Count ?? 0) - 1; i >= 0; i--)
        {
            if (Manager.GetBuff(ownerId) is not { Count: > 0 } buffs)
                return;
            i = int.Min(i, buffs.Count - 1);
            if (isWanted(buffs[i], wanted))
                RemoveBuff(buffs[i], true);
        }
    }

    private void LeaveEndList(BuffData buff)
    {
        for (int i = 0; i < _lifeTimeEndList.Count; i++)
        {
            if (_lifeTimeEndList[i] != buff)
                continue;
            _lifeTimeEndList.RemoveAt(i);
            return;
        }
    }

    private void FreeOwner(BuffData buff, RoleData role)
    {
        if (buff.ClearingTiming == 1 && role.Group?.BuffDataList is { } waiting && waiting.IndexOf(buff) is >= 0 and var place)
            waiting[place] = null;
        if (buff.IsDeBuff && role.Group is { } group)
            group.DeBuffCount--;
        if (buff.BuffType == BuffData.BuffTypeEnum.ControlBuff)
            role.IsHasControllerBuff = false;
        if (buff.Shield > fix.Zero)
        {
            // The rest goes through single precision on every machine.
            float rest = role.Shield - buff.Shield;
            role.Shield = rest > 0f ? rest : 0f;
            UpdatePower(role);
        }
        if (!buff.IsApplied)
            return;
        if (buff.AddCameraSize != fix.Zero && role == _roleProxy.Manager.MyRole)
            DispatchEvent(MEventType.AdddCameraSize, -buff.AddCameraSize);
        if (buff.RotationSpeed == fix.Zero && buff.ScaleSpeed == fix.Zero)
            return;
        role.NotSelectable = false;
        MEventType.BuffTransformParam.Role = role;
        MEventType.BuffTransformParam.IsAdd = false;
        DispatchEvent(MEventType.ChangeBuffTransform, MEventType.BuffTransformParam);
    }
}
