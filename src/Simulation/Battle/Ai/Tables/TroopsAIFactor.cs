namespace CSCommon.TroopsAI;

/// <summary>The tables of robots and their behaviour, and how strong the robots of a battle are.</summary>
public class TroopsAIFactor
{
    private readonly DesignTable<TroopRobotData> _robots = new("Robot", TroopRobotData.Columns, cells => new(cells));
    private readonly DesignTable<RobotLineupData> _robotLineups = new("RobotLineup", RobotLineupData.Columns, cells => new(cells));
    private readonly DesignTable<RobotAttributeData> _robotAttributes =
        new("RobotAttribute", RobotAttributeData.Columns, cells => new(cells));

    private readonly DesignTable<TroopAIData> _ais = new("AI", TroopAIData.Columns, cells => new(cells));
    private readonly DesignTable<TroopAIComprehensiveScale> _comprehensives =
        new("AIComprehensiveScale", TroopAIComprehensiveScale.Columns, cells => new(cells));

    private readonly fix[]? _loseStreakScaling;
    private readonly int[]? _lowerRobotCount;
    private readonly fix[]? _powerOffset;
    private readonly fix[]? _powerRange;
    private RobotNameData[]? _nameLib;

    public TroopsAIFactor()
    {
        MiscConfig.Get(108, out _loseStreakScaling);
        MiscConfig.Get(109, out _lowerRobotCount);
        MiscConfig.Get(115, out _powerOffset);
        MiscConfig.Get(134, out _powerRange);
    }

    /// <summary>The names of robots in the order of their table, which has no keys.</summary>
    public RobotNameData[] RobotNameLib => _nameLib ??=
        [.. DesignRows.Read("RobotName", RobotNameData.Columns, cells => new RobotNameData(cells))];

    public TroopRobotData? GetRobotConfig(int id) => _robots.Find(id, "找不到机器人配置， id：");

    public RobotLineupData? GetLineupConfig(int id) => _robotLineups.Find(id, "找不到机器人阵容组配置， id：");

    public RobotAttributeData? GetRobotAttributeConfig(CareerData.CareerEnum career)
    {
        RobotAttributeData? record = _robotAttributes.Get((int)career);
        if (record == null)
            Log.Error("找不到机器人属性配置， 职业：" + career);
        return record;
    }

    public TroopAIData? GetAIConfig(int id) => _ais.Find(id, "找不到AI配置， id：");

    public TroopAIComprehensiveScale? GetComprehensive(int id) => _comprehensives.Find(id, "找不到AI综合修正配置， id：");

    /// <summary>
    /// One power for each robot: weaker ones first for a player on a losing run, then a given strongest one, then around the
    /// standard; all shuffled, unless everybody is weak.
    /// </summary>
    public List<long> GetRobotsPower(
        FixRandom random, int robotCount, long standardPower, long devilMasterPower, IReadOnlyList<fix2>? powerOffset, int loseStreak,
        out int noobCount)
    {
        List<long> powers = GetLowerRobotsPower(random, robotCount, standardPower, loseStreak);
        noobCount = powers.Count;
        if (powers.Count == robotCount)
            return powers;

        if (devilMasterPower != 0)
            powers.Add(devilMasterPower);
        int further = robotCount - powers.Count;
        for (int i = 0; i < further; i++)
        {
            if (powerOffset is { Count: > 0 })
            {
                fix2 range = powerOffset[int.Min(i, powerOffset.Count - 1)];
                powers.Add(standardPower * random.NextInt(MathUtils.Thousandths(range.x), MathUtils.Thousandths(range.y)) / 1000);
            }
            else
            {
                long scaled = standardPower * MathUtils.Thousandths(EntryOrLast(_powerRange, i)) / 1000;
                powers.Add(DrawOffset(random) * scaled / 1000);
            }
        }
        random.Shuffle(powers);
        return powers;
    }

    private List<long> GetLowerRobotsPower(FixRandom random, int totalRobot, long standardPower, int loseStreak)
    {
        var powers = new List<long>();
        if (loseStreak == 0)
            return powers;
        int count = int.Min(totalRobot, EntryOrLast(_lowerRobotCount, loseStreak));
        long scaled = standardPower * MathUtils.Thousandths(EntryOrLast(_loseStreakScaling, loseStreak)) / 1000;
        for (int i = 0; i < count; i++)
            powers.Add(scaled * DrawOffset(random) / 1000);
        return powers;
    }

    private int DrawOffset(FixRandom random) =>
        random.NextInt(MathUtils.Thousandths(EntryOrLast(_powerOffset, 0)), MathUtils.Thousandths(EntryOrLast(_powerOffset, 1)));

    private static T EntryOrLast<T>(T[]? entries, int index) where T : struct =>
        entries is { Length: > 0 } ? entries[int.Min(index, entries.Length - 1)] : default;
}
