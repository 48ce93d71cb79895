namespace Ombrel.Simulation.Tests.Buff;

public sealed class BuffStackingTests : IDisposable
{
    private const uint Owner = 7;

    // Every buff stands there in two levels with at most two beside one another; the second level lasts longer.
    private readonly TestGame _game = new(("Buff", string.Join('\n', Enumerable.Range(0, 5).SelectMany(kind => new[]
    {
        BuffRow.Of(9000 + kind, 4000, (11, "2"), (40, kind.ToString())),
        BuffRow.Of(9000 + kind, 6000, (1, "2"), (11, "2"), (40, kind.ToString())),
    }).Append(BuffRow.Of(9010, 5000, (39, "1000,1000"))))));

    private readonly BuffManager _manager;

    public BuffStackingTests() => _manager = new BuffManager();

    public void Dispose() => _game.Dispose();

    // Each live buff as level:seconds left; a second passes before the last one comes.
    [Theory]
    [InlineData(BuffData.OverlapTypeEnum.None, "1", "1", "1:3", "", "")]
    [InlineData(BuffData.OverlapTypeEnum.Normal, "1", "1", "1:3 1:4", "", "")]
    [InlineData(BuffData.OverlapTypeEnum.Normal, "1 2", "1", "1:3 2:4", "2:4", "")]
    [InlineData(BuffData.OverlapTypeEnum.Single, "1 2", "2", "1:3 2:5", "", "")]
    [InlineData(BuffData.OverlapTypeEnum.Cover, "1 2", "1", "1:3 2:5 1:4", "", "2:5")]
    [InlineData(BuffData.OverlapTypeEnum.OverlapTimer, "1", "2", "1:4 2:6", "", "")]
    [InlineData(BuffData.OverlapTypeEnum.OverlapTimer, "1 2", "1", "1:4 2:6", "", "")]
    public void TheKindOfStackingDecides(
        BuffData.OverlapTypeEnum kind, string before, string added, string expected, string renewed, string replaced)
    {
        int id = 9000 + (int)kind;
        foreach (string level in before.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            _manager.AddBuff(Owner, id, int.Parse(level), out _, out _);
        foreach (BuffData buff in _manager.GetBuff(Owner)!)
            buff.LifeTime -= 1;

        _manager.AddBuff(Owner, id, int.Parse(added), out BuffData? updatedBuff, out BuffData? removeBuff);

        Assert.Equal(expected, string.Join(' ', _manager.GetBuff(Owner)!.Select(Text)));
        Assert.Equal(renewed, Text(updatedBuff));
        Assert.Equal(replaced, Text(removeBuff));
    }

    [Fact]
    public void TheShieldThatEndsFirstIsUsedUpFirst()
    {
        BuffData first = _manager.AddBuff(Owner, 9010, 1, out _, out _)!;
        first.LifeTime = 8;
        BuffData second = _manager.AddBuff(Owner, 9010, 1, out _, out _)!;
        second.LifeTime = 3;
        BuffData third = _manager.AddBuff(Owner, 9010, 1, out _, out _)!;

        Assert.Equal([first, third, second], _manager.GetShield(Owner));
        _manager.RemoveBuff(first, out bool isLast);
        Assert.False(isLast);
        _manager.RemoveBuff(second, out _);
        _manager.RemoveBuff(third, out isLast);
        Assert.True(isLast);
        Assert.Null(_manager.GetBuff(Owner));
    }

    private static string Text(BuffData? buff) => buff == null ? "" : $"{buff.Level}:{fix.FloorToInt(buff.LifeTime)}";
}
