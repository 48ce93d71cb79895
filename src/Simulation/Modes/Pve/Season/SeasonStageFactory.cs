/*
 * Looks up the season's grades, stages, styles, features and ladder buffs by id, and compares
 * stages by the power they ask for. The constructor goes through the stages once and builds a
 * ladder of rising power from them. OverGradePowerCount and GetPower both find a stage's place on
 * that ladder and look upwards from it. Nothing changes after construction, so a new stage has to
 * be in the table before this is created.
 */
using CSCommon.SeasonStage.Data;
using CSCommon.Skill.Data;

namespace CSCommon.SeasonStage;

/// <summary>The tables of the season.</summary>
public class SeasonStageFactory
{
    private readonly DesignTable<SeasonGradeData> _grades = new("SeasonGradeDef", SeasonGradeData.Columns, cells => new(cells));
    private readonly DesignTable<SeasonStageData> _stages = new("SeasonStage", SeasonStageData.Columns, cells => new(cells));
    private readonly DesignTable<StageStyleData> _styles = new("StageStyle", StageStyleData.Columns, cells => new(cells));
    private readonly DesignTable<StageFeatureData> _features = new("StageFeature", StageFeatureData.Columns, cells => new(cells));
    private readonly DesignTable<LadderBuffData> _seasonBuffs = new("LadderSeasonBuffDef", LadderBuffData.Columns, cells => new(cells));
    private readonly DesignTable<LadderBuffData> _dayBuffs = new("LadderDayBuffDef", LadderBuffData.Columns, cells => new(cells));

    /// <summary>The stages that ask for more power than every earlier one.</summary>
    private readonly List<(int Id, long Power)> _powerLadder = [];

    /// <summary>
    /// Upper bound for GetGradeConfig; 0 when the table has no rows.
    /// </summary>
    private readonly int _maxGrade;

    public SeasonStageFactory()
    {
        foreach (int grade in _grades.Keys)
            _maxGrade = int.Max(_maxGrade, grade);
        long highest = 0;
        foreach (int id in _stages.Keys)
        {
            // Measured at the first star. A stage that gives no power counts as 0 and stays off
            // the ladder.
            long power = _stages.Get(id)?.GetStandardPower(1) ?? 0;
            // Keeps the powers strictly rising, on which the early stop in OverGradePowerCount
            // relies. Powers 100, 300, 200, 300 and 500 leave 100, 300 and 500.
            if (power <= highest)
                continue;
            highest = power;
            _powerLadder.Add((id, power));
        }
    }

    public SeasonStageData? GetStageConfig(int id) => _stages.Find(id, "找不到关卡配置， id：");

    public StageStyleData? GetStageStyle(int id) => _styles.Find(id, "找不到地图风格配置， id：");

    public StageFeatureData? GetStageFeature(int id) => _features.Find(id, "找不到地图机制配置， id：");

    /// <summary>
    /// A grade out of range gets the nearest end: with a highest grade of 30, 0 becomes 1 and 45
    /// becomes 30. A gap inside the range is not bridged.
    /// </summary>
    public SeasonGradeData? GetGradeConfig(int grade) => _grades.Find(int.Min(int.Max(grade, 1), _maxGrade), "找不到此段位配置 ");

    /// <summary>
    /// Id 0 stands for no buff and skips the lookup, and so its message about a missing row.
    /// </summary>
    public SkillData.BuffInfo[]? GetLadderSeasonBuff(int id) => id == 0 ? null : _seasonBuffs.Find(id, "找不到天梯赛季buff数据， id: ")?.Buff;

    public SkillData.BuffInfo[]? GetLadderDailyBuff(int id) => id == 0 ? null : _dayBuffs.Find(id, "找不到天梯每日buff数据， id: ")?.Buff;

    /// <summary>How many of the stages that follow on the ladder ask for less than a player has.</summary>
    public int OverGradePowerCount(long playerPower, int stageId)
    {
        // A stage that the constructor left out has no place and gives 0.
        int place = PlaceOnLadder(stageId);
        if (place < 0)
            return 0;
        int count = 0;
        // Starts one place above the stage and stops at the first power that is not below the
        // player's; an equal one does not count. On a ladder of 100, 300, 500 and 900, a player
        // with 600 at the lowest stage gets 2.
        while (place + count + 1 < _powerLadder.Count && _powerLadder[place + count + 1].Power < playerPower)
            count++;
        return count;
    }

    /// <summary>The power of the stage so many places up the ladder.</summary>
    public long GetPower(int stageId, int overCount)
    {
        // Gives 0 for a stage off the ladder or on its top. Otherwise it goes up at least one
        // place and at most to the top: from 100 on a ladder of 100, 300, 500 and 900, a count of
        // 0 gives 300, 2 gives 500 and 9 gives 900.
        int place = PlaceOnLadder(stageId);
        return place < 0 || place == _powerLadder.Count - 1
            ? 0
            : _powerLadder[int.Min(place + int.Max(overCount, 1), _powerLadder.Count - 1)].Power;
    }

    /// <summary>
    /// The index in _powerLadder, or -1 for a stage that is not on it.
    /// </summary>
    private int PlaceOnLadder(int stageId)
    {
        for (int i = 0; i < _powerLadder.Count; i++)
        {
            if (_powerLadder[i].Id == stageId)
                return i;
        }
        return -1;
    }
}
