namespace CSCommon.Skill;

public partial class SkillProxy
{
    // Why a skill can't be used, as the scripts know it.
    private const int Usable = 0;
    private const int Stunned = 1;
    private const int Feared = 2;
    private const int AttackDisabled = 3;
    private const int SkillDisabled = 4;
    private const int NoSoldiers = 5;
    private const int CoolingDown = 6;
    private const int TooLittleAnger = 7;
    private const int NoTarget = 8;
    private const int Confused = 9;
    private const int Taunted = 10;
    private const int NoSkill = 999;

    /// <returns>0 when the skill can be used, else why not.</returns>
    public int CanUseSkill(SkillData? skill)
    {
        if (skill == null)
            return NoSkill;
        HeroData? hero = skill.Hero;
        if (hero is { IsStun: true, IsImmunity: false })
            return Stunned;
        if (hero is { IsFear: true, IsImmunity: false })
            return Feared;
        if (skill.IsNormalAttack && hero is { DisableAttack: true })
            return AttackDisabled;
        if (!skill.IsNormalAttack && hero is { DisableSkill: true })
            return SkillDisabled;
        if (skill.FightType == SkillData.FightEnum.TyrantsRage && skill.Troop is { Soldiers.Count: 0 })
            return NoSoldiers;
        if (HasCd(skill))
            return CoolingDown;
        if (hero != null && skill.CostAnger >= 1 && hero.Anger < skill.CostAnger)
            return TooLittleAnger;
        if (_stageProxy.IsTowerDefence ? !FindsTarget(hero, skill) : IsIdle(hero, skill))
            return NoTarget;
        if (hero is { IsConfusion: true, IsImmunity: false })
            return Confused;
        return hero is { IsTaunt: true, IsImmunity: false } ? Taunted : Usable;
    }

    private bool FindsTarget(HeroData? hero, SkillData skill)
    {
        ITargetSelector? selector = TargetSelectorFactory.CreateTargetSelector(skill);
        bool isFound = hero != null && selector?.HasTarget(hero, hero.Position) == true;
        TargetSelectorFactory.DropTargetSelector(selector);
        return isFound;
    }

    private static bool IsIdle(HeroData? hero, SkillData skill) =>
        hero != null && !skill.IsFreeUse && hero.Group is not { IsAttacking: true } && hero.Group?.Target == null;

    public bool HasCd(SkillData? skill)
    {
        if (skill == null)
            return true;
        if (IsAlwaysReady(skill))
            return false;
        return _stageProxy.Time < skill.PrepareCd || _stageProxy.Time - skill.Timestamp < skill.FinalCd;
    }

    public bool AngerEnough(SkillData? skill)
    {
        if (skill == null)
            return false;
        if (IsAlwaysReady(skill) || skill.CostAnger == 0)
            return true;
        return skill.Hero != null && skill.Hero.Anger >= skill.CostAnger;
    }

    // The developers' switches hold at one client alone.
    private bool IsAlwaysReady(SkillData skill) => GmTools.UltraRapidFire && !_stageProxy.IsShared && skill.Troop is { IsMine: true };

    public bool IsOutOfRange(SkillData skill)
    {
        if (skill.TargetType == SkillData.TargetEnum.Self)
            return false;
        RoleData? user = skill.IsHeroSkill ? skill.Hero : skill.IsBeastSkill ? skill.Beast : skill.Troop?.MainLeader;
        return user?.Target == null || FightMath.IsOutOfRange(user.Position, user.Target, skill.Distance);
    }

    /// <summary>A button was pressed, or an AI chose the slot.</summary>
    /// <param name="checkDistance">Out of range, the unit first walks there.</param>
    public void UseSkill(TroopData? troop, int slotIndex, bool checkDistance)
    {
        SkillData? skill = troop == null ? null : Manager.GetSkill(troop, slotIndex);
        if (skill == null)
        {
            Log.Warning("使用技能，但这个技能位置是空的， 按钮索引：" + slotIndex);
            return;
        }
        if (troop!.IsAttacking && checkDistance && IsOutOfRange(skill))
            _unitsAIProxy.SetSkill(skill);
        else if (skill.FightType == SkillData.FightEnum.CombineSoldier)
            (_foldSoldierHandler ??= new FoldSoldierHandler(this)).SwitchFoldMode(troop, skill);
        else
            UseSkill(skill);
    }

