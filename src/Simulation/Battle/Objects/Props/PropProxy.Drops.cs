/*
 * Turns deaths and defeats into props or soldiers for the attacker. RoleDie handles single units
 * and KillTroop the bag of a whole troop; both end in AddProp, loot by way of AddLoots, which
 * splits it into piles. AddProp then either makes a flying prop or calls HarvestSoldiers. Where a
 * gain is shared, CalculateShareWeight derives the parts from the damage records of the target.
 * The weight dictionary and the group list are scratch space that is refilled for each
 * calculation.
 */
namespace CSCommon.Prop;

// Where props come from.
public partial class PropProxy
{
    private readonly SortedDictionary<GroupData, fix> _shareWeight = [];
    private readonly List<GroupData> _tmpList = [];

    /// <summary>What a dead unit leaves for the troop that killed it.</summary>
    public void RoleDie(RoleData? attacker, RoleData role)
    {
        // Only a kill by a troop leaves anything, and the dead unit must belong to a group.
        if (_stageProxy.NoDrop || attacker?.Group is not TroopData killer || role.Group is not { } group)
            return;
        if (role is MonsterData monster)
        {
            // The two lists are drawn for separately, so one monster can drop from both.
            DropOne(killer, group, monster, monster.DropPropA);
            DropOne(killer, group, monster, monster.DropPropB);
            DropLoots(killer, group, monster);
            if (monster.DropPet is { } pet && Random.Random01() < pet.Weight)
                AddProp(killer, group, monster.Position, pet.Prop, 1);
            DropExp(killer, group, monster);
        }
        else if (group is TroopData { LevelConfig: { } level } && _stageProxy.Grade?.Id >= _dropExpGrade)
        {
            AddProp(killer, group, role.Position, role.IsHero ? level.ExpPropWhenHeroDie : level.ExpPropWhenFollowerDie, 1);
        }
    }

    /// <summary>One draw for the list: the first entry whose own weight exceeds it falls.</summary>
    private void DropOne(TroopData killer, GroupData group, MonsterData monster, MonsterData.DropPropInfo?[]? drops)
    {
        if (drops == null)
            return;
        // The weights are thresholds for this one number, not separate chances. With weights 0.3
        // and 0.5, a draw of 0.2 gives the first entry, 0.4 the second and 0.7 nothing, so the
        // second falls in only 0.2 of the cases.
        fix drawn = Random.Random01();
        foreach (MonsterData.DropPropInfo? info in drops)
        {
            if (info == null || drawn >= info.Weight)
                continue;
            // Without a loot factor the entry falls unscaled, where the monster stood.
            if (_stageProxy.Mode.LootFactor is not { } factor)
            {
                AddProp(killer, group, monster.Position, info.Prop, info.Count);
                return;
            }
            if (Manager.GetDropData(info.Prop) is not { } drop)
                continue;
            // Only piled loot is scaled, rounded down: 5 coins at a factor of 0.5 become 2.
            // AddLoots lets it fall at the position of the group, not of the monster.
            int count = drop.IsPiled ? fix.FloorToInt(info.Count * factor) : info.Count;
            AddLoots(killer, group, drop, count);
            return;
        }
    }

    private void DropLoots(TroopData killer, GroupData group, MonsterData monster)
    {
        if (_stageProxy.Mode.GetDropInfo(monster) is not { } loots)
            return;
        foreach ((int dropId, int count) in loots)
        {
            if (Manager.GetDropData(dropId) is { } drop)
                AddLoots(killer, group, drop, count);
        }
    }

    private void DropExp(TroopData killer, GroupData group, MonsterData monster)
    {
        if (monster.DropExp == 0)
            return;
        // DropExp is a drop id, not an amount. More experience comes as several props of count 1,
        // and at least one falls even if the stage gives a number below 1.
        int times = int.Max(1, _stageProxy.Mode.StageFeature?.MonsterExpTimes ?? 1);
        for (int i = 0; i < times; i++)
            AddProp(killer, group, monster.Position, monster.DropExp, 1);
    }

    /// <summary>A defeated troop loses what it carried.</summary>
    public void KillTroop(TroopData attacker, TroopData target)
    {
        if (Manager.GetBag(target) is not { } bag)
            return;
        foreach ((DropData drop, int count) in bag)
        {
            if (drop.LootsType == DropData.LootsEnum.None)
            {
                HostLuaBridge.RobProp(attacker.Id, target.Id, drop.Id, count);
                AddProp(attacker, target, target.Position, drop.Id, count);
                continue;
            }
            // Of 10 pieces of which 6 fall, the other 4 are handed to the mode on the target's
            // account, so none gets lost.
            int fallen = CountFallenLoot(drop, count);
            if (fallen < count)
                _stageProxy.Mode.AddLoots(target, drop.Id, count - fallen);
            AddLoots(attacker, target, drop, fallen);
        }
        Manager.RemoveBag(target);
        // Props that still wait in slots do not fall; they go with the slots.
        Manager.RemoveShortcut(target);
    }

    private int CountFallenLoot(DropData drop, int count)
    {
        if (drop.LootsType == DropData.LootsEnum.BattleCurrency)
            return count;
        fix2 range = _stageProxy.Mode.FallingShare(drop);
        // Piles take one draw for the whole amount: a share of 0.25 of 10 coins is 2. Other loot
        // is drawn piece by piece below, each with its own chance from the range.
        if (drop.IsPiled)
            return fix.FloorToInt(Random.NextFix(range.x, range.y) * count);
        int fallen = 0;
        for (int i = 0; i < count; i++)
        {
            fix chance = Random.NextFix(range.x, range.y);
            if (chance >= Random.Random01())
                fallen++;
        }
        return fallen;
    }

