namespace CSCommon.Skill;

// Giving skills to units, and taking them away.
public partial class SkillProxy
{
    private const int RogueSlot = 0;
    private const int BeastSlot = 4;

    /// <param name="autoRelease">The skill casts itself.</param>
    public void AddHeroSkill(TroopData troop, HeroData hero, int slotIndex, int skillId, bool autoRelease)
    {
        hero.SkillSlotIndex = slotIndex;
        if (Manager.GetSkillConfig(skillId) is not { } config)
            return;
        skillId = _passiveSkillProxy.Manager.GetEnhancedSkill(hero, skillId, config.Level);
        if (Manager.AddSkill(troop, slotIndex, skillId) is not { } skill)
            return;
        skill.Hero = hero;
        hero.SkillData = skill;
        if (skill.IsNormalAttack || autoRelease)
            SKillHandle.AddSkill(hero, skill);
        OnAddSkill(hero, skill);
        hero.MaxAnger = skill.CostAnger;
        if (!hero.NeedAnger)
            return;
        AddAnger(hero, _stageProxy.Mode.IsFirstStage ? skill.CostAnger : skill.InitAnger, false);
        _roleProxy.AngerReleaser.Add(hero);
    }

    /// <param name="forceId">0 for the hero's own attack.</param>
    public void AddHeroAttack(HeroData hero, int forceId, bool autoRelease)
    {
        int attackId = _passiveSkillProxy.Manager.GetEnhancedAttack(hero, forceId != 0 ? forceId : hero.AttackId);
        if (Manager.GetSkillClone(attackId) is not { } attack)
            return;
        hero.AttackData = attack;
        attack.Hero = hero;
        if (_stageProxy.IsTowerDefence || autoRelease)
            SKillHandle.AddSkill(hero, attack);
        OnAddSkill(hero, attack);
    }

    public void AddHeroNormalSkill(HeroData hero, int skillId)
    {
        if (Manager.GetSkillClone(skillId) is not { } skill)
            return;
        skill.Hero = hero;
        AddTimed(hero, skill);
    }

    public void AddMonsterAttack(MonsterData monster, SkillData? skillData) => AddTimed(monster, skillData);

    public void AddMonsterSkill(MonsterData monster, int skillId) => AddTimed(monster, Manager.GetSkillConfig(skillId));

    public void RemoveMonsterSkill(MonsterData monster) => SKillHandle.RemoveSkill(monster, SkillManager.AllSlots);

    public void AddRogueSkillActive(RoleData roleData, int skillActiveDefId) =>
        AddTimed(roleData, roleData.Group is TroopData troop
            ? Manager.AddSkill(troop, RogueSlot, skillActiveDefId)
            : Manager.GetSkillConfig(skillActiveDefId));

    /// <summary>All soldiers with one attack share its record.</summary>
    public void AddAttackForSoldier(SoldierData soldier)
    {
        int attackId = _passiveSkillProxy.Manager.GetEnhancedSoldierAttack(soldier, soldier.AttackId);
        soldier.AttackData = Manager.GetSkillConfig(attackId);
    }

    public void AddAttackForTowerDefenceSoldier(SoldierData soldier)
    {
        AddAttackForSoldier(soldier);
        AddTimed(soldier, soldier.AttackData);
    }

    public void AddCommonSkill(TroopData troop, int slotIndex, int commonSkillId)
    {
        if (commonSkillId != 0)
            AddTroopSkill(troop, slotIndex, commonSkillId);
    }

    public SkillData? AddTroopSkill(TroopData troop, int slotIndex, int skillId) => Manager.AddSkill(troop, slotIndex, skillId);

    public SkillData? AddBeastSkill(TroopData troop, BeastData beast)
    {
        if (beast.SkillId == 0 || AddTroopSkill(troop, BeastSlot, beast.SkillId) is not { } skill)
            return null;
        skill.Beast = beast;
        return skill;
    }

    public void AddToAutoSkill(SkillData? skillData) => (_autoSkillHandler ??= new AutoSkillHandler(this)).Add(skillData);

    public void OnAddSkill(RoleData role, SkillData data)
    {
        _emissionHandle.AddEmission(role, data);
        RogueHooks.OnAddSkill?.Invoke(role, data);
        MEventType.AddSkillClassParam.TarRoleData = role;
        MEventType.AddSkillClassParam.SkillData = data;
        DispatchEvent(MEventType.OnAddSkill, MEventType.AddSkillClassParam);
    }

    /// <param name="slotIndex">-1 for every slot.</param>
    public void RemoveSkill(TroopData troop, int slotIndex)
    {
        _autoSkillHandler?.Remove(troop, slotIndex);
        Manager.RemoveSkill(troop, slotIndex);
        SKillHandle.RemoveSkill(troop.MainLeader, slotIndex);
        _emissionHandle.RemoveEmission(troop.MainLeader, slotIndex);
        TellRemoval(troop, slotIndex);
    }

    private void TellRemoval(TroopData troop, int slotIndex)
    {
        if (IsObserved(troop))
            HostLuaBridge.RemoveSkill(slotIndex);
        MEventType.RemoveSkillClassParam.TroopData = troop;
        MEventType.RemoveSkillClassParam.SlotIndex = slotIndex;
        DispatchEvent(MEventType.OnRemoveSkill, MEventType.RemoveSkillClassParam);
    }

    /// <summary>The unit has left the battle, and with it the skills that it cast by itself.</summary>
    internal void Forget(RoleData role)
    {
        // The entries of a troop's main leader go with the troop's skills, and those serve again: every client computes it so.
        if (role is { IsMainLeader: true, Group: TroopData })
            SKillHandle.RemoveSkill(role, SkillManager.AllSlots);
        else
            SKillHandle.Forget(role);
        _emissionHandle.RemoveEmission(role, SkillManager.AllSlots);
    }

    /// <summary>Several skills may share a slot: those of abilities are in that of the normal attack.</summary>
    public void RemoveSkillById(TroopData troop, int skillId)
    {
        List<SkillData>? skills = Manager.GetSkill(troop);
        for (int i = (skills?.Count ?? 0) - 1; i >= 0; i--)
        {
            SkillData skill = skills![i];
            if (skill.Id != skillId)
                continue;
            _autoSkillHandler?.Remove(skill);
            Manager.RemoveSkill(troop, skill);
            SKillHandle.RemoveSkill(skill);
            _emissionHandle.RemoveEmission(skill);
            TellRemoval(troop, skill.SlotIndex);
        }
    }

    private void AddTimed(RoleData role, SkillData? skill)
    {
        if (skill == null)
            return;
        SKillHandle.AddSkill(role, skill);
        OnAddSkill(role, skill);
    }
}
