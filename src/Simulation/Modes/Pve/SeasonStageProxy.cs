using CSCommon.Role.Data;
using CSCommon.SeasonStage.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.SeasonStage;

public class SeasonStageProxy(GameFacade facade) : Proxy(facade, nameof(SeasonStageProxy))
{
    public bool IsEnabled => Current != null;
    public SeasonStageData? Current => null;
    public StageStyleData? StageStyle => null;
    public StageFeatureData? StageFeature => null;

    /// <summary>The season grade that units grow by; set for every battle kind.</summary>
    public SeasonGradeData? Grade { get; internal set; }

    public void RoleAddedToGroup(RoleData role)
    {
    }

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsHintMonster(int serialNumber) => false;

    public void SetGrade(int grade)
    {
    }

    public override void Clear()
    {
    }
}
