namespace CSCommon.SeasonStage;

// Robots fill the battle up; how strong they are depends on how the player fares.
public partial class SeasonStageProxy
{
    /// <summary>Below this grade robots have plain powers.</summary>
    private fix _plainGrades;

    /// <summary>Places up the power ladder for the one strong robot, by won battles in a row.</summary>
    private int[]? _winStreakScaling;

    private int _noobAiId;
    private fix _welfarePowerRate;
    private int _overGradeCount;
    private int _minWinStreak;
    private fix _punishPowerRate;

    /// <summary>Weight of the strongest player's grade in the lower powers, in ten-thousandths.</summary>
    private int _aiPowerFactor;

    private int _winStreak;
    private int _loseStreak;

    private void ReadRobotValues()
    {
        MiscConfig.Get(45, 0, out _plainGrades);
        MiscConfig.Get(107, out _winStreakScaling);
        MiscConfig.Get(110, 0, out _minWinStreak);
        MiscConfig.Get(124, 0, out _noobAiId);
        MiscConfig.Get(126, 0, out _welfarePowerRate);
        MiscConfig.Get(126, 1, out _overGradeCount);
        MiscConfig.Get(127, 0, out _punishPowerRate);
        MiscConfig.Get(207, 0, out _aiPowerFactor);
    }

    private long Scaled(long power) => MathUtils.ScalePower(power, _difficult);

    private void CreateRobot()
    {
        SeasonStageData stage = _current!;
        int count = stage.RobotCount == 0 ? 0 : _stageProxy.GetRobotCount(stage.RobotCount);
        if (count <= 0)
            return;
        List<long>? powers;
        List<int[]?>? behaviours = null;
        if (_stageProxy.GetMinAndMaxGradeWhenMultiPlayer(out int lowest, out int highest))
        {
            powers = GetRobotsPower(stage, count, lowest, highest);
        }
        else
        {
            long standardPower = stage.GetStandardPower(_star);
            if (Streak == StreakEnum.None)
            {
                standardPower = Scaled(standardPower);
                PunishWeakPlayer(standardPower);
            }
            _winRateController.IsWelfare = TriggerWelfare();
            powers = GetRobotsPower(count, standardPower, stage.PowerOffset, _winStreak, _loseStreak, out int noobCount);
            if (powers != null)
                behaviours = GetAIConfig(powers.Count, noobCount);
        }
        _stageProxy.CreateRobot(stage.RobotId, powers, StageProxy.OwnInitialSoldiers, behaviours);
    }

    // Robots between the grades of the weakest and the strongest player.
    private List<long>? GetRobotsPower(SeasonStageData stage, int count, int lowestGrade, int highestGrade)
    {
        SeasonGradeData? lowest = Manager.GetGradeConfig(lowestGrade);
        SeasonGradeData? highest = Manager.GetGradeConfig(highestGrade);
        if (lowest == null || highest == null)
        {
            Log.Error($"SeasonStageProxy:CreateRobot Exception: there is no grade {(lowest == null ? lowestGrade : highestGrade)}");
        }
        else if (Manager.GetStageConfig(lowest.StageId) is { } lowStage && Manager.GetStageConfig(highest.StageId) is { } highStage)
        {
            long low = Scaled(lowStage.GetStandardPower(1));
            long high = Scaled(highStage.GetStandardPower(1));
            long mixed = (high * _aiPowerFactor + low * (10000 - _aiPowerFactor)) / 10000;
            return GetRobotsPower(count, mixed, high, stage.PowerOffset);
        }
        return GetRobotsPower(count, Scaled(stage.GetStandardPower(_star)), stage.PowerOffset, _winStreak, _loseStreak, out _);
    }

    /// <summary>A player who comes with too little power meets the battle of one who wins too often.</summary>
    private void PunishWeakPlayer(long standardPower)
    {
        if (GetPlayer() is not { } player || MathUtils.PowerRatio(player.Power, standardPower) >= _punishPowerRate)
            return;
        Streak = StreakEnum.Win;
        _winStreak = _minWinStreak;
    }

