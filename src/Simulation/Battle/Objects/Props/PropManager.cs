/*
 * Keeps two stores per group: a bag that counts eaten props by kind, and numbered slots for props
 * that wait to be used. AddToBag raises the count and then lets CombineProp look for a recipe that
 * the bag now fulfils; RemoveCombinedProp takes the ingredients out, and the caller makes the new
 * prop from the returned recipe. AddToShortcut fills the slots, and the caller empties them
 * through RemoveShortcutProp after use. Props lying on the map are not stored here: AddProp only
 * builds the object.
 */
namespace CSCommon.Prop.Data;

/// <summary>The props of a battle: those on the field, and what the groups carry in bags and slots.</summary>
public class PropManager
{
    /// <summary>The slots follow those of the skills.</summary>
    public const int FirstShortcut = 20;

    private const int ShortcutConfig = 97;

    private readonly PropFactory _factory = new();
    private readonly Dictionary<GroupData, SortedDictionary<DropData, int>> _bags = [];
    private readonly Dictionary<GroupData, SlotMap<int, DropData>> _shortcuts = [];
    /// <summary>
    /// Scratch list of RemoveCombinedProp, emptied at the start of each use.
    /// </summary>
    private readonly List<DropData> _used = [];
    private readonly int _maxShortcutCount;

    public PropManager() => MiscConfig.Get(ShortcutConfig, 0, out _maxShortcutCount);

    public DropData? GetDropData(int id) => _factory.GetDropPropConfig(id);

    /// <summary>
    /// Passes a null drop on as a null prop, so a caller can look up a kind and build the prop in
    /// one go.
    /// </summary>
    public PropData? AddProp(uint id, fix3 point, DropData? drop) =>
        drop == null ? null : new PropData(drop) { Id = id, Position = point };

    public void Clear()
    {
        _bags.Clear();
        _shortcuts.Clear();
    }

    /// <summary>
    /// A group without a slot map has not been given a manual prop yet and counts as not full.
    /// </summary>
    public bool IsShortcutFull(GroupData group) =>
        _shortcuts.TryGetValue(group, out SlotMap<int, DropData>? slots) && slots.Count >= _maxShortcutCount;

    /// <summary>Puts the prop into the owner's first free slot.</summary>
    public bool AddToShortcut(PropData prop, out int slotIndex)
    {
        slotIndex = 0;
        if (!_shortcuts.TryGetValue(prop.Owner!, out SlotMap<int, DropData>? slots))
            _shortcuts.Add(prop.Owner!, slots = new());
        if (slots.Count >= _maxShortcutCount)
            return false;
        // Takes the lowest free number. With 20 and 22 in use and room for three, the prop gets
        // 21. Since a full map is refused above, the numbers stay below FirstShortcut plus the
        // maximum, and a full map has its first slot filled.
        slotIndex = FirstShortcut;
        while (!slots.TryAdd(slotIndex, prop.Drop))
            slotIndex++;
        return true;
    }

    public DropData? GetShortcutProp(GroupData group, int slotIndex) =>
        _shortcuts.TryGetValue(group, out SlotMap<int, DropData>? slots) && slots.TryGetValue(slotIndex, out DropData? drop) ? drop : null;

    /// <summary>The first slot with a prop of that usage; which is first depends on how the slots were used before.</summary>
    public bool GetShortcutProp(GroupData group, DropData.UsageEnum usage, out int slotIndex)
    {
        slotIndex = 0;
        if (!_shortcuts.TryGetValue(group, out SlotMap<int, DropData>? slots))
            return false;
        foreach (int index in slots.Keys)
        {
            if (slots[index].Usage != usage)
                continue;
            slotIndex = index;
            return true;
        }
        return false;
    }

    public void RemoveShortcutProp(GroupData group, int slotIndex)
    {
        if (_shortcuts.TryGetValue(group, out SlotMap<int, DropData>? slots))
            slots.Remove(slotIndex);
    }

    public void RemoveShortcut(GroupData group) => _shortcuts.Remove(group);

    public SortedDictionary<DropData, int>? GetBag(GroupData group) => _bags.GetValueOrDefault(group);

    public void RemoveBag(GroupData group) => _bags.Remove(group);

    /// <summary>Keeps what was eaten, if it is of a kind to be kept. Returns the recipe that this completed.</summary>
    public PropCombineData? AddToBag(PropData prop)
    {
        if (!prop.Drop.DropWhenDie)
            return null;
        GroupData owner = prop.Owner!;
        if (!_bags.TryGetValue(owner, out SortedDictionary<DropData, int>? bag))
            _bags.Add(owner, bag = []);
        int count = bag.GetValueOrDefault(prop.Drop) + prop.Count;
        bag[prop.Drop] = count;
        HostLuaBridge.AddPropToBag(owner.Id, prop.Drop.Id, prop.Count);
        // A bag that holds one single prop is not checked against the recipes.
        return bag.Count == 1 && count == 1 ? null : CombineProp(owner.Id, bag);
    }

    private PropCombineData? CombineProp(uint ownerId, SortedDictionary<DropData, int> bag)
    {
        // The first recipe that is fulfilled wins, so one added prop uses up at most one recipe.
        foreach (PropCombineData recipe in _factory.PropCombineConfig)
        {
            int sum = 0;
            foreach ((DropData drop, int count) in bag)
            {
                if (Array.IndexOf(recipe.Prop, drop.Id) >= 0)
                    sum += count;
            }
            // Counts of different listed kinds add up: with a minimum of 3, two of one kind and
            // one of another are enough.
            if (sum < recipe.MinCount)
                continue;
            RemoveCombinedProp(ownerId, bag, recipe);
            return recipe;
        }
        return null;
    }

    private void RemoveCombinedProp(uint ownerId, SortedDictionary<DropData, int> bag, PropCombineData recipe)
    {
        int needed = recipe.MinCount;
        _used.Clear();
        // The bag runs in order of drop id, so the lowest ids are used up first. The kinds are
        // only noted here, because a dictionary must not change while it is enumerated.
        foreach ((DropData drop, int count) in bag)
        {
            if (needed <= 0)
                break;
            if (Array.IndexOf(recipe.Prop, drop.Id) >= 0)
            {
                _used.Add(drop);
                needed -= count;
            }
        }
        // Of the last kind some may be left.
        for (int i = 0; i < _used.Count; i++)
        {
            DropData drop = _used[i];
            // When the loop ends, needed is zero or below, and its negative is the surplus of the
            // last kind. With a minimum of 5 and counts of 3 and 4, needed goes 5, 2, -2: the
            // first kind goes entirely, and of the second 2 are taken and 2 stay.
            int left = i == _used.Count - 1 ? -needed : 0;
            HostLuaBridge.RemovePropFromBag(ownerId, drop.Id, bag[drop] - left);
            if (left > 0)
                bag[drop] = left;
            else
                bag.Remove(drop);
        }
    }
}
