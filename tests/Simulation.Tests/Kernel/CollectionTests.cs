using Utilities;

namespace Ombrel.Simulation.Tests.Kernel;

public class CollectionTests
{
    [Fact]
    public void PlacesFreedLastAreTakenFirst()
    {
        var map = new SlotMap<uint, string> { };
        foreach (uint id in new uint[] { 1, 2, 3, 4 })
            map.Add(id, "u" + id);
        map.Remove(2);
        map.Remove(4);
        map.Add(5, "u5");
        map.Add(6, "u6");
        map.Add(7, "u7");
        var walk = new List<string>();
        foreach (string value in map.Values)
            walk.Add(value);
        Assert.Equal(["u1", "u6", "u3", "u5", "u7"], walk);
    }

    [Fact]
    public void SortIsRightAndKeepsItsOrderOfEquals()
    {
        var random = new Random(3);
        foreach (int count in new[] { 0, 1, 2, 3, 16, 17, 100, 1000 })
        {
            var items = Enumerable.Range(0, count).Select(_ => random.Next(50)).ToList();
            var expected = items.Order().ToList();
            BattleSort.Sort(items, (a, b) => a.CompareTo(b));
            Assert.Equal(expected, items);
        }
        // Up to 16 elements stay as they were when nothing is ever less.
        List<int> few = [3, 1, 2, 9, 4];
        BattleSort.Sort(few, (_, _) => 0);
        Assert.Equal([3, 1, 2, 9, 4], few);
        // Comparisons that make no sense end all the same.
        var many = Enumerable.Range(0, 500).ToList();
        BattleSort.Sort(many, (_, _) => -1);
        BattleSort.Sort(many, (_, _) => 1);
        Assert.Equal(Enumerable.Range(0, 500), many.Order());
        // A bad pivot at every turn falls back to the heap.
        var killer = Enumerable.Range(0, 4000).Select(i => i % 2 == 0 ? i : 4000 - i).ToList();
        BattleSort.Sort(killer, (a, b) => a.CompareTo(b));
        Assert.Equal(killer.Order(), killer);
    }

    /// <summary>Whoever ended a record may still be at work with it.</summary>
    [Fact]
    public void AnEndedRecordRestsUntilItsOwnersStepIsOver()
    {
        var pool = new RecordPool<int, string>(text => text.Length);
        pool.End("one");
        Assert.Null(pool.Take(3));
        pool.FreeEnded();
        Assert.Null(pool.Take(4));
        Assert.Equal("one", pool.Take(3));
        Assert.Null(pool.Take(3));
    }
}
