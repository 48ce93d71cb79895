using Protocol;

namespace CSCommon.Stage;

// What players and robots carry into the battle: heroes hurt in earlier fights, skills, beasts and rogue abilities.
public partial class StageProxy
{
    private const int FirstHeroSkillSlot = 10;

    public CsPworldPlayer? GetCsPworldPlayer(uint ownerId)
    {
        foreach (CsPworldPlayer player in _csPlayers ?? [])
        {
            if (player.Uin == ownerId)
                return player;
        }
        return null;
    }

    public CsFormation? GetCsFormation(uint ownerId, int idx) =>
        GetCsPworldPlayer(ownerId)?.Info is { } info && idx < info.Formation.Count ? info.Formation[idx] : null;

    public static CsHeroFormat? FindHeroFormat(int id, RepeatedField<CsHeroFormat> list)
    {
        foreach (CsHeroFormat format in list)
        {
            if (format.Id == id)
                return format;
        }
        return null;
    }

    private static CsPworldClanCityHero? FindRecord(RepeatedField<CsPworldClanCityHero>? records, int heroDefId)
    {
        foreach (CsPworldClanCityHero record in records ?? [])
        {
            if (record.HeroId == heroDefId)
                return record;
        }
        return null;
    }

    /// <summary>Fell in an earlier fight.</summary>
    public static bool IsHeroDead(RepeatedField<CsPworldClanCityHero>? csHeroRecorder, int heroDefId) =>
        FindRecord(csHeroRecorder, heroDefId) is { HeroHp: <= 0 };

    public static Dictionary<int, int>? GetHeroInitialHp(CsPworldPlayer csPlayer) => GetHeroInitialHp(csPlayer.Info?.HeroInfo);

    public static Dictionary<int, int>? GetHeroInitialHp(RepeatedField<CsPworldClanCityHero>? csHeroRecorder)
    {
        if (csHeroRecorder == null)
            return null;
        var health = new Dictionary<int, int>();
        foreach (CsPworldClanCityHero record in csHeroRecorder)
            health.TryAdd(record.HeroId, record.HeroHp);
        return health;
    }

    /// <summary>A recorded hero has what is left of its soldiers, at most the stage's starting number.</summary>
    public static int GetInitialSoldiers(
        int soldierCount, int initialSoldiers, RepeatedField<CsPworldClanCityHero>? csHeroRecorder, int heroDefId) =>
        FindRecord(csHeroRecorder, heroDefId) is { } record ? int.Min(record.SoldierNum, initialSoldiers) : soldierCount;

    public bool IsHeroDeadForRobot(int heroDefId) => IsHeroDead(Mode.RobotHeroRecorders, heroDefId);

    public int GetInitialSoldiersForRobot(int soldierCount, int initialSoldiers, int heroDefId) =>
        GetInitialSoldiers(soldierCount, initialSoldiers, Mode.RobotHeroRecorders, heroDefId);

    public Dictionary<int, int>? GetHeroInitialHpForRobot() => GetHeroInitialHp(Mode.RobotHeroRecorders);

    /// <summary>Soldiers share their hero's attributes but for health, damage and armour, which are their own.</summary>
    public static RepeatedField<CsAttrAtom> CreateCsSoldierAttr(
        RepeatedField<CsAttrAtom> heroAttr, RepeatedField<CsAttrAtom> soldierAttr)
    {
        var result = new RepeatedField<CsAttrAtom>();
        foreach (CsAttrAtom atom in heroAttr)
        {
            if (atom.Id is not ((int)Properties.Property.MaxHp or (int)Properties.Property.Damage
                or (int)Properties.Property.Armor))
            {
                result.Add(atom);
            }
        }
        result.AddRange(soldierAttr);
        return result;
    }

    /// <summary>Gives every hero of the troop its passive skills, its attack and its skills.</summary>
    public void ApplyTroopRolesSkill(TroopData troop, CsPworldPlayerExtendInfo? info, bool autoRelease)
    {
        foreach (HeroData hero in troop.Heroes)
        {
            AddPassiveSkills(troop, hero);
            _skillProxy.AddHeroAttack(hero, Mode.GetAttackId(hero.SerialNumber), autoRelease);
            _skillProxy.AddHeroSkill(troop, hero, hero.IndexInTroop + FirstHeroSkillSlot, hero.SkillId, autoRelease);
            foreach (int skillId in hero.NormalSkillId)
                _skillProxy.AddHeroNormalSkill(hero, skillId);
        }
    }

    private void AddPassiveSkills(TroopData troop, HeroData hero)
    {
        _passiveSkillProxy.AddPassiveSkill(troop, hero, hero.PassiveSkillId);
        if (hero.Mercenary is { } mercenary)
            _passiveSkillProxy.AddPassiveSkill(troop, mercenary, mercenary.PassiveSkillId);
    }

    public void AddHeroRogue(HeroData hero, CsHeroItemInfo? info)
    {
        foreach (int id in info?.Rogues ?? [])
            _rogueProxy.AddAbility(id, 0, false, hero);
    }

    public void AddHeroRogue(HeroData hero)
    {
        foreach (int id in (IsTowerDefence ? hero.TowerDefenceRogues : hero.OtherRogues) ?? [])
            _rogueProxy.AddAbility(id, 0, false, hero);
    }

    public void AddBeast(TroopData troop, CsFormation csFormation)
    {
        if (csFormation.Pet is not { DefId: not 0 } pet || troop.IsDead || _troopsProxy.AddBeast(troop, pet.DefId) is not { } beast)
            return;
        _heroSkillProxy.SetBeastSkill(beast, pet.Pet);
        AddBeastSkills(troop, beast);
    }

    public void AddBeast(TroopData troop, RobotLineupData.BeastInfo? beastInfo)
    {
        if (beastInfo == null || troop.IsDead || _troopsProxy.AddBeast(troop, beastInfo.SerialNumber) is not { } beast)
            return;
        _heroSkillProxy.SetBeastSkill(beast, beastInfo.SkillId);
        AddBeastSkills(troop, beast);
    }

    private void AddBeastSkills(TroopData troop, BeastData beast)
    {
        SkillData? skill = _skillProxy.AddBeastSkill(troop, beast);
        if (skill != null)
            _skillProxy.AddToAutoSkill(skill);
        _passiveSkillProxy.AddPassiveSkill(troop, beast, beast.PassiveSkillId);
    }
}