    /// <summary>Coins and technology points fall in piles, other loot in one piece.</summary>
    public void AddLoots(GroupData attacker, GroupData target, DropData drop, int count)
    {
        if (!drop.IsPiled)
        {
            AddProp(attacker, target, target.Position, drop.Id, count);
            return;
        }
        if (_stageProxy.Mode.PilesOf(drop) is not { } piles)
            return;
        foreach (fix2 pile in piles)
        {
            int size = fix.FloorToInt(pile.x);
            // Skips piles below one, which would otherwise divide by zero.
            if (size == 0)
                continue;
            // Each pile size takes as much as it can and leaves the rest to the next. A count of
            // 27 with sizes 10 and 5 gives 10, 10 and 5, and the remaining 2 fall after the loop.
            // A rest of 0 is ignored by AddProp.
            int times = count / size;
            for (int i = 0; i < times; i++)
                AddProp(attacker, target, target.Position, drop.Id, size);
            count -= size * times;
        }
        AddProp(attacker, target, target.Position, drop.Id, count);
    }

    public void AddProp(GroupData attacker, fix3 point, int dropId) => AddProp(attacker, null, point, dropId, 1);

    public void AddProp(GroupData attacker, GroupData? target, fix3 point, int dropId, int count)
    {
        // Drop id 0 stands for no prop, and a dead attacker gets nothing.
        if (dropId == 0 || count < 1 || attacker.IsDead || Manager.GetDropData(dropId) is not { } drop)
            return;
        // An AI with full slots uses up its first slot to make room. That slot is certain to be
        // filled then, because AddToShortcut takes the lowest free number.
        if (drop.Manual && attacker is TroopData { IsControlByAI: true } && Manager.IsShortcutFull(attacker))
            UseShortcut(attacker, PropManager.FirstShortcut);
        // Soldiers come once per call, whatever the count is.
        if (drop.HarvestSoldiers is { } soldiers)
            HarvestSoldiers(attacker, target, point, drop, soldiers.Min, soldiers.Max);
        else
            MakeProp(attacker, target, point, drop, count);
    }

    private void MakeProp(GroupData attacker, GroupData? target, fix3 point, DropData drop, int count)
    {
        PropData prop = Manager.AddProp(_stageProxy.AllocMemoryId(), point, drop)!;
        prop.Owner = attacker;
        prop.Speed = _flight.Speed;
        prop.Count = count;
        _rogueProxy.OnDropProp(attacker, target, prop);
        // The parts are fixed now, at the drop; damage done while the prop flies changes nothing.
        if (drop.Share)
            CalculateShareWeight(attacker, target, prop.ShareWeight);
        // Goes straight to the effect, without an AddProp event or a flight.
        if (drop.NoAnimation)
        {
            MoveEnd(true, prop);
            return;
        }
        // Listeners must hear of the prop before PopupProp sends the event that moves it.
        DispatchEvent(MEventType.AddProp, prop);
        PopupProp(prop);
    }

    private void HarvestSoldiers(GroupData attacker, GroupData? target, fix3 point, DropData drop, int min, int max)
    {
        if (attacker is not TroopData troop)
            return;
        int count = min == max ? min : Random.NextInt(min, max);
        if (target != null && drop.Share)
        {
            CalculateShareWeight(attacker, target, _shareWeight);
            int whole = count;
            foreach ((GroupData group, fix weight) in _shareWeight)
            {
                // Parts are taken from the whole, not from what is left. Of 10 soldiers with
                // weights 0.5, 0.3 and 0.2, the allies get 3 and 2 and the attacker the other 5.
                // What rounding cuts off, and the parts of groups skipped below, stay with the
                // attacker too.
                int part = fix.FloorToInt(whole * weight);
                if (part == 0 || group == attacker || group.IsDead || group is not TroopData ally)
                    continue;
                count -= part;
                _soldierSpawner.SpawnSoldierWithLaunchEffect(ally, point, part);
            }
        }
        _soldierSpawner.SpawnSoldierWithLaunchEffect(troop, point, count);
    }

    /// <summary>The parts that the groups of the attacker's camp have in the damage done to the target lately.</summary>
    public void CalculateShareWeight(GroupData attacker, GroupData? target, SortedDictionary<GroupData, fix> weights)
    {
        if (target == null)
            return;
        weights.Clear();
        _tmpList.Clear();
        fix total = fix.Zero;
        foreach ((GroupData group, DamageRecord record) in target.DamageRecorder)
        {
            // Groups left out here do not count in the total either, so the remaining weights
            // still add up to about 1.
            if (group.IsDead || group.Camp != attacker.Camp || _stageProxy.Time - record.Timestamp > _damageKeepTime)
                continue;
            total += record.Damage;
            weights[group] = record.Damage;
            _tmpList.Add(group);
        }
        // Damage of 300 and 100 becomes 0.75 and 0.25. The separate list is needed because writing
        // to the dictionary while enumerating it would throw.
        foreach (GroupData group in _tmpList)
            weights[group] /= total;
    }
}
