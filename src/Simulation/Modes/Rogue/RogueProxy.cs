using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Rogue;

public class RogueProxy(GameFacade facade) : Proxy(facade, nameof(RogueProxy))
{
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

    public override void Clear()
    {
    }
}
