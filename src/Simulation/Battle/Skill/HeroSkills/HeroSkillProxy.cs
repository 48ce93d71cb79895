/*
 * Offers hero and beast skills to the game by passing each call unchanged to one HeroSkillManager.
 * That manager reads both tables while this proxy is being constructed, so the loading happens
 * then and later calls only look rows up.
 */
using Protocol;

namespace CSCommon.HeroSkill;

public class HeroSkillProxy(GameFacade facade) : Proxy(facade)
{
    private readonly HeroSkillManager _manager = new();

    public void SetHeroSkill(HeroData hero, int rank, int star, bool isTowerDefense) =>
        _manager.SetHeroSkill(hero, rank, star, isTowerDefense);

    public void SetHeroSkill(HeroData hero, int unlockedCount, Properties? mercenaryProperties, bool isTowerDefense) =>
        _manager.SetHeroSkill(hero, unlockedCount, mercenaryProperties, isTowerDefense);

    public void SetBeastSkill(BeastData beast, CsPetItemInfo? csPet) => _manager.SetBeastSkill(beast, csPet);

    public void SetBeastSkill(BeastData beast, int skillId) => _manager.SetBeastSkill(beast, skillId);

    // The tables stay from battle to battle.
    public override void Clear()
    {
    }
}
