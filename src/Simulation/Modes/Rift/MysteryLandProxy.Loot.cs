using CSCommon.MysteryLand.Data;
using Protocol;

namespace CSCommon.MysteryLand;

// The server grants the loot in advance; chance decides which kill will carry it.
public partial class MysteryLandProxy
{
    /// <summary>By the monster's grade and the number of the kill, counted from 1: drops and how many of each.</summary>
    private readonly Dictionary<MonsterData.MonsterEnum, Dictionary<int, SortedDictionary<int, int>>> _loots = [];

    private readonly Dictionary<MonsterData.MonsterEnum, int> _killCount = [];

    /// <summary>Factor on the coins and technology points that monsters drop besides.</summary>
    public fix DropCoinFactor { get; private set; }

    /// <summary>The shares of a defeated troop's loot that fall: least and most.</summary>
    public fix2 DropCurrencyWhenDie { get; private set; }
    public fix2 DropTecPointWhenDie { get; private set; }

    /// <summary>The range of the chance that a piece of equipment falls.</summary>
    public fix2 DropEquipmentWhenDie { get; private set; }

    /// <summary>Sizes of the piles, none outside the rifts.</summary>
    public fix2[]? SplitCurrency => Current?.Stage.SplitCurrency;
    public fix2[]? SplitTecPoint => Current?.Stage.SplitTecPoint;

    public override fix? LootFactor => DropCoinFactor;
    public override bool IsTreasureHunt => true;

    public override fix2 FallingShare(DropData drop) => drop.LootsType switch
    {
        DropData.LootsEnum.Currency => DropCurrencyWhenDie,
        DropData.LootsEnum.TecPoint => DropTecPointWhenDie,
        _ => DropEquipmentWhenDie,
    };

    public override fix2[]? PilesOf(DropData drop) => drop.LootsType == DropData.LootsEnum.Currency ? SplitCurrency : SplitTecPoint;

    public override void FindTreasure(RectFix view, List<fix3> places)
    {
        foreach (PropData prop in _propProxy.PropList)
        {
            if (prop.Drop.LootsType != DropData.LootsEnum.None && view.Contains(new fix2(prop.Position.x, prop.Position.z)))
                places.Add(prop.Position);
        }
    }

    private void ClearLoot()
    {
        _loots.Clear();
        _killCount.Clear();
        DropCoinFactor = fix.Zero;
        DropCurrencyWhenDie = DropEquipmentWhenDie = DropTecPointWhenDie = fix2.zero;
    }

    private void SetLoots(CsChallengeRiftsEnterRes? granted)
    {
        ClearLoot();
        DropCoinFactor = granted == null ? fix.One : granted.Factor / Properties.Scale;
        MiscConfig.Get(221, out fix2 currency);
        MiscConfig.Get(222, out fix2 equipment);
        MiscConfig.Get(226, out fix2 tecPoint);
        (DropCurrencyWhenDie, DropEquipmentWhenDie, DropTecPointWhenDie) = (currency, equipment, tecPoint);
        if (Manager.GetDropConfig(_stageId) is not { } rules)
            return;
        foreach ((int quality, List<int> drops) in GetLootsByQuality(granted?.Items ?? [], rules))
        {
            DropConfig rule = GetDropConfig(quality, rules)!;
            foreach (int drop in drops)
                AssignToKill(drop, rule);
        }
    }

    /// <summary>One entry for each unit. What has no rule is left out.</summary>
    private SortedDictionary<int, List<int>> GetLootsByQuality(RepeatedField<CsChallengeRiftsItem> items, List<DropConfig> rules)
    {
        var loots = new SortedDictionary<int, List<int>>();
        foreach (CsChallengeRiftsItem item in items)
        {
            if (_propProxy.Manager.GetDropData(item.DefId) is not { } drop || GetDropConfig(drop.Quality, rules) == null)
                continue;
            if (!loots.TryGetValue(drop.Quality, out List<int>? drops))
                loots.Add(drop.Quality, drops = []);
            for (long i = 0; i < item.Num; i++)
                drops.Add(item.DefId);
        }
        return loots;
    }

