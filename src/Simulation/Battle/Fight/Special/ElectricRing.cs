using CSCommon.Role.Data;

namespace CSCommon.Fight;

// TODO specials
public class ElectricRing
{
    /// <summary>Whose ring it is; it never hits this unit.</summary>
    public RoleData? AttachTo { get; init; }

    public fix Radius { get; set; }
    public fix3 Center { get; set; }

    /// <summary>0 for the caster's rings, one more for each death that led to this one.</summary>
    public int Depth { get; init; }

    public bool FollowAttachTo { get; init; }
    public bool Finished { get; private set; }
}
