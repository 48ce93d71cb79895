namespace CSCommon.WildMonster.Data;

/// <summary>One row of the monster group table: a group with its own condition to appear. All its groups share the row.</summary>
public partial class MonsterGroupConfig
{
    public const int Columns = 26;

    /// <summary>The row of records that stand for no group yet.</summary>
    public static readonly MonsterGroupConfig None = new();

    private MonsterGroupConfig()
    {
    }

    public MonsterGroupConfig(RowCells row)
    {
        Id = row.Int(0);
        SubGroup = row.Int(1);
        SpawnInfo = SpawnTypeInfo.Of(row.Fixes(2));
        SpawnPoint = PointOf(row.Fix2(3));
        RandomSpawnPoint = ReadRandomPoints(row.Fixes(4));
        Camp = row.Int(5);
        AttackAllyFirst = row.Bool(6);
        Speed = row.Fix(7);
        LeaderPowerFactor = row.Fix(8);
        LeaderPropertyScalingId = row.Int(9);
        Leaders = ReadMonsters(row.Texts(10));
        if (Leaders == null)
            Log.Error("首领不能为空 " + Id);
        RandomLeader = row.Ints(11);
        FollowerPowerFactor = row.Fix(12);
        FollowerPropertyScalingId = row.Int(13);
        Followers = ReadMonsters(row.Texts(14));
        AttackMode = (AttackModeEnum)row.Int(15);
        ActionType = (ActionTypeEnum)row.Int(16);
        PatrolWay = row.Points(17) is { } way ? [.. way, SpawnPoint] : null;
        PatrolHoldTime = ReadHoldTimes(row.Fixes(18));
        ContinueAttack = row.Bool(19);
        AttackRadius = row.Fix(20);
        AttackDiameter = AttackRadius * fix.Two;
        AttackRadiusSq = AttackRadius * AttackRadius;
        ExitFightRadius = row.Fix(21);
        HurtRadius = row.Fix(22);
        AlertRadius = row.Fix(23);
        ColliderRadius = row.Fix(24);
        AutoFormation = row.Bool(25);
    }

    public int Id { get; }

    /// <summary>Groups with the same number, 0 apart, count as one when the spawner waits for their end.</summary>
    public int SubGroup { get; }

    /// <summary>None for a row that the spawner never places.</summary>
    public SpawnTypeInfo? SpawnInfo { get; }

    /// <summary>Zero for none.</summary>
    public fix3 SpawnPoint { get; }

    public fix3[]? RandomSpawnPoint { get; }

    /// <summary>0 for the camp that all wild monsters of a battle share.</summary>
    public int Camp { get; }

    /// <summary>Prefers other monsters to troops.</summary>
    public bool AttackAllyFirst { get; }

    /// <summary>0 for a group that never moves.</summary>
    public fix Speed { get; }

    /// <summary>Shares of the stage's power.</summary>
    public fix LeaderPowerFactor { get; }

    public fix FollowerPowerFactor { get; }
    public int LeaderPropertyScalingId { get; }
    public int FollowerPropertyScalingId { get; }

    /// <summary>An entry that can't be read is empty.</summary>
    public MonsterInfo?[]? Leaders { get; }

    /// <summary>Each leader is one of these by chance.</summary>
    public int[]? RandomLeader { get; }

    public MonsterInfo?[]? Followers { get; }
    public AttackModeEnum AttackMode { get; }
    public ActionTypeEnum ActionType { get; }

    /// <summary>Ends where the group appears. A group that appears at a random point writes that point into its row.</summary>
    public fix3[]? PatrolWay { get; }

    /// <summary>Seconds at each point of the way.</summary>
    public fix[]? PatrolHoldTime { get; }

    /// <summary>A wave's group goes on while its leader has a target.</summary>
    public bool ContinueAttack { get; }

    public fix AttackRadius { get; }
    public fix AttackDiameter { get; }
    public fix AttackRadiusSq { get; }
    public fix ExitFightRadius { get; }
    public fix HurtRadius { get; }

    /// <summary>How near a troop is noticed, and how far it is chased.</summary>
    public fix AlertRadius { get; }

    /// <summary>0 for a group that runs through others.</summary>
    public fix ColliderRadius { get; }

    /// <summary>The followers stand in ranks and turn with the group.</summary>
    public bool AutoFormation { get; }

    public MonsterGroupConfig Clone() => (MonsterGroupConfig)MemberwiseClone();

    private static fix3 PointOf(fix2 ground) => new(ground.x, fix.Zero, ground.y);

    private static fix3[]? ReadRandomPoints(fix[]? numbers)
    {
        if (numbers == null)
            return null;
        if (numbers.Length % 2 == 0)
            return RowCells.Points(numbers);
        Log.Error("怪物组随机坐标配置错误 ");
        return null;
    }

    private MonsterInfo?[]? ReadMonsters(string[]? entries) => entries == null ? null : Array.ConvertAll(entries, ReadMonster);

    private MonsterInfo? ReadMonster(string entry)
    {
        if (RowCells.Fixes(entry) is [var id, var facing, var x, var z])
            return new MonsterInfo(fix.FloorToInt(id), facing * F64.CPiOver180, new fix3(x, fix.Zero, z));
        Log.Error("怪物组首领或喽啰参数配置错误 怪物组id：" + Id + " 配置：" + entry);
        return null;
    }

    private fix[]? ReadHoldTimes(fix[]? numbers)
    {
        if (numbers == null || PatrolWay == null)
            return null;
        if (numbers.Length == PatrolWay.Length - 1)
            return [.. numbers, fix.Zero];
        Log.Error("巡逻路点个数个路点停留个数不一致： 怪物组id：" + Id);
        return null;
    }
}
