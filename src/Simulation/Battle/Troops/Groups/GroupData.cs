namespace CSCommon.GroupAdapter.Data;

public abstract class GroupData
{
    public uint Id { get; set; }
    public uint OwnerUin { get; set; }
    public int Camp { get; set; }
    public bool IsStatic { get; set; } = true;
    public bool IsAttacking { get; set; }
    public virtual fix Rotation { get; set; }
    public fix SpeedScale => fix.One;
    public abstract RoleData? MainLeader { get; }

    public void AddConfusions(RoleData role)
    {
    }

    public void RemoveConfusions(RoleData role)
    {
    }
}
