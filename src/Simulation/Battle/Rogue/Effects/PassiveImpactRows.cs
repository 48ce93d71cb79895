namespace CSCommon.Rogue.Effects;

/// <summary>The passive effects that a rogue effect changes, on the unit that it is attached to.</summary>
internal sealed class PassiveImpactRows
{
    private readonly RoleData _role;
    private readonly PassiveImpactManager _manager;
    private readonly int[] _ids;

    /// <param name="ids">An id below zero names its own row, and matches every other.</param>
    public PassiveImpactRows(RoleData role, RogueAbility ability, int[] ids)
    {
        _role = role;
        _manager = ability.Container.RetrieveProxy<PassiveImpactProxy>().Manager;
        _ids = ids;
        foreach (int id in ids)
        {
            if (_manager.GetPassiveImpactConfigRaw(int.Abs(id)) is { } row)
                Rows.Add(row);
        }
    }

    public List<PassiveImpactData> Rows { get; } = [];

    public bool IsOf(RoleData role) => role == _role;

    public bool Matches(PassiveImpactData impact) => RogueUtils.MatchId(_ids, impact.Id);

    /// <summary>The effects of the unit's group that wait for the same event as a row; none when there are none.</summary>
    public List<PassiveImpactData>? GetRegistered(PassiveImpactData row) =>
        _role.Group != null
        && _manager.GetPassiveImpact(_role.Group) is { } triggers
        && triggers.TryGetValue(row.Trigger, out List<PassiveImpactData>? impacts) ? impacts : null;
}
