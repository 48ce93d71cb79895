using Protocol;

namespace CSCommon.Stage;

// What players build in tower defence: heroes become small troops on their slots, buildings become monsters that stand.
public partial class StageProxy
{
    /// <summary>How far units keep from a building on their way.</summary>
    private static readonly fix BuildingMargin = fix.Half;

    private BuffProxy _buffProxy = null!;
    private WildMonsterGroupAIProxy _wildMonsterGroupAIProxy = null!;

    private void StartBuilds()
    {
        _buffProxy = RetrieveProxy<BuffProxy>();
        _wildMonsterGroupAIProxy = RetrieveProxy<WildMonsterGroupAIProxy>();
    }

    public bool IsPVPTowerDefence => DungeonType == CsPworldType.PworldtypeNewPvp1;

    /// <summary>The tower defence of the current kind.</summary>
    public TowerDefenceProxy TowerDefenceProxy => DungeonType switch
    {
        CsPworldType.PworldtypeNewPvp1 => RetrieveProxy<NewPvpProxy>(),
        CsPworldType.PworldtypeNewPveGold => RetrieveProxy<GoldDungeonProxy>(),
        _ => RetrieveProxy<TowerDefenceProxy>(),
    };

    public void InitMapHeroSlot()
    {
        foreach (InteractUnitData slot in _mapProxy.Manager.Current?.InteractUnitDatas ?? [])
            _buildingProxy.SpawnHeroSlotBuilding(slot);
    }

    /// <summary>What is built from now on looks as by night, or as by day.</summary>
    public void SetDayAndNight(bool night) => _isNight = night;

    private string ModelOf(TowerDefenceLevelDef level) => _isNight ? level.NightBuildModelName : level.DayBuildModelName;

    /// <summary>The troop of a hero on a slot; none when anything it needs is missing.</summary>
    public TroopData? CreateHeroTroop(uint uin, CsPworldBuildOne buildOne, bool createSolider)
    {
        int id = buildOne.CheckId;
        if (TowerDefenceProxy.Manager.GetTowerDefenceItemDef(id) is not { } item)
        {
            Log.Error($"CreateHeroTroop cant find TowerDefenceItemDef heroId = {id} ");
            return null;
        }
        if (_buildingProxy.GetBuildingSlotBySlotId(buildOne.SlotId) is not { } slot)
        {
            Log.Error($"CreateHeroTroop cant find buildSlot slotId = {buildOne.SlotId} ");
            return null;
        }
        // The battle's answer lacks who joined by day.
        if (_troopsProxy.Manager.GetTroopData(uin) is not { } owner
            || _troopInfos.GetValueOrDefault(uin)?.PlayerData?.Info is not { Formation.Count: > 0 } info)
        {
            return null;
        }
        int serialNumber = item.BelongType == TDBelongType.TempHero ? owner.MainLeader?.SerialNumber ?? 0 : id;
        if (FindInLineup(info.Formation[0], serialNumber) is not { } entry
            || TowerDefenceProxy.Manager.GetTowerDefenceLevelDef(id, buildOne.Level) is not { } level
            || _troopsProxy.AddHeroTroop(uin, owner, AllocMemoryId(), uin, buildOne.SlotId, id, buildOne.Level, item) is not { } troop)
        {
            return null;
        }
        if (AddPlacedHero(troop, info, entry, item, level) is not { } hero)
        {
            owner.ChildTroopData.Remove(troop);
            _troopsProxy.RemoveTroop(troop);
            slot.ClearOccupy();
            return null;
        }

        TowerDefenceProxy.PlaceHero(troop, hero);
        hero.BelongSlotId = slot.Id;
        hero.Position = troop.Position;
        hero.InteractType = item.InteractType;
        GiveSkills(troop, hero, info, entry, item, level);
        _passiveSkillProxy.EnableHeroPassiveProperties(troop, null);
        if (level.PropertyScalingId != 0 && _roleProxy.Manager.ScaleAttributes(hero, level.PropertyScalingId))
            _rogueProxy.ForgetChanges(hero, key => key is not (Properties.Property.MaxHp or Properties.Property.Damage));
        SetPowerFactor(hero, entry.Hero.Hero.HeroHighLevelFactor / Properties.Scale);
        hero.GuardRange = item.GuardRange;
        RestoreBuild(hero, buildOne, level);
        hero.TDRecordMaxHpForLua = TowerDefenceProxy.Manager.GetItemLevelMaxHp(id, buildOne.Level);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
        TakeOffArmor(hero);
        slot.SetTriggerSlot(hero.Id);
        DispatchEvent(MEventType.SyncRolePositionAndRotation, hero);
        if (createSolider && buildOne.SoldierNum > 0)
            _troopsProxy.AddSoldierForTowerDefence(troop, hero, buildOne.SoldierNum);
        HostLuaBridge.CreateTdTroopDone(troop);
        AddHeroRogue(hero, entry.Hero.Hero);
        return troop;
    }

    /// <summary>Heroes wear none in tower defence, nor what the camp's abilities have just given.</summary>
    public void TakeOffArmor(RoleData hero)
    {
        hero.Attribute.Armor = fix.Zero;
        _rogueProxy.ForgetChanges(hero, key => key == Properties.Property.Armor);
    }

    private static CsFormationItem? FindInLineup(CsFormation lineup, int serialNumber)
    {
        if (serialNumber == 0)
            return null;
        var places = new List<int>(lineup.FormationItems.Keys);
        BattleSort.Sort(places, (a, b) => a.CompareTo(b));
        foreach (int place in places)
        {
            if (lineup.FormationItems[place] is { Hero.Hero: not null } entry && entry.Hero.DefId == serialNumber)
                return entry;
        }
        return null;
    }

