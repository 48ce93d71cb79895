using CSCommon.SeasonStage.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.MysteryLand;

public class MysteryLandProxy(GameFacade facade) : Proxy(facade, nameof(MysteryLandProxy))
{
    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsHintMonster(int serialNumber) => false;

    public void ScaleBaseProperty(RoleData role)
    {
    }

    public bool IsEnabled => false;
    public StageStyleData? StageStyle => null;
    public StageFeatureData? StageFeature => null;

    public void ConfirmExitDungeon(CSCommon.Troops.Data.TroopData troop)
    {
    }

    public void MonsterDie(MonsterData monster)
    {
    }

    public override void Clear()
    {
    }
}
