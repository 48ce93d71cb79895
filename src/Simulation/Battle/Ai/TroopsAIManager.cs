/*
 * Answers the AI's questions from the tables in the factor object and from the live lists of
 * attackers. The score that weighs flight against attack joins both: it looks up a scale by id and
 * fills it with the current state of two troops.
 */
namespace CSCommon.TroopsAI.Data;

/// <summary>What the troop AI knows: its tables, and who targets whom.</summary>
public partial class TroopsAIManager
{
    private readonly TroopsAIFactor _factor = new();

    public RobotNameData[] RobotNameLib => _factor.RobotNameLib;

    public TroopAIData? GetAIConfig(int id) => _factor.GetAIConfig(id);

    public TroopRobotData? GetRobotConfig(int id) => _factor.GetRobotConfig(id);

    public RobotLineupData? GetLineupConfig(int id) => _factor.GetLineupConfig(id);

    public RobotAttributeData? GetAttributeConfig(CareerData.CareerEnum career) => _factor.GetRobotAttributeConfig(career);

    public List<long> GetRobotsPower(
        FixRandom random, int robotCount, long standardPower, long devilMasterPower, IReadOnlyList<fix2>? powerOffset, int loseStreak,
        out int noobCount) =>
        _factor.GetRobotsPower(random, robotCount, standardPower, devilMasterPower, powerOffset, loseStreak, out noobCount);

    /// <summary>The points for running away over those for attacking, as things stand between two troops.</summary>
    public fix GetComprehensiveProbability(TroopData troop, TroopData target, int comprehensiveId, int aliveAi)
    {
        if (_factor.GetComprehensive(comprehensiveId) is not { } scale)
            return fix.One;
        int attack = 0;
        int runAway = 0;
        // The differences can be negative: two attackers on this troop and five on the target give
        // -3.
        Count(scale.AttackerCount, GetAttackerCount(troop) - GetAttackerCount(target));
        Count(scale.Ranking, troop.Rank - target.Rank);
        Count(scale.AliveAI, aliveAi);
        Count(scale.IsPlayer, target.IsControlByAI ? 0 : 1);
        Count(scale.IsFighting, target.IsAttacking ? 1 : 0);
        // No attack points give zero, which also keeps the division from a zero divisor. The cast
        // comes before the division to keep the fraction: 6 points against 4 give 1.5, not 1.
        return attack < 1 ? fix.Zero : (fix)runAway / attack;

        void Count(TroopAIComprehensiveScale.Score[] scores, int value)
        {
            TroopAIComprehensiveScale.Score score = TroopAIComprehensiveScale.GetScore(value, scores);
            attack += score.Attack;
            runAway += score.RunAway;
        }
    }

    /// <summary>
    /// Only the targets go; the tables stay for the next battle.
    /// </summary>
    public void Clear() => ClearTargets();
}
