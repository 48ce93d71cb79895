namespace CSCommon.Fight;

/// <summary>The unit with the most groups around it. Every unit of a group near the attack point counts, also one out of range.</summary>
public sealed class MostUnitsTargetSelector : RankingTargetSelector, ITargetSelectorNeedSkillRaduis
{
    private readonly List<GroupData> _tempGroupList = [];

    public MostUnitsTargetSelector(GameFacade facade) : base(facade, FindTargetModes.MostUnits) => Compare = fix.One;

    public fix SkillRadius { get; set; }

    public override void Renew()
    {
        base.Renew();
        Compare = fix.One;
        SkillRadius = fix.Zero;
    }

    // Each candidate asks the group tree again, which has only one list for its answers.
    protected override List<GroupData>? GroupsAround(fix3 center, fix radius)
    {
        _tempGroupList.Clear();
        if (base.GroupsAround(center, radius) is { } groups)
            _tempGroupList.AddRange(groups);
        return _tempGroupList;
    }

    protected override bool IsInRange(fix sqrDistance, fix reach) => true;

    protected override bool TryGetValue(RoleData role, RoleData attacker, fix sqrDistance, out fix value)
    {
        int count = 0;
        List<GroupData>? groups = base.GroupsAround(role.Position, SkillRadius);
        for (int i = 0; i < groups?.Count; i++)
        {
            if (groups[i].MainLeader is { IsDead: false, Group: { } group }
                && attacker.Group != null && (group.Camp == attacker.Group.Camp) == FindSameFaction)
            {
                count++;
            }
        }
        value = count;
        return true;
    }
}
