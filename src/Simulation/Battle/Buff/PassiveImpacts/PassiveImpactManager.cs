/*
 * Keeps the registered effects in two levels: a map for each group, and in it a list of copies for
 * each trigger. Adding takes a copy from the pool or clones the table's record, notes owner, buff
 * and bullet in it and files it under its trigger. Removing finds copies by one of these three,
 * ends them in the pool and hands emptied lists and maps back for later use. Ended copies are
 * freed by a separate call of FreeEnded.
 */
namespace CSCommon.PassiveImpact;

/// <summary>The passive effects that are registered in this battle, by group and by the event that lets them fire.</summary>
public class PassiveImpactManager(RogueHooks hooks)
{
    private readonly PassiveImpactFactory _factory = new();

    // What monsters bring outlasts their group: the next one with its number has it, too. Every client computes it so.
    private readonly Dictionary<GroupData, SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>>> _passiveImpactDic =
        new(new SameNumber());

    private readonly RecordPool<int, PassiveImpactData> _pool = new(impact => impact.Id);
    private readonly ListPool<PassiveImpactData> _listPool = new();
    private readonly Stack<SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>>> _freeMaps = [];

    /// <summary>A copy that belongs to whoever asks.</summary>
    public PassiveImpactData? GetPassiveImpactConfig(int id) => _factory.GetPassiveImpactConfig(id)?.Clone();

    /// <summary>The table's own record, to read only.</summary>
    public PassiveImpactData? GetPassiveImpactConfigRaw(int id) => _factory.GetPassiveImpactConfig(id);

    /// <summary>
    /// Gives null only for an id that the table doesn't have. The clone of a table record needs no
    /// clearing.
    /// </summary>
    public PassiveImpactData? CreatePassiveImpactData(int id)
    {
        if (_pool.Take(id) is not { } impact)
            return GetPassiveImpactConfig(id);
        // A pooled copy still has the owner, counters and changes of its last use. They are wiped
        // here, on taking it out, and not in Collect.
        impact.Clear();
        return impact;
    }

    public void Collect(PassiveImpactData impact) => _pool.End(impact);

    public void FreeEnded() => _pool.FreeEnded();

    /// <summary>
    /// Null or no ids register nothing, not even the group. An id that is listed twice gives two
    /// copies that count separately.
    /// </summary>
    public void AddPassiveImpact(GroupData group, RoleData owner, int[]? effectIds, BuffData? buff, BulletData? bullet)
    {
        if (effectIds is not { Length: > 0 })
            return;
        // A group that is known already first passes effects on to the new owner, before this call
        // adds its own. A map from the free stack needs no clearing, since Remove puts it there
        // only when it is empty.
        if (!_passiveImpactDic.TryGetValue(group, out SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>>? triggers))
            _passiveImpactDic.Add(group, triggers = _freeMaps.TryPop(out SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>>? free) ? free : []);
        else
            PassOn(triggers, owner);
        foreach (int id in effectIds)
        {
            // An unknown id is skipped and the others are still registered.
            if (CreatePassiveImpactData(id) is not { } impact)
                continue;
            impact.Owner = owner;
            impact.Buff = buff;
            impact.Bullet = bullet;
            if (!triggers.TryGetValue(impact.Trigger, out List<PassiveImpactData>? impacts))
                triggers.Add(impact.Trigger, impacts = _listPool.Create());
            // The hook sees owner, buff and bullet filled in, but the copy is not in the group's
            // list yet, and the list for its trigger is already chosen.
            hooks.OnPassiveImpactDataCreated?.Invoke(owner, impact);
            impacts.Add(impact);
        }
    }

    public void AddPassiveImpact(BuffData buff)
    {
        if (buff.OwnerRole is { Group: { } group } owner)
            AddPassiveImpact(group, owner, buff.PassiveImpact, buff, null);
    }

    public void RemovePassiveImpact(GroupData group, RoleData owner) => Remove(group, owner, null, null);

    /// <summary>
    /// Searches the group that the buff's owner is in now; without an owner or a group nothing is
    /// removed.
    /// </summary>
    public void RemovePassiveImpact(BuffData buff)
    {
        if (buff is { OwnerRole.Group: { } group, PassiveImpact: not null })
            Remove(group, null, buff, null);
    }

    public void RemovePassiveImpact(BulletData bullet)
    {
        if (bullet is { Owner.Group: { } group, PassiveImpacts: not null })
            Remove(group, null, null, bullet);
    }

    /// <summary>The group's effects by ascending event; none for a group without. Good until the next change.</summary>
    public SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>>? GetPassiveImpact(GroupData group) =>
        _passiveImpactDic.GetValueOrDefault(group);

    public void Clear()
    {
        _pool.Clear();
        _passiveImpactDic.Clear();
        _freeMaps.Clear();
        _listPool.Reset();
    }

    // Whoever has the number of a unit that fell has its effects besides its own.
    private static void PassOn(SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>> triggers, RoleData heir)
    {
        for (int i = 0; i < triggers.Count; i++)
        {
            // Only the owner changes. Counters, the time of the last firing and the buff or bullet
            // stay with the copy.
            foreach (PassiveImpactData impact in triggers.GetValueAtIndex(i))
            {
                if (impact.Owner?.ReusedNumber == heir.ReusedNumber)
                    impact.Owner = heir;
            }
        }
    }

    // Whichever of the three is given names the effects that go.
    private void Remove(GroupData group, RoleData? owner, BuffData? buff, BulletData? bullet)
    {
        if (!_passiveImpactDic.TryGetValue(group, out SortedList<PassiveImpactData.TriggerEnum, List<PassiveImpactData>>? triggers))
            return;
        for (int i = 0; i < triggers.Count; i++)
        {
            List<PassiveImpactData> impacts = triggers.GetValueAtIndex(i);
            // Runs backwards so that RemoveAt doesn't shift an entry that is still to be checked.
            for (int k = impacts.Count - 1; k >= 0; k--)
            {
                PassiveImpactData impact = impacts[k];
                // The owner is compared if given, else the buff, else the bullet. With a buff, the
                // copies that it registered go, whoever owns them.
                if (owner != null ? impact.Owner != owner : buff != null ? impact.Buff != buff : impact.Bullet != bullet)
                    continue;
                impacts.RemoveAt(k);
                Collect(impact);
            }
        }
        // Emptied lists go in a second pass, since taking triggers out during the first would
        // shift its index.
        for (int i = triggers.Count - 1; i >= 0; i--)
        {
            if (triggers.GetValueAtIndex(i) is not { Count: 0 } empty)
                continue;
            triggers.RemoveAt(i);
            _listPool.Release(empty);
        }
        if (triggers.Count > 0)
            return;
        // GetPassiveImpact gives null for the group from here on, and the map, now empty, waits
        // for the next group.
        _passiveImpactDic.Remove(group);
        _freeMaps.Push(triggers);
    }

    private sealed class SameNumber : IEqualityComparer<GroupData>
    {
        /// <summary>
        /// Two monster groups with the number 3 are the same key, even as different objects. Other
        /// groups match only themselves.
        /// </summary>
        public bool Equals(GroupData? a, GroupData? b) =>
            a == b || (a is MonsterGroupData one && b is MonsterGroupData other && one.ReusedNumber == other.ReusedNumber);

        /// <summary>
        /// Must follow Equals: monster groups that count as equal need the same hash, or the
        /// dictionary wouldn't find the earlier entry.
        /// </summary>
        public int GetHashCode(GroupData group) => group is MonsterGroupData monsters ? monsters.ReusedNumber : group.GetHashCode();
    }
}
