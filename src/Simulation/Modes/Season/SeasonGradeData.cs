namespace CSCommon.SeasonStage.Data;

/// <summary>A player's grade in the season.</summary>
public class SeasonGradeData
{
    public const int Columns = 5;

    public SeasonGradeData()
    {
    }

    public SeasonGradeData(RowCells row)
    {
        Id = row.Int(0);
        StageId = row.Int(1);
        Hp = row.Int(2);
        Damage = row.Int(3);
        HeroToSoldiers = row.Int(4);
    }

    public int Id { get; set; }

    /// <summary>The stage by which robots are measured when several players meet.</summary>
    public int StageId { get; set; }

    /// <summary>How often a troop level's growth counts.</summary>
    public int Hp { get; set; }

    public int Damage { get; set; }

    /// <summary>Soldiers that a defeated troop leaves for each of its heroes.</summary>
    public int HeroToSoldiers { get; set; }
}