    /// <summary>By the player's run of battles.</summary>
    public List<long>? GetRobotsPower(
        int robotCount, long standardPower, fix2[]? powerOffset, int winStreak, int loseStreak, out int noobCount)
    {
        noobCount = 0;
        if (robotCount == 0)
            return null;
        if (_customStage is { AveragePower: true })
            return Repeated(FirstPower, robotCount);
        if ((_stageProxy.Grade?.Id ?? 0) < _plainGrades)
            return GetPlainPowers(robotCount, standardPower, powerOffset);
        long devilMasterPower = winStreak == 0 || _stageProxy.Grade == null
            ? 0
            : Manager.GetPower(_stageProxy.Grade.Id, ByStreak(_winStreakScaling, winStreak));
        return _troopsAIProxy.Manager.GetRobotsPower(
            Random, robotCount, standardPower, devilMasterPower, powerOffset, loseStreak, out noobCount);
    }

    private List<long> GetPlainPowers(int robotCount, long standardPower, fix2[]? powerOffset)
    {
        if (powerOffset is not { Length: > 0 })
            return Repeated(standardPower, robotCount);
        var powers = new List<long>(robotCount);
        for (int i = 0; i < robotCount; i++)
            powers.Add(DrawPower(standardPower, powerOffset[int.Min(i, powerOffset.Length - 1)]));
        return powers;
    }

    /// <summary>For several players: every second robot is strong until half of them are.</summary>
    public List<long> GetRobotsPower(int robotCount, long lowPower, long highPower, fix2[]? powerOffset)
    {
        if (_customStage is { AveragePower: true })
            return Repeated(FirstPower, robotCount);
        if (powerOffset is { Length: > 0 })
        {
            lowPower = DrawPower(lowPower, powerOffset[0]);
            highPower = DrawPower(highPower, powerOffset[^1]);
        }
        int strong = robotCount / 2;
        var powers = new List<long>(robotCount);
        for (int i = 0; i < robotCount; i++)
            powers.Add(i % 2 == 0 && strong-- > 0 ? highPower : lowPower);
        return powers;
    }

    private long DrawPower(long power, fix2 range) =>
        power * Random.NextInt(MathUtils.Thousandths(range.x), MathUtils.Thousandths(range.y)) / MathUtils.PrecisionInt;

    private static List<long> Repeated(long power, int count)
    {
        var powers = new List<long>(count);
        for (int i = 0; i < count; i++)
            powers.Add(power);
        return powers;
    }

    /// <summary>The battle is made easier: after lost battles, or for a player who has outgrown the stage.</summary>
    public bool TriggerWelfare()
    {
        if (!LogicFrame.IsLocalMode)
            return false;
        if (Streak == StreakEnum.Lose)
            return true;
        if (_current is not { } stage || GetPlayer() is not { } player)
            return false;
        return MathUtils.PowerRatio(player.Power, Scaled(stage.GetStandardPower(_star))) > _welfarePowerRate
            || Manager.OverGradePowerCount(player.Power, stage.Id) > _overGradeCount;
    }

    /// <summary>In an easier battle the first robots behave as novices.</summary>
    public List<int[]?>? GetAIConfig(int robotCount, int noobCount)
    {
        if (!_winRateController.IsWelfare)
            return null;
        var behaviours = new List<int[]?>(robotCount);
        for (int i = 0; i < robotCount; i++)
            behaviours.Add(i < noobCount ? [_noobAiId] : null);
        return behaviours;
    }

    /// <summary>Chance decides for both sides whether fights may be staged, and then their powers.</summary>
    private void SetWinRateController()
    {
        if (Streak != StreakEnum.None || _stageProxy.CsPlayers is not { Count: 1 })
            return;
        bool forPlayer = Random.Random01() < _current!.GuForPlayer;
        bool forRobot = Random.Random01() < _current.GuForRobot;
        if ((forPlayer || forRobot) && _winRateController.EnableGu(ref forPlayer, ref forRobot))
            Streak = StreakEnum.Normal;
    }
}