    /// <summary>A lent hero has the attributes of the player's own, and nothing else of it.</summary>
    private HeroData? AddPlacedHero(
        TroopData troop, CsPworldPlayerExtendInfo info, CsFormationItem entry, TowerDefenceItemDef item, TowerDefenceLevelDef level)
    {
        CsHeroItemInfo heroInfo = entry.Hero.Hero;
        RoleManager roles = _roleProxy.Manager;
        int attributeId = roles.SaveCsAttribute(heroInfo.HeroAttr);
        int mercenaryAttributeId = roles.SaveCsAttribute(heroInfo.SoldAttr);
        if (item.BelongType == TDBelongType.TempHero)
        {
            return _troopsProxy.AddHero(
                troop, item.Id, attributeId, 1, 0, -1, heroInfo.SoliderId, heroInfo.SoliderLv, mercenaryAttributeId,
                ModelOf(level), 0, null, null);
        }
        return _troopsProxy.AddHero(
            troop, item.Id, attributeId, FindHeroFormat(entry.Id, info.HeroFormats)?.Level ?? 1, heroInfo.Step, entry.Pos,
            heroInfo.SoliderId, heroInfo.SoliderLv, mercenaryAttributeId,
            roles.GetSkin(entry.Hero.DefId, info.DressData?.Avatars), level.ShadowEffectSkinId, null, null);
    }

    private void GiveSkills(
        TroopData troop, HeroData hero, CsPworldPlayerExtendInfo info, CsFormationItem entry, TowerDefenceItemDef item,
        TowerDefenceLevelDef level)
    {
        bool isLent = item.BelongType == TDBelongType.TempHero;
        if (!isLent)
        {
            CsHeroItemInfo heroInfo = entry.Hero.Hero;
            AddOtherSkills(hero, info, heroInfo);
            _heroSkillProxy.SetHeroSkill(
                hero, FindHeroFormat(entry.Id, info.HeroFormats)?.Stage ?? 1, heroInfo.Step, IsTowerDefence);
        }
        UpdateHeroPower(hero);
        if (!isLent)
            AddPassiveSkills(troop, hero);
        TowerDefenceProxy.AddTDFlair(info, hero.SerialNumber, troop, hero, false);
        _skillProxy.AddHeroAttack(hero, level.TowerDefenceAttackId, false);
        if (isLent)
            return;
        foreach (int skillId in hero.NormalSkillId)
            _skillProxy.AddHeroNormalSkill(hero, skillId);
        _skillProxy.AddHeroSkill(troop, hero, hero.IndexInTroop + FirstHeroSkillSlot, hero.SkillId, false);
    }

    /// <summary>A unit that lasted through earlier nights keeps its wounds; who was revived is helped along.</summary>
    private void RestoreBuild(RoleData unit, CsPworldBuildOne buildOne, TowerDefenceLevelDef level)
    {
        if (buildOne.Hp == 0)
            return;
        unit.MaxHp = buildOne.MaxHp;
        unit.Hp = buildOne.Hp;
        if (buildOne.State >= 0)
            return;
        foreach (fix2 buff in level.ReviveAddBuff)
            _buffProxy.AddBuff(unit, unit, BuffData.TargetEnum.Target, fix.FloorToInt(buff.x), fix.FloorToInt(buff.y), 0);
    }

    /// <summary>The building on a slot; none when anything it needs is missing.</summary>
    public MonsterData? CreateMonsterBuilding(uint uin, CsPworldBuildOne buildOne)
    {
        TowerDefenceManager tables = TowerDefenceProxy.Manager;
        int id = buildOne.CheckId;
        if (tables.GetTowerDefenceItemDef(id) is not { } item || tables.GetTowerDefenceLevelDef(id, buildOne.Level) is not { } level)
            return null;
        if (_buildingProxy.GetBuildingSlotBySlotId(buildOne.SlotId) is not { } slot)
        {
            Log.Error($"CreateMonsterBuilding cant find buildSlot slotId = {buildOne.SlotId}");
            return null;
        }
        fix3 position = slot.Position;
        if (level.Offset is [var x, var z, ..])
            position += new fix3(x, fix.Zero, z);
        MonsterData? building = _roleProxy.AddBuildMonster(
            item.OperationId, level.PropertyScalingId, position, item, uin == GameState.Manager.Uin, item.SubType, ModelOf(level));
        if (building?.Group is not MonsterGroupData group)
            return null;

        building.BelongSlotId = slot.Id;
        if (item.InteractType == InteractType.MainBuild)
            TowerDefenceProxy.SetMainCity(group);
        if (level.Parameters != null && _wildMonsterGroupAIProxy.TryGetAI(group, out BehaviourBase? behaviour))
            behaviour.SetParameters(level.Parameters);
        RestoreBuild(building, buildOne, level);
        if (buildOne.Hp != 0)
            _groupAdapterProxy.UpdateGroupPower(group, false);
        building.TDRecordMaxHpForLua = tables.GetItemLevelMaxHp(id, buildOne.Level);
        if (item.InteractType != InteractType.Trap)
            AStar.AddObstruct(building.Position, building.Model.ColliderRadius + BuildingMargin);
        slot.SetOccupyId(uin, building.Id, id, buildOne.Level, item.InteractType);
        slot.SetTriggerSlot(building.Id);
        DispatchEvent(MEventType.CreateMonsterBuilding, building);
        TowerDefenceProxy.RoleHurt(building);
        building.Position = position;
        DispatchEvent(MEventType.SyncRolePositionAndRotation, building);
        return building;
    }
}
