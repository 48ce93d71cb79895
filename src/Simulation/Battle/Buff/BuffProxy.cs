using CSCommon.Buff.Data;
using CSCommon.Skill.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Buff;

// TODO buffs
public class BuffProxy(GameFacade facade) : Proxy(facade, nameof(BuffProxy))
{
    private BuffManager? _manager;

    /// <summary>Made anew for every battle.</summary>
    public BuffManager Manager => _manager ??= new BuffManager();

    /// <summary>Changes attributes of part of a troop.</summary>
    public ChangePropertyHandler PropertyHandler { get; } = new();

    /// <summary>Puts a buff on the units of the target's group that the kind names.</summary>
    public void AddBuff(RoleData? attacker, RoleData? target, BuffData.TargetEnum targetKind, int buffId, int level, int heroSerialNumber)
    {
    }

    public void AddBuffToTroop(RoleData role, SkillData.BuffInfo[]? buffs)
    {
    }

    public void AddBuffToMonster(RoleData role, SkillData.BuffInfo[]? buffs)
    {
    }

    public void AddBuffLayer(RoleData role, RoleData target, BuffData.TargetEnum targetKind, int buffId, int level, int layers)
    {
    }

    public void RemoveAuraBuffBySourceRole(RoleData source, int buffId)
    {
    }

    public void RemoveBuff(BuffData buff, bool isCheckLifeTimeEnd)
    {
    }

    public void RemoveBuff(RoleData role, int buffId)
    {
    }

    public void RemoveBuff(uint ownerId)
    {
    }

    public void RemoveBuff(GroupData group)
    {
    }

    public void CancelStealth(GroupData group)
    {
    }

    public void RemoveStealthBuff(uint ownerId)
    {
    }

    public override void Clear()
    {
    }
}
