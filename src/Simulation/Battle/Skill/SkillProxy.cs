using CSCommon.Role.Data;
using CSCommon.Skill.Data;
using CSCommon.Troops.Data;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Skill;

public class SkillProxy(GameFacade facade) : Proxy(facade, nameof(SkillProxy))
{
    // TODO fights
    public void AddAttackForSoldier(SoldierData soldier)
    {
    }

    public void AddAttackForTowerDefenceSoldier(SoldierData soldier)
    {
    }

    /// <param name="slotIndex">-1 for every slot.</param>
    public void RemoveSkill(TroopData troop, int slotIndex)
    {
    }

    public void UseSkill(TroopData? troop, int slotIndex, bool checkDistance)
    {
    }

    public SkillManager Manager { get; } = new();

    public void AddAnger(HeroData hero, fix amount, bool fromWine)
    {
    }

    public List<SkillData> GetSkills(RoleData role) => [];

    public void SetSkillElapsed(RoleData role, SkillData skill, fix share)
    {
    }

    public override void Clear()
    {
    }
}
