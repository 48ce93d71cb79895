using Utilities;

namespace Ombrel.Simulation.Tests.Troops;

public class GroupSearchTests
{
    private readonly TroopField _field = new();

    // The searcher stands at the border of its cell: the next cell's unit is nearer than the one in its own.
    [Fact]
    public void TheNearestUnitOfTheFirstTwoRingsIsFound()
    {
        TroopData searcher = _field.Troop(1, 1, TroopField.At(30, 20), 0);
        TroopData enemy = _field.Troop(2, 2, TroopField.At(30, 30), 2);
        searcher.Target = enemy;
        enemy.Soldiers[0].Position = TroopField.At(8.5, 9);
        enemy.Soldiers[1].Position = TroopField.At(12.5, 9);

        Assert.Equal(enemy.Soldiers[1], _field.Groups.FindNearestTarget(false, searcher, TroopField.At(11.5, 9), 1));

        // Rings that lie beyond the distance are still walked to their end.
        enemy.Soldiers[0].Position = TroopField.At(19.5, 9);
        enemy.Soldiers[1].Position = TroopField.At(40, 9);
        Assert.Equal(enemy.Soldiers[0], _field.Groups.FindNearestTarget(false, searcher, TroopField.At(11.5, 9), 1));
    }

    [Fact]
    public void AUnitThatJoinsInTheFirstCellIsUnseenUntilItLeavesIt()
    {
        TroopData searcher = _field.Troop(1, 1, TroopField.At(30, 20), 0);
        TroopData enemy = _field.Troop(2, 2, TroopField.At(30, 30), 1);
        searcher.Target = enemy;
        SoldierData joined = enemy.Soldiers[0];
        joined.Grid!.Clear(joined);
        joined.Position = TroopField.At(1, 1);
        _field.Groups.RoleAddedToGroup(joined);

        Assert.Null(_field.Groups.FindNearestTarget(false, searcher, TroopField.At(2, 2), 1));
        joined.Position = TroopField.At(5, 1);
        joined.Position = TroopField.At(1, 1);
        Assert.Equal(joined, _field.Groups.FindNearestTarget(false, searcher, TroopField.At(2, 2), 1));
    }

    // Four followers and a leader stand within reach, all in the cell of the searcher.
    [Theory]
    [InlineData(2, 2, 2)] // followers too many drop out, a draw each
    [InlineData(4, 4, 0)]
    [InlineData(5, 5, 1)] // the leader fills up
    [InlineData(9, 5, 1)]
    [InlineData(1, 4, 0)] // one without a skill: all of them, sorted
    public void ResultsAreTrimmedAndFilledAtRandom(int count, int found, int draws)
    {
        TroopData searcher = _field.Troop(1, 1, TroopField.At(22, 22), 0);
        _field.Troop(2, 2, TroopField.At(22.5, 22), 4);
        var result = new ObjectPool<FightCalculator.NearestRole>();
        int before = _field.Game.Facade.LogicFrame.CallRandomTimes;

        Assert.True(_field.Groups.FindNearestUnits(
            false, searcher, count, searcher.Position, 6, result, null, null, null, false, FindAllType.None));

        Assert.Equal(found, result.Count);
        Assert.Equal(draws, _field.Game.Facade.LogicFrame.CallRandomTimes - before);
        if (count == 1)
            Assert.True(result[0].Distance < result[3].Distance);
    }

    [Fact]
    public void GroupsAreFoundByReachSideAndStealth()
    {
        TroopData searcher = _field.Troop(1, 1, TroopField.At(20, 20), 0);
        TroopData ally = _field.Troop(2, 1, TroopField.At(21, 20), 0);
        TroopData near = _field.Troop(3, 2, TroopField.At(26, 20), 0);
        TroopData far = _field.Troop(4, 2, TroopField.At(32, 20), 0);
        GroupData? Nearest(int distance) => _field.Groups.FindNearestGroup(false, searcher, searcher.Position, distance);

        Assert.Null(Nearest(1)); // reach is the distance and the other's attack radius of 4
        Assert.Equal(near, Nearest(10));
        near.IsStealth = true;
        Assert.Equal(far, Nearest(10));
        Assert.Equal(searcher, _field.Groups.FindNearestGroup(true, ally, searcher.Position, 10));

        // With nobody around, a living target counts from anywhere.
        searcher.Target = far;
        List<GroupData> groups = [];
        Assert.True(_field.Groups.FindGroups(false, searcher, TroopField.At(5, 35), 1, groups));
        Assert.Equal([far], groups);
    }

    [Fact]
    public void ATakenIdIsRefusedAndNobodyHearsOfTheGroup()
    {
        TroopData first = _field.Troop(7, 1, TroopField.At(20, 20), 0);
        List<object?> heard = [];
        _field.Game.Facade.AddEventListener(MEventType.AddGroup, args => heard.Add(args.Data), 0);
        _field.Game.Facade.AddEventListener(MEventType.RemoveGroup, args => heard.Add(args.Data), 0);

        TroopData second = _field.Troop(7, 2, TroopField.At(30, 20), 0);
        _field.Groups.RemoveGroup(second);

        Assert.Empty(heard);
        Assert.Equal(first, _field.Groups.GetGroup(7));
        Assert.Contains(_field.Game.Complaints, text => text.StartsWith("Error Group id 7"));
    }
}
