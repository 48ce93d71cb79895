namespace CSCommon.SeasonStage;

public class SeasonStageManager
{
    private readonly SeasonStageFactory _factory = new();

    public SeasonStageData? GetStageConfig(int id) => _factory.GetStageConfig(id);

    public StageStyleData? GetStageStyle(int id) => _factory.GetStageStyle(id);

    public StageFeatureData? GetStageFeature(int id) => _factory.GetStageFeature(id);

    /// <summary>A grade beyond the table reads as the nearest one.</summary>
    public SeasonGradeData? GetGradeConfig(int grade) => _factory.GetGradeConfig(grade);

    public SkillData.BuffInfo[]? GetLadderSeasonBuff(int id) => _factory.GetLadderSeasonBuff(id);

    public SkillData.BuffInfo[]? GetLadderDailyBuff(int id) => _factory.GetLadderDailyBuff(id);

    public int OverGradePowerCount(long playerPower, int stageId) => _factory.OverGradePowerCount(playerPower, stageId);

    public long GetPower(int stageId, int overCount) => _factory.GetPower(stageId, overCount);
}
