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

    /// <summary>Factor on the coins and technology points that monsters drop.</summary>
    public fix DropCoinFactor => fix.One;

    /// <summary>The shares of a defeated troop's loot that fall: least and most.</summary>
    public fix2 DropCurrencyWhenDie => fix2.zero;

    public fix2 DropTecPointWhenDie => fix2.zero;

    public fix2 DropEquipmentWhenDie => fix2.zero;

    /// <summary>Sizes of the piles; none outside this mode.</summary>
    public fix2[]? SplitCurrency => null;

    public fix2[]? SplitTecPoint => null;

    /// <summary>The loot of a monster that was killed now, by drop.</summary>
    public SortedDictionary<int, int>? GetDropInfo(MonsterData monster) => null;

    public void AddLoots(CSCommon.Troops.Data.TroopData troop, int dropId, int count)
    {
    }

    public override void Clear()
    {
    }
}
