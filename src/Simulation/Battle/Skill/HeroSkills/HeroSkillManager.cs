/*
 * Turns configured hero skill ids into skills, passives, attributes and power on heroes and
 * beasts. Both SetHeroSkill overloads go through the default skills first, filtered by rank and
 * star or by a count, and then SetOtherSkills adds the hero's other skills and the mercenary's.
 * That order decides which skill becomes the hero's own, as the first one found takes the empty
 * place. Passives and a hero's power add up, so a second call for the same hero counts them again.
 */
using CSCommon.HeroSkill.Data;
using Protocol;

namespace CSCommon.HeroSkill;

/// <summary>Works out which skills heroes, their mercenaries and beasts bring into a battle.</summary>
public class HeroSkillManager
{
    private readonly HeroSkillFactory _factory = new();

    public HeroSkillData? GetHeroSkillConfig(int id) => _factory.GetHeroSkillConfig(id);

    /// <summary>For the heroes of players.</summary>
    public void SetHeroSkill(HeroData hero, int rank, int star, bool isTowerDefense)
    {
        int[] defaults = DefaultSkills(hero, isTowerDefense);
        foreach (int skillId in defaults)
        {
            if (_factory.IsUnlock(skillId, rank, star))
                SetHeroSkillInternal(hero, skillId, null, false);
        }
        SetOtherSkills(hero, null);
    }

    /// <summary>For the heroes of robots, who have so many of their default skills.</summary>
    public void SetHeroSkill(HeroData hero, int unlockedCount, Properties? mercenaryProperties, bool isTowerDefense)
    {
        int[] defaults = DefaultSkills(hero, isTowerDefense);
        // A count above the number of defaults is cut off: 3 unlocked of 2 configured gives 2.
        for (int i = 0; i < unlockedCount && i < defaults.Length; i++)
            SetHeroSkillInternal(hero, defaults[i], mercenaryProperties, false);
        SetOtherSkills(hero, mercenaryProperties);
    }

    public void SetBeastSkill(BeastData beast, CsPetItemInfo? csPet)
    {
        if (csPet != null)
            SetBeastSkill(beast, csPet.ActiveSkill);
    }

    public void SetBeastSkill(BeastData beast, int skillId)
    {
        // Id 0 has no configuration, so the beast keeps what it had.
        if (GetHeroSkillConfig(skillId) is not { } config)
            return;
        beast.SkillPowerFactor = config.PowerFactor;
        beast.SkillId = config.SkillId;
        if (config.PassiveSkillId != null)
            beast.PassiveSkillId.AddRange(config.PassiveSkillId);
    }

    private static int[] DefaultSkills(HeroData hero, bool isTowerDefense) =>
        (isTowerDefense ? hero.TowerDefenceDefaultSkillConfig : hero.DefaultSkillConfig) ?? [];

    private void SetOtherSkills(HeroData hero, Properties? mercenaryProperties)
    {
        foreach (int skillId in hero.OtherSkillConfig)
            SetHeroSkillInternal(hero, skillId, mercenaryProperties, true);
        if (hero.Mercenary == null)
            return;
        // Copied before the loop as well, so that a mercenary without skills of its own still gets
        // the hero's power.
        hero.Mercenary.SkillPowerFactor = hero.SkillPowerFactor;
        foreach (int skillId in hero.Mercenary.SkillConfig ?? [])
            SetMercenarySkillInternal(hero, skillId, mercenaryProperties);
    }

    /// <param name="ignoreNormal">The skill may become the hero's own, but not one beside it.</param>
    private void SetHeroSkillInternal(HeroData hero, int skillId, Properties? mercenaryProperties, bool ignoreNormal)
    {
        if (GetHeroSkillConfig(skillId) is not { } config)
            return;
        if (config.SkillId != 0)
        {
            // If defaults A and B both bring a skill, A's becomes SkillId and B's goes to
            // NormalSkillId. A later one from OtherSkillConfig is then left out, though its
            // passives and power still count.
            if (hero.SkillId == 0)
                hero.SkillId = config.SkillId;
            else if (!ignoreNormal)
                hero.NormalSkillId.Add(config.SkillId);
        }
        AddPassives(hero, config, mercenaryProperties);
    }

    private void SetMercenarySkillInternal(HeroData hero, int skillId, Properties? mercenaryProperties)
    {
        if (GetHeroSkillConfig(skillId) is not { } config)
            return;
        // The mercenary's skill strengthens the hero too, and the copy must follow it: a hero at
        // 0.2 with a mercenary skill of 0.1 leaves both at 0.3.
        AddPassives(hero, config, mercenaryProperties);
        hero.Mercenary!.SkillPowerFactor = hero.SkillPowerFactor;
    }

    private static void AddPassives(HeroData hero, HeroSkillData config, Properties? mercenaryProperties)
    {
        hero.SkillPowerFactor += config.PowerFactor;
        if (config.PassiveSkillId != null)
            hero.PassiveSkillId.AddRange(config.PassiveSkillId);
        // Players' heroes come with these attributes from the server.
        if (hero.Group is not TroopData { IsRobot: true })
            return;
        hero.BaseAttribute.Add(config.Properties);
        hero.Mercenary?.BaseAttribute?.Add(config.Properties);
        mercenaryProperties?.Add(config.Properties);
    }
}