    public void UseSkill(SkillData? skill)
    {
        if (skill == null)
            return;
        skill.ClearRogue();
        RogueHooks.OnUseSkill?.Invoke(skill);
        DispatchEvent(MEventType.OnUseSkill, skill);

        bool isTold = IsObserved(skill.Troop) && !skill.IsNormalAttack && !_stageProxy.AutoFight;
        int reason = CanUseSkill(skill);
        if (reason != Usable)
        {
            if (isTold)
                HostLuaBridge.UseSkillFail(skill.Id, reason);
            return;
        }
        StartCooldown(skill);
        if (isTold)
            _effectProxy.Vibrate(VibrateParams[0], VibrateParams[1]);
        if (IsObserved(skill.Troop))
            HostLuaBridge.StartCd(skill.SlotIndex, skill.FinalCd);
        if (UserOf(skill) is { } user)
            _fightProxy.StartFight(user, skill, false, null);
    }

    /// <summary>Uses every skill of the kinds that can be used.</summary>
    /// <param name="typeArray">None for all kinds.</param>
    public void UseSkill(TroopData troop, SkillData.SubTypeEnum[]? typeArray)
    {
        List<SkillData>? skills = Manager.GetSkill(troop);
        for (int i = 0; i < skills?.Count; i++)
        {
            if (IsUsable(skills[i], typeArray))
                UseSkill(skills[i]);
        }
    }

    public SkillData? GetUsableSkill(TroopData troop, SkillData.SubTypeEnum[]? typeArray)
    {
        List<SkillData>? skills = Manager.GetSkill(troop);
        for (int i = 0; i < skills?.Count; i++)
        {
            if (IsUsable(skills[i], typeArray))
                return skills[i];
        }
        return null;
    }

    /// <returns>False, with the list as it was, for a troop without skills.</returns>
    public bool GetUsableSkillList(TroopData troop, SkillData.SubTypeEnum[]? typeArray, List<SkillData>? result)
    {
        if (result == null || Manager.GetSkill(troop) is not { } skills)
            return false;
        result.Clear();
        for (int i = 0; i < skills.Count; i++)
        {
            if (IsUsable(skills[i], typeArray))
                result.Add(skills[i]);
        }
        return true;
    }

    public int GetNoCdSkillCount(TroopData troop)
    {
        int count = 0;
        List<SkillData>? skills = _manager?.GetSkill(troop);
        for (int i = 0; i < skills?.Count; i++)
        {
            if (CanUseSkill(skills[i]) == Usable)
                count++;
        }
        return count;
    }

    private bool IsUsable(SkillData skill, SkillData.SubTypeEnum[]? types) =>
        (types == null || Array.IndexOf(types, skill.SubType) >= 0) && CanUseSkill(skill) == Usable;

    private void StartCooldown(SkillData skill)
    {
        fix cd = skill.Cd.x;
        if (skill.Hero is { } hero)
            cd = (cd - hero.Attribute.BaseSkillCdDec) / (fix.One + hero.Attribute.SkillCdDec);
        skill.FinalCd = cd > fix.Zero ? cd : fix.Zero;
        skill.Timestamp = _stageProxy.Time;
    }

    private RoleData? UserOf(SkillData skill)
    {
        if (skill.Hero is { } hero)
        {
            if (hero.Group is { IsMine: true })
                _stageProxy.Statistics.HeroSkillCnt++;
            return hero;
        }
        return skill.IsBeastSkill ? skill.Beast : skill.Troop?.MainLeader as HeroData;
    }
}
