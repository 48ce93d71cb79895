namespace CSCommon.Skill;

// Anger and cooldowns that others change.
public partial class SkillProxy
{
    // Slots of the first heroes of a troop, which chance prefers.
    private const int FirstLateSlot = 14;

    private static readonly Comparison<HeroData> ById = (a, b) => a.Id.CompareTo(b.Id);

    private readonly List<SkillData> _tmpSkillInfos = [];
    private readonly List<SkillData> _tmpSkillInfos2 = [];

    // Heroes whose anger changed since the last frame.
    private readonly List<HeroData> _tmpHeroList = [];

    /// <param name="fromWine">The scripts hear of it at once, not with the next frame.</param>
    public void AddAnger(HeroData hero, fix anger, bool fromWine)
    {
        if (anger == fix.Zero)
            return;
        anger = _stageProxy.Mode.ScaleAnger(hero, anger);
        fix before = hero.Anger;
        hero.Anger = before + anger;
        if (before < hero.MaxAnger && hero.Anger >= hero.MaxAnger)
            _passiveImpactProxy.TestTrigger(hero.Group, hero, null, PassiveImpactData.TriggerEnum.AngerFull);
        if (!_tmpHeroList.Contains(hero))
            _tmpHeroList.Add(hero);
        if (fromWine)
            HostLuaBridge.UpdateAnger(hero, true);
    }

    public void AddAnger(TroopData troop, fix anger)
    {
        if (troop.IsDead)
            return;
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            if (!troop.Heroes[i].IsDead)
                AddAnger(troop.Heroes[i], anger, false);
        }
    }

    /// <summary>One hero that lacks anger gains some.</summary>
    /// <param name="percentage">Share of what its skill costs; counts when the value is 0.</param>
    public void RandomAddAnger(TroopData troop, fix percentage, fix value)
    {
        CollectSkills(troop, skill => skill.Hero != null && !AngerEnough(skill));
        if (PickSkill() is not { Hero: { } hero } skill)
            return;
        AddAnger(hero, value != fix.Zero ? value : percentage * skill.CostAnger, true);
    }

    /// <summary>The scripts fill the player's heroes with anger.</summary>
    public void FillAnger()
    {
        if (_troopsProxy.Manager.MyTroop is not { } troop)
            return;
        foreach (HeroData hero in troop.Heroes)
        {
            hero.Anger = fix.MaxValue;
            HostLuaBridge.UpdateAnger(hero);
        }
    }

    public void UpdateHeroAnger()
    {
        if (_tmpHeroList.Count == 0)
            return;
        BattleSort.Sort(_tmpHeroList, ById);
        for (int i = 0; i < _tmpHeroList.Count; i++)
            HostLuaBridge.UpdateAnger(_tmpHeroList[i]);
        _tmpHeroList.Clear();
    }

    /// <summary>Shortens what is left of a cooldown by a share of the whole.</summary>
    public void DecCd(SkillData skill, fix factor)
    {
        fix amount = factor * skill.FinalCd;
        skill.Timestamp -= amount;
        if (IsObserved(skill.Troop))
            HostLuaBridge.DecCd(skill.Hero?.SkillSlotIndex ?? skill.SlotIndex, amount);
    }

    public void DecCd(HeroData hero, fix factor)
    {
        if (hero.Group != null && Manager.GetSkill(hero.Group, hero.SkillSlotIndex) is { } skill)
            DecCd(skill, factor);
    }

    /// <summary>Shortens one hero skill that is cooling down.</summary>
    public void RandomDecCd(GroupData group, fix factor, HeroData? ignore)
    {
        CollectSkills(group, skill => skill.Hero != null && skill.Hero != ignore && HasCd(skill));
        if (PickSkill() is { } skill)
            DecCd(skill, factor);
    }

    private void CollectSkills(GroupData group, Predicate<SkillData> isWanted)
    {
        _tmpSkillInfos.Clear();
        _tmpSkillInfos2.Clear();
        List<SkillData>? skills = Manager.GetSkill(group);
        for (int i = 0; i < skills?.Count; i++)
        {
            if (isWanted(skills[i]))
                (skills[i].SlotIndex < FirstLateSlot ? _tmpSkillInfos : _tmpSkillInfos2).Add(skills[i]);
        }
    }

    // Nothing is drawn when no skill qualifies.
    private SkillData? PickSkill()
    {
        List<SkillData> skills = _tmpSkillInfos.Count > 0 ? _tmpSkillInfos : _tmpSkillInfos2;
        return skills.Count > 0 ? skills[Random.NextInt(0, skills.Count)] : null;
    }
}
