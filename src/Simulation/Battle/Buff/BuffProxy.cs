using CSCommon.Buff.Data;
using CSCommon.GroupAdapter.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Buff;

public class BuffProxy(GameFacade facade) : Proxy(facade, nameof(BuffProxy))
{
    private BuffManager? _manager;

    /// <summary>Made anew for every battle.</summary>
    public BuffManager Manager => _manager ??= new BuffManager();

    /// <summary>Changes attributes of part of a troop.</summary>
    public ChangePropertyHandler PropertyHandler { get; } = new();

    /// <summary>Puts a buff on the units of the target's group that the kind names.</summary>
    public BuffData? AddBuff(RoleData attacker, RoleData target, BuffData.TargetEnum targetKind, int buffId, int level, int heroSerialNumber) => null;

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

    public override void Clear()
    {
    }
}
