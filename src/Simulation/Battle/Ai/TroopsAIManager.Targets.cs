/*
 * Keeps, for each target, the list of groups that aim at it, so that attackers can be counted
 * without a search through the troops. TroopBehaviour adds and removes entries as its target
 * changes. The lists come from a pool and must not be held by callers.
 */
namespace CSCommon.TroopsAI.Data;

// Who targets whom.
public partial class TroopsAIManager
{
    private readonly ListPool<GroupData> _listPool = new();

    // The groups that aim at a group, in the order they chose it. Emptied lists stay.
    private readonly Dictionary<GroupData, List<GroupData>> _attackerCount = [];

    public void SelectTarget(GroupData troop, GroupData target)
    {
        if (!_attackerCount.TryGetValue(target, out List<GroupData>? attackers))
            _attackerCount.Add(target, attackers = _listPool.Create());
        if (!attackers.Contains(troop))
            attackers.Add(troop);
    }

    /// <summary>
    /// Takes the troop off but keeps the key, so a target whose two attackers both leave counts
    /// zero.
    /// </summary>
    public void UnselectTarget(GroupData troop, GroupData? target)
    {
        if (target != null && _attackerCount.TryGetValue(target, out List<GroupData>? attackers))
            attackers.Remove(troop);
    }

    public bool AnyBodyLockMe(GroupData group) => GetAttackerCount(group) > 0;

    public bool IsTargetLockMe(TroopData troop, GroupData target) =>
        _attackerCount.TryGetValue(troop, out List<GroupData>? attackers) && attackers.Contains(target);

    /// <summary>How many groups aim at a group.</summary>
    public int GetAttackerCount(GroupData group) =>
        _attackerCount.TryGetValue(group, out List<GroupData>? attackers) ? attackers.Count : 0;

    /// <summary>
    /// The attackers still hold this group as their target; when they leave it later,
    /// UnselectTarget finds no list and does nothing.
    /// </summary>
    public void RemoveAllSelector(GroupData troop)
    {
        if (_attackerCount.Remove(troop, out List<GroupData>? attackers))
            _listPool.Release(attackers);
    }

    private void ClearTargets()
    {
        _attackerCount.Clear();
        _listPool.Reset();
    }
}
