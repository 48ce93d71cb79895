using CSCommon.TowerDefence.Data;
using MVC.Patterns;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Rogue;

public class RogueProxy(GameFacade facade) : Proxy(facade, nameof(RogueProxy))
{
    /// <summary>How many monster groups come in the place of one.</summary>
    public readonly record struct MonsterSpawnOverrideInfo(int GroupCount);

    /// <summary>None leaves the wave as it is.</summary>
    public MonsterSpawnOverrideInfo? BeforeMonsterSpawn(TowerDefenceMonsterGroupDef wave) => null;

    public void OnPworldRoomInfo(CsPworldRoomInfo roomInfo)
    {
    }

    /// <summary>What a player has built stands.</summary>
    public void OnEnterRoom(CsPworldRoomOne roomOne, int currentDay)
    {
    }

    /// <summary>The hero loses what it learnt for a day.</summary>
    public void RemoveHeroDataDayRogueAbility(HeroData? hero)
    {
    }

    public void AddAbility(int defId, int daysLearnt, bool setAddTargetFilterToLord, HeroData? heroData)
    {
    }

    /// <summary>Marks the units that an ability would reach.</summary>
    public void SetAbilityTargetPreview(RogueAbilityDef definition, bool enable)
    {
    }

    public void AfterMonsterSpawned(CSCommon.WildMonster.Data.MonsterGroupData group, CSCommon.WildMonster.Data.MonsterGroupConfig config)
    {
    }

    public void OnDropProp(GroupData attacker, GroupData? target, CSCommon.Prop.Data.PropData prop)
    {
    }

    public bool CanBuildTower(CSCommon.Building.Category.BuildingSlot slot, GroupData group) => true;

    public void OnEnterSlotMachine(GroupData group, CSCommon.Building.Category.BuildingBase building)
    {
    }

    public override void Clear()
    {
    }
}
