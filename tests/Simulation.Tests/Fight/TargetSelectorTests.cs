using CSCommon.Rogue;

namespace Ombrel.Simulation.Tests.Fight;

public sealed class TargetSelectorTests : IDisposable
{
    private const byte Tag = 7;

    private readonly FightField _field = new();
    private readonly RoleData _attacker;
    private readonly List<RoleData> _enemies;

    // Three enemies to the right, each farther and weaker than the one before.
    public TargetSelectorTests()
    {
        _attacker = _field.Troop(1, 20, 2).Soldiers[0];
        _enemies = _field.Troop(2, 24, 3, heroes: 0).Followers;
        for (int i = 0; i < _enemies.Count; i++)
        {
            _enemies[i].Position = _attacker.Position + new fix3(1 + i, 0, 0);
            _enemies[i].Hp = 90 - 30 * i;
            _enemies[i].Attribute.Armor = i == 1 ? 5 : i;
        }
    }

    public void Dispose() => _field.Dispose();

    [Theory]
    [InlineData(FindTargetModes.RangeTarget, "0,0", 0)]
    [InlineData(FindTargetModes.RangeTarget, "1000,0", 2)]
    [InlineData(FindTargetModes.RangeTarget, "500,0", -1)]
    [InlineData(FindTargetModes.Property, "49000,1000,0", 1)]
    [InlineData(FindTargetModes.HpPersent, "0,0", 2)]
    [InlineData(FindTargetModes.MostUnits, "0", 0)]
    [InlineData(FindTargetModes.Buffless, "0", 0)]
    [InlineData(FindTargetModes.AngerPercent, "0,0", -1)]
    public void EachModeHasItsOwnMeasure(FindTargetModes mode, string numbers, int expected)
    {
        ITargetSelector selector = Create(mode, numbers)!;
        Assert.Equal(expected < 0 ? null : _enemies[expected], Find(selector));
    }

    [Fact]
    public void TheFilterDropsWhoIsNotWanted()
    {
        ITargetSelector selector = Create(FindTargetModes.RangeTarget, "0,0")!;
        selector.Excludes.Add(_enemies[0]);
        _enemies[1].NotSelectable = true;
        Assert.Equal(_enemies[2], Find(selector));

        // Within its own radius of the reach, but not on the very border.
        fix border = (_enemies[2].Position - _attacker.Position).length - _enemies[2].Radius;
        Assert.Null(Find(selector, border));
        Assert.Equal(_enemies[2], Find(selector, border + 0.01f));

        ((ITargetSelectorNeedPriorityTags)selector).PriorityTags = new TagData([Tag]);
        selector.Clear();
        _enemies[2].TagData = new TagData([Tag]);
        Assert.Equal(_enemies[2], Find(selector));
    }

    [Fact]
    public void AmongAlliesTheAttackerItselfIsOne()
    {
        Assert.Equal(_attacker, Find(Create(FindTargetModes.RangeTarget, "0,1000")!));
        _attacker.Hp = 50;
        Assert.Equal(_attacker, Find(Create(FindTargetModes.HpPersent, "0,1000")!));
    }

    [Fact]
    public void ARandomSearchAlwaysDrawsOnce()
    {
        ITargetSelector selector = Create(FindTargetModes.RamdomTarget, "0")!;
        int before = _field.Game.Facade.LogicFrame.CallRandomTimes;
        Assert.Contains(Find(selector), _enemies);
        selector.Excludes.UnionWith(_enemies);
        Assert.Null(Find(selector));
        Assert.Equal(2, _field.Game.Facade.LogicFrame.CallRandomTimes - before);
    }

    // What is given back keeps its priority tags for the next user; what is dropped comes back as new.
    [Fact]
    public void OnlySelectorsThatWereGivenBackKeepSettings()
    {
        ITargetSelector tagged = Create(FindTargetModes.RangeTarget, "0,0", Tag)!;
        Factory.DropTargetSelector(tagged);
        ITargetSelector next = Create(FindTargetModes.RangeTarget, "0,0")!;
        Assert.Same(tagged, next);
        Assert.True(TagData.IsEmpty(((TargetSelector)next).PriorityTags));

        tagged = Create(FindTargetModes.RangeTarget, "0,0", Tag)!;
        Factory.RecycleTargetSelectors(tagged);
        Assert.True(TagData.Contains(((TargetSelector)Create(FindTargetModes.RangeTarget, "0,0")!).PriorityTags, Tag));

        // A new battle starts with new ones, whoever still gives an old one back.
        Factory.ClearAllTargetSelectors();
        Factory.RecycleTargetSelectors(tagged);
        Assert.True(TagData.IsEmpty(((TargetSelector)Create(FindTargetModes.RangeTarget, "0,0")!).PriorityTags));
    }

    private TargetSelectorFactory Factory => _field.Game.Facade.TargetSelectorFactory;

    private ITargetSelector? Create(FindTargetModes mode, string numbers, params byte[] priorityTags) =>
        Factory.CreateTargetSelector(mode, RowCells.Fixes(numbers)!, 10, null, 2, priorityTags, null);

    private RoleData? Find(ITargetSelector selector, fix radius = default) => selector.FindTarget(_attacker, _attacker.Position, radius);
}
