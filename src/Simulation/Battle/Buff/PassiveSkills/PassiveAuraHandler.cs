/*
 * Gives a skill's aura buff to the matching heroes of a troop, with the aura's owner as the
 * source, and takes it back by that same source and buff id.
 */
namespace CSCommon.PassiveSkill;

/// <summary>A hero's buff for the heroes that are in its troop at that moment.</summary>
internal sealed class PassiveAuraHandler(BuffProxy buffProxy)
{
    public void HandleAura(TroopData troop, HeroData hero, PassiveSkillData skill)
    {
        PassiveSkillData.AuraInfo? aura = skill.Aura;
        if (aura == null)
            return;
        hero.IsHaveAura = true;
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            HeroData target = troop.Heroes[i];
            // Either of the two is enough.
            bool otherCountry = aura.County != RoleData.CountryEnum.None && aura.County != target.Country;
            // None counts as a match, so a hero is left out only when country and career are both
            // set and both differ from its own.
            bool otherCareer = aura.Career != CareerData.CareerEnum.None && aura.Career != target.Career;
            if (!otherCountry || !otherCareer)
                buffProxy.AddBuff(hero, target, BuffData.TargetEnum.AllHero, aura.BuffId, aura.Level, 0);
        }
    }

    public void RemoveAura(HeroData hero, PassiveSkillData skill)
    {
        if (hero.IsHaveAura && skill.Aura != null)
            buffProxy.RemoveAuraBuffBySourceRole(hero, skill.Aura.BuffId);
    }
}
