using BoxData = CSCommon.Box.Data.BoxData;

namespace CSCommon.Box;

// What is in a box depends on what the group found before.
public partial class BoxProxy
{
    /// <summary>By group and item: how often the item could have come since it came last.</summary>
    private readonly Dictionary<uint, Dictionary<int, int>> _pickupTimes = [];

    /// <summary>The running total of a draw.</summary>
    private readonly List<int> _weight = [];

    private void OpenBox(GroupData group, BoxData box)
    {
        if (PickUpItemInBox(group, box) is not { } item)
            return;
        int dropId = item.IsSpecial ? PickUpItemInSpecialItem(group) : item.ItemId;
        _propProxy.AddProp(group, box.Position, dropId);
        if (group.IsMine)
            _stageProxy.Statistics.BuffCnt++;
    }

    private BoxItemData? PickUpItemInBox(GroupData group, BoxData box)
    {
        if (Manager.GetBoxContent(box.Config.Id) is not { } content)
            return null;
        if (!_pickupTimes.TryGetValue(group.Id, out Dictionary<int, int>? times))
            _pickupTimes.Add(group.Id, times = []);
        BoxItemData item = FindDueItem(content, times) ?? content[Draw(_weight)];
        times[item.ItemId] = 0;
        return item;
    }

    /// <summary>Counts the items on and weighs them, up to the first that has to come now.</summary>
    private BoxItemData? FindDueItem(List<BoxItemData> content, Dictionary<int, int> times)
    {
        _weight.Clear();
        int total = 0;
        foreach (BoxItemData item in content)
        {
            int count = times.GetValueOrDefault(item.ItemId) + 1;
            times[item.ItemId] = count;
            if (item.CeilTimes > 0 && count >= item.CeilTimes)
                return item;
            total += item.Weight + (item.IncWeight > 0 ? item.IncWeight * count : 0);
            _weight.Add(total);
        }
        return null;
    }

    private int PickUpItemInSpecialItem(GroupData group)
    {
        if (Manager.GetSpecialItemList(group.Rank) is not { } items)
            return 0;
        _weight.Clear();
        foreach (BoxSpecialItemData item in items)
            _weight.Add(item.Weight);
        return items[Draw(_weight)].ItemId;
    }

    /// <summary>The place of a draw among running totals. A total belongs to its own place, 0 to the first.</summary>
    private int Draw(List<int> totals)
    {
        int drawn = Random.NextInt(0, totals[^1]);
        for (int i = 1; i < totals.Count; i++)
        {
            if (totals[i - 1] < drawn && drawn <= totals[i])
                return i;
        }
        return 0;
    }
}
