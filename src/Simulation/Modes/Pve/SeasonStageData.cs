/*
 * Carries a stage's id, guide flag and two damage adjustments.
 */
namespace CSCommon.SeasonStage.Data;

public class SeasonStageData
{
    public int Id { get; set; }
    public bool IsGuide { get; set; }
    public fix IncDamage { get; set; }
    public fix DecDamage { get; set; }
}
