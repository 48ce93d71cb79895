using CSCommon.Role.Data;
namespace CSCommon.TroopsAI.Data;

/// <summary>What the troop AI knows: its tables, and who targets whom.</summary>
public partial class TroopsAIManager
{
    private readonly TroopsAIFactor _factor = new();

    public RobotNameData[] RobotNameLib => _factor.RobotNameLib;

    public TroopRobotData? GetRobotConfig(int id) => _factor.GetRobotConfig(id);

    public RobotLineupData? GetLineupConfig(int id) => _factor.GetLineupConfig(id);

    public RobotAttributeData? GetAttributeConfig(CareerData.CareerEnum career) => _factor.GetRobotAttributeConfig(career);

    public List<long> GetRobotsPower(
        FixRandom random, int robotCount, long standardPower, long devilMasterPower, IReadOnlyList<fix2>? powerOffset, int loseStreak,
        out int noobCount) =>
        _factor.GetRobotsPower(random, robotCount, standardPower, devilMasterPower, powerOffset, loseStreak, out noobCount);

    public void Clear() => ClearTargets();
}
