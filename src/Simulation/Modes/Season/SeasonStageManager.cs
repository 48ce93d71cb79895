namespace CSCommon.SeasonStage;

/// <summary>The tables of the season.</summary>
public class SeasonStageManager
{
    private readonly DesignTable<SeasonGradeData> _grades = new("SeasonGradeDef", SeasonGradeData.Columns, cells => new(cells));
    private readonly DesignTable<SeasonStageData> _stages = new("SeasonStage", SeasonStageData.Columns, cells => new(cells));
    private readonly DesignTable<StageStyleData> _styles = new("StageStyle", StageStyleData.Columns, cells => new(cells));
    private readonly DesignTable<StageFeatureData> _features = new("StageFeature", StageFeatureData.Columns, cells => new(cells));
    private readonly DesignTable<LadderBuffData> _seasonBuffs = new("LadderSeasonBuffDef", LadderBuffData.Columns, cells => new(cells));
    private readonly DesignTable<LadderBuffData> _dayBuffs = new("LadderDayBuffDef", LadderBuffData.Columns, cells => new(cells));

    private readonly PowerLadder _powerLadder;
    private readonly int _maxGrade;

    public SeasonStageManager()
    {
        foreach (int grade in _grades.Keys)
            _maxGrade = int.Max(_maxGrade, grade);
        _powerLadder = new(_stages.Keys, id => _stages.Get(id)?.GetStandardPower(1) ?? 0);
    }

    public SeasonStageData? GetStageConfig(int id) => _stages.Find(id, "找不到关卡配置， id：");

    public StageStyleData? GetStageStyle(int id) => _styles.Find(id, "找不到地图风格配置， id：");

    public StageFeatureData? GetStageFeature(int id) => _features.Find(id, "找不到地图机制配置， id：");

    /// <summary>A grade beyond the table reads as the nearest one.</summary>
    public SeasonGradeData? GetGradeConfig(int grade) => _grades.Find(int.Min(int.Max(grade, 1), _maxGrade), "找不到此段位配置 ");

    public SkillData.BuffInfo[]? GetLadderSeasonBuff(int id) => id == 0 ? null : _seasonBuffs.Find(id, "找不到天梯赛季buff数据， id: ")?.Buff;

    public SkillData.BuffInfo[]? GetLadderDailyBuff(int id) => id == 0 ? null : _dayBuffs.Find(id, "找不到天梯每日buff数据， id: ")?.Buff;

    public int OverGradePowerCount(long playerPower, int stageId) => _powerLadder.OverGradePowerCount(playerPower, stageId);

    public long GetPower(int stageId, int overCount) => _powerLadder.GetPower(stageId, overCount);
}
