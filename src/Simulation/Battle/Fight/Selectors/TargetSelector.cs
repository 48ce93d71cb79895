namespace CSCommon.Fight;

/// <summary>
/// What all selectors share: they visit the groups around the attack point in the order of the group tree, leaders before
/// followers, and pass each unit through one filter. The first unit found keeps a tie.
/// </summary>
public abstract class TargetSelector(GameFacade facade, FindTargetModes mode)
    : ITargetSelector, ITargetSelectorNeedRadius, ITargetSelectorNeedTags, ITargetSelectorNeedPriorityTags
{
    protected readonly GroupAdapterProxy _groupAdapterProxy = facade.RetrieveProxy<GroupAdapterProxy>();

    public FindTargetModes Mode { get; } = mode;

    /// <summary>The run of the pools in which the selector was handed out; 0 while nobody has it.</summary>
    internal int HandedOutIn { get; set; }

    public fix Radius { get; set; }
    public fix IgnoreRadius { get; set; }
    public bool FindSameFaction { get; set; }
    public HashSet<RoleData> Excludes { get; } = [];
    public fix HateCount { get; set; }
    public TagData Tags { get; set; }
    public TagData PriorityTags { get; set; }

    public void Clear()
    {
        HateCount = fix.Zero;
        Excludes.Clear();
    }

    /// <summary>Forgets every setting, as if the selector were new.</summary>
    public virtual void Renew()
    {
        Clear();
        Radius = fix.Zero;
        IgnoreRadius = fix.Zero;
        FindSameFaction = false;
        Tags = default;
        PriorityTags = default;
    }

    public RoleData? FindTarget(RoleData attacker, fix3 attackPos, fix radius)
    {
        if (radius == fix.Zero)
            radius = Radius;
        Begin();
        List<GroupData>? groups = GroupsAround(attackPos, radius);
        for (int i = 0; i < groups?.Count; i++)
        {
            if (Visit(groups[i].Leaders, attacker, attackPos, radius) || Visit(groups[i].Followers, attacker, attackPos, radius))
                break;
        }
        return Choose();
    }

    public virtual bool HasTarget(RoleData attacker, fix3 attackPos) => FindTarget(attacker, attackPos, fix.Zero) != null;

    protected virtual List<GroupData>? GroupsAround(fix3 center, fix radius) => _groupAdapterProxy.Manager.QueryGroups(center, radius);

    protected abstract void Begin();

    /// <returns>Whether the search is over.</returns>
    protected abstract bool CheckRole(RoleData role, RoleData attacker, fix sqrDistance);

    protected abstract RoleData? Choose();

    protected virtual fix SqrDistance(fix3 way) => way.fastLengthSquared;

    protected virtual bool IsInRange(fix sqrDistance, fix reach) => sqrDistance < reach * reach;

    protected bool IsPriority(RoleData role)
    {
        TagData tags = role.TagData;
        return TagData.Contains(tags, PriorityTags);
    }

    private bool Visit(List<RoleData> roles, RoleData attacker, fix3 attackPos, fix radius)
    {
        for (int i = 0; i < roles.Count; i++)
        {
            RoleData role = roles[i];
            if (!IsOfFaction(role, attacker))
                continue;
            fix sqrDistance = SqrDistance(role.Position - attackPos);
            if (IsInRange(sqrDistance, radius + role.Radius) && IsCandidate(role, attacker) && CheckRole(role, attacker, sqrDistance))
                return true;
        }
        return false;
    }

    private bool IsCandidate(RoleData role, RoleData attacker)
    {
        if (role.IsDead || role.NotSelectable || role is SoldierData { Group: null } || Excludes.Contains(role))
            return false;
        return HasTag(role) && IsFreeToHate(role, attacker);
    }

    private bool IsOfFaction(RoleData role, RoleData attacker)
    {
        if (!FindSameFaction && role == attacker)
            return false;
        return role.Group == null || attacker.Group == null || (role.Group.Camp == attacker.Group.Camp) == FindSameFaction;
    }

    private bool HasTag(RoleData role)
    {
        TagData tags = role.TagData;
        return TagData.IsEmpty(tags) || TagData.Contains(tags, Tags);
    }

    private bool IsFreeToHate(RoleData role, RoleData attacker) =>
        HateCount <= fix.Zero || role.AttackedList.Count < HateCount || role.AttackedList.Contains(attacker.Id);
}
