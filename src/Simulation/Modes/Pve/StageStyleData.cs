/*
 * Adds a settable speed scaling to the partial style class.
 */
namespace CSCommon.SeasonStage.Data;

public partial class StageStyleData
{
    public fix SpeedScaling { get; set; }
}
