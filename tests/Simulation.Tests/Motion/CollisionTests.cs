namespace Ombrel.Simulation.Tests.Motion;

public sealed class CollisionTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly MotionProxy _motion;
    private readonly SlotMap<uint, RoleData> _units;

    public CollisionTests()
    {
        _motion = _game.Get<MotionProxy>();
        _units = _game.Get<RoleProxy>().Manager.RoleDic;
        _game.Facade.LogicFrame.SetRandomSeed(5);
    }

    public void Dispose() => _game.Dispose();

    private CollisionHandler Collisions => _motion.CollisionHandler;

    [Theory]
    [InlineData(1.5f, 0f, true, 0f, 0f, 0f)]
    [InlineData(1f, 0f, true, 1f, 0f, 0.5f)]
    [InlineData(1.6f, 0f, false, 0f, 0f, 0f)]
    public void CirclesPushAwayFromTheirMiddle(float x, float z, bool hit, float normalX, float normalZ, float depth)
    {
        var circle = new CircleCollider();
        circle.Init(fix3.zero, 1);
        var unit = new TestUnit(1, 0, 0, 0, width: 1);
        Assert.Equal(hit, CollisionHandler.CollisionWithCircle(unit, circle, new fix3(x, 0, z), out fix3 normal, out fix deep));
        Assert.Equal(depth, (float)deep, 0.0001f);
        if (depth > 0)
            Assert.Equal((normalX, normalZ), ((float)normal.x, (float)normal.z));
    }

    [Theory]
    [InlineData(1.5f, 0.25f, 1f, 0f, 0.5f)]
    [InlineData(2.1f, 0f, 0f, 0f, 0f)]
    [InlineData(0.5f, 0.9f, 1f, 0f, 1.118f)]
    [InlineData(0f, 0f, 0f, 0f, 1f)]
    public void BoxesPushOutOfTheNearestSide(float x, float z, float normalX, float normalZ, float depth)
    {
        var box = new BoxCollider();
        box.Init(fix3.zero, new fix2(2, 2), fix2.zero);
        var unit = new TestUnit(1, 0, 0, 0, width: 1);
        Assert.Equal(depth > 0, CollisionHandler.CollisionWithBox(unit, box, new fix3(x, 0, z), out fix3 normal, out fix deep));
        Assert.Equal(depth, (float)deep, 0.001f);
        Assert.Equal((normalX, normalZ), ((float)normal.x, (float)normal.z));
    }

    [Fact]
    public void TurnedBoxesCollideAlongTheirOwnAxes()
    {
        var box = new BoxCollider();
        box.Init(fix3.zero, new fix2(4, 2), new fix2(0, 1));
        Assert.True(CollisionHandler.CollisionWithBox(new fix3(0, 0, 1.5f), 0, box));
        Assert.False(CollisionHandler.CollisionWithBox(new fix3(1.5f, 0, 0), 0.4f, box));
        Assert.True(CollisionHandler.CollisionWithBox(new fix3(1.5f, 0, 0), 0.5f, box));

        var unit = new TestUnit(1, 0, 0, 0, width: 1);
        Assert.True(CollisionHandler.CollisionWithBox(unit, box, new fix3(0, 0, 2.5f), out fix3 normal, out fix depth));
        Assert.Equal((0f, 1f, 0.5f), ((float)normal.x, (float)normal.z, (float)depth));
    }

    [Fact]
    public void ObstaclesComeFromTheirTextUntilAShortEntry()
    {
        var found = new List<ICollider>();
        _motion.AddStaticCollider(new fix2(100, 100), null);
        _motion.AddStaticCollider("500,1000,1000,1000;1500,1000,2000,1500;2000,3000,3000,4000;7,7;1000,9000,9000,500", new fix3(20, 0, 30), found);
        CircleCollider circle = Assert.IsType<CircleCollider>(Assert.Single(found));
        Assert.Equal(new fix3(21, 0, 32), circle.Position);
        Assert.Equal((fix)1.5f, circle.ColliderRadius);

        Assert.True(Collisions.IsCollision(new fix3(21, 0, 34), fix.Half));
        Assert.False(Collisions.IsCollision(new fix3(22.4f, 0, 33.4f), fix.FromRaw(1 << 29)));
        _motion.RemoveStaticCollider(found);
        Assert.Empty(found);
        Assert.False(Collisions.IsCollision(new fix3(21, 0, 32), fix.Half));

        // At the end of a battle buildings give theirs back when all are gone.
        _motion.AddStaticCollider("1000,1000,2000,1500", fix3.zero, found);
        int complaints = _game.Complaints.Count;
        _motion.Clear();
        _motion.RemoveStaticCollider(found);
        Assert.Equal(complaints, _game.Complaints.Count);
    }

    [Fact]
    public void FollowersPartByHalfTheirOverlapEach()
    {
        var a = new TestUnit(1, 10, 10, fix.Half) { IsStatic = false };
        var b = new TestUnit(2, 10.6f, 10, fix.Half) { IsStatic = false };
        Collisions.CollideOld([a, b]);
        Assert.Equal((9.8f, 10.8f), (Rounded(a.Position.x), Rounded(b.Position.x)));

        // One that cannot walk stays, and the other takes the whole way.
        a = new TestUnit(1, 10, 10, fix.Half) { IsStatic = true, Speed = 0 };
        b = new TestUnit(2, 10.6f, 10, fix.Half) { IsStatic = false };
        Collisions.CollideOld([a, b]);
        Assert.Equal((10f, 11f), (Rounded(a.Position.x), Rounded(b.Position.x)));
    }

    /// <summary>Most pairs of a crowd are passed over; the outcome is that of all pairs in their order.</summary>
    [Theory]
    [InlineData(70, 6)]
    [InlineData(600, 12)]
    [InlineData(600, 200)]
    public void CrowdsArePushedAsIfEveryPairWereTried(int count, int side)
    {
        List<RoleData> crowd = MakeCrowd(), same = MakeCrowd();
        for (int frame = 0; frame < 3; frame++)
        {
            Collisions.CollideOld(crowd);
            for (int i = 0; i < count; i++)
            {
                fix3 position = same[i].Position;
                for (int j = i + 1; j < count; j++)
                    Collisions.CollideOldNext(same[i], ref position, same[i].Model.ColliderRadius, same[j]);
            }
            Assert.Equal(same.ConvertAll(unit => unit.Position), crowd.ConvertAll(unit => unit.Position));
        }

        List<RoleData> MakeCrowd()
        {
            var random = new FixRandom(7);
            List<RoleData> units = [];
            for (uint id = 1; id <= count; id++)
            {
                units.Add(new TestUnit(id, random.NextFix(side) - 3, random.NextFix(side) - 3, random.NextFix(fix.Half))
                {
                    IsStatic = id % 3 == 0, Speed = id % 5,
                });
            }
            return units;
        }
    }

    [Fact]
    public void CrowdsOfTowerDefencePartWithSomeChance()
    {
        var group = new TestGroup(9, 10, 3, 3);
        var a = new TestUnit(1, 10, 10, fix.Half) { Group = group };
        var b = new TestUnit(2, 10.9f, 10, fix.Half) { Group = group };
        var enemy = new TestUnit(3, 10.5f, 10, fix.Half) { Group = new TestGroup(8, 10, 3, 3) { Camp = 2 } };
        foreach (TestUnit unit in new[] { a, b, enemy })
            _units.Add(unit.Id, unit);

        Collisions.TowerDefenceColide(0.1f);
        Assert.Equal(0.06f, Moved(a, 10), 0.0005f);
        Assert.Equal(0.06f, Moved(b, 10.9f), 0.0005f);
        Assert.True(a.Position.x < 10 && b.Position.x > 10.9f);
        Assert.Equal(10.5f, (float)enemy.Position.x);

        // The heavier one stays.
        a.Position = new fix3(10, 0, 10);
        b.Position = new fix3(10.9f, 0, 10);
        a.Model.ColliderPriority = 2;
        Collisions.TowerDefenceColide(0.1f);
        Assert.Equal(0f, Moved(a, 10));
        Assert.Equal(0.12f, Moved(b, 10.9f), 0.0005f);
    }

    private static float Moved(TestUnit unit, fix x) => (float)fix3.Distance(unit.Position, new fix3(x, 0, 10));

    private static float Rounded(fix value) => float.Round((float)value, 4);
}