    private static DropConfig? GetDropConfig(int quality, List<DropConfig> rules) =>
        rules.Find(rule => rule.Quality == quality && rule.IsUsable);

    // Two draws for each unit.
    private void AssignToKill(int drop, DropConfig rule)
    {
        int[] killCounts = rule.KillCount!;
        int total = 0;
        for (int i = 0; i < killCounts.Length; i++)
            total += killCounts[i] * rule.Weight![i];
        int draw = Random.NextInt(0, total);

        // The sum may equal the draw: the first choice has a value more than its share, the last one less.
        int choice = 0, last = killCounts.Length - 1;
        for (int sum = killCounts[0] * rule.Weight![0]; sum < draw && choice < last; sum += killCounts[choice] * rule.Weight[choice])
            choice++;
        int kill = Random.NextInt(1, killCounts[choice] + 1);
        MonsterData.MonsterEnum grade = rule.Category[choice];
        if (!_loots.TryGetValue(grade, out Dictionary<int, SortedDictionary<int, int>>? kills))
            _loots.Add(grade, kills = []);
        if (!kills.TryGetValue(kill, out SortedDictionary<int, int>? drops))
            kills.Add(kill, drops = []);
        drops[drop] = drops.GetValueOrDefault(drop) + 1;
    }

    /// <summary>The loot of a monster that was killed now, by drop. Every call counts as a kill.</summary>
    public override SortedDictionary<int, int>? GetDropInfo(MonsterData monster)
    {
        if (!IsEnabled || !_loots.TryGetValue(monster.Category, out Dictionary<int, SortedDictionary<int, int>>? kills))
            return null;
        int kill = _killCount[monster.Category] = _killCount.GetValueOrDefault(monster.Category) + 1;
        return kills.GetValueOrDefault(kill);
    }

    /// <summary>What the player keeps, and what his teammates keep.</summary>
    public override void AddLoots(TroopData troop, int dropId, int count)
    {
        if (count == 0)
            return;
        var item = new CsChallengeRiftsItem { DefId = dropId, Num = count };
        if (troop.IsMine)
            _csLeave.Items.Add(item);
        else if (troop.Camp == MyCamp)
            _csLeave.TeamItems.Add(item);
    }

    /// <summary>The troop leaves with its bag.</summary>
    private void TakeAllLoots(TroopData troop)
    {
        if (_propProxy.Manager.GetBag(troop) is not { } bag)
            return;
        AddLoots(troop, bag);
        _propProxy.Manager.RemoveBag(troop);
        _propProxy.Manager.RemoveShortcut(troop);
    }

    /// <summary>Of everybody in the player's team who lives.</summary>
    private void TakeAllLoots()
    {
        foreach (TroopData troop in Troops)
        {
            if (troop.Camp == MyCamp && !troop.IsDead && _propProxy.Manager.GetBag(troop) is { } bag)
                AddLoots(troop, bag);
        }
    }

    private void AddLoots(TroopData troop, SortedDictionary<DropData, int> bag)
    {
        foreach ((DropData drop, int count) in bag)
        {
            if (drop.LootsType != DropData.LootsEnum.None)
                AddLoots(troop, drop.Id, count);
        }
    }

    /// <summary>A pile of no named size is drawn as the smallest.</summary>
    public override fix GetLootsScale(DropData.LootsEnum kind, int count)
    {
        fix2[]? piles = kind switch
        {
            DropData.LootsEnum.Currency => SplitCurrency,
            DropData.LootsEnum.TecPoint => SplitTecPoint,
            _ => null,
        };
        if (piles is not { Length: > 0 })
            return fix.One;
        fix2 smallest = piles[0];
        foreach (fix2 pile in piles)
        {
            if (fix.FloorToInt(pile.x) == count)
                return pile.y;
            if (pile.x < smallest.x)
                smallest = pile;
        }
        return smallest.y;
    }
}
