namespace CSCommon.SeasonStage.Data;

/// <summary>What the levels of a season's grade are worth.</summary>
public class SeasonGradeData
{
    public int Id { get; set; }
    public int Hp { get; set; }
    public int Damage { get; set; }
}
