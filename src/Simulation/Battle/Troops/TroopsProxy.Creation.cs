using Protocol;

namespace CSCommon.Troops;

public partial class TroopsProxy
{
    private static readonly fix SummonRange = fix.Three;

    public TroopData AddTroop(
        bool isMyTroop, uint id, string? name, string? province, CsDressData? dressData, int camp, fix3 point, fix rotation)
    {
        TroopData troop = _manager.AddTroop(isMyTroop, id, id, name, camp);
        fix edge = troop.Formation.AttackRadius;
        Map.MapData map = _mapProxy.Manager.Current;
        if (!map.IsInMap(point, edge))
        {
            Log.Warning("队伍出生点刷到地图外去了（坐标+攻击半径+地图边缘)  坐标： " + point);
            point = map.Clamp(point, edge);
        }
        troop.Position = point;
        troop.Rotation = rotation;
        if (dressData != null)
        {
            troop.HeadId = dressData.Head;
            troop.HeadUrl = dressData.HeadUrl;
            troop.Title = dressData.Title;
            troop.Bubble = dressData.Bubble;
        }
        troop.Province = province;
        if (_stageProxy.Mode.StageStyle is { } style && style.SpeedScaling != fix.Zero)
            troop.ChangeSpeed(style.SpeedScaling);
        _groupAdapterProxy.AddGroup(troop);
        _safeArea.AddGroup(troop);
        if (!_stageProxy.Mode.IsGuideStage && !_stageProxy.IsTowerDefence)
            _roleProxy.HpRegenerator.AddTroop(troop);
        _roleProxy.AngerRegenerator.AddTroop(troop);
        return troop;
    }

    /// <summary>A lone hero on a build slot of the tower defence.</summary>
    public TroopData? AddHeroTroop(
        uint playerUin, TroopData leaderTroopData, uint id, uint wid, int slotId, int heroId, int level, TowerDefenceItemDef itemDef)
    {
        if (_buildingProxy.GetBuildingSlotBySlotId(slotId) is not { } slot)
        {
            Log.Error($"AddHeroTroop error slotId can find {slotId}");
            return null;
        }
        fix3 position = slot.Position;
        if (itemDef.Offset is { Length: > 1 } offset)
            position += new fix3(offset[0], fix.Zero, offset[1]);
        TroopData troop = AddChildTroop(leaderTroopData, id, wid, position);
        troop.BelongSlot = slotId;
        troop.HeroSingleTroop = true;
        slot.SetOccupyId(playerUin, troop.Id, heroId, level, itemDef.InteractType);
        _roleProxy.AngerRegenerator.AddTroop(troop);
        return troop;
    }

    /// <summary>A troop that belongs to another one and stays where it is put.</summary>
    public TroopData AddChildTroop(TroopData parent, uint id, uint ownerUin, fix3 position)
    {
        TroopData troop = _manager.AddTroop(false, id, ownerUin, "", parent.Camp);
        troop.IsStatic = true;
        troop.Position = position;
        _groupAdapterProxy.AddGroup(troop);
        _safeArea.AddGroup(troop);
        parent.ChildTroopData.Add(troop);
        return troop;
    }

    public HeroData? AddHero(
        TroopData troop, int heroId, int attributeId, int level, int star, int indexInTroop,
        int mercenaryId, int mercenaryLevel, int mercenaryAttributeId, string? skin, int shadowSkin, fix3? position, TagData? tagData)
    {
        FormationData before = troop.Formation;
        HeroData? hero = _roleProxy.AddHero(
            heroId, troop.IsRobot, attributeId, level, star, mercenaryId, mercenaryAttributeId, mercenaryLevel,
            skin, troop.IsMine, shadowSkin, position, true);
        if (hero == null)
            return null;
        if (tagData is { } added)
        {
            TagData tags = hero.TagData;
            TagData.Add(ref tags, added);
            hero.SetRogueTags(tags);
        }
        hero.IsLeader = true;
        _manager.AddHero(troop, hero, indexInTroop);
        DispatchEvent(MEventType.AddRoleToMap, hero);
        RogueHooks.OnRoleAddedToMap?.Invoke(hero);
        EnhanceUnit(hero);
        _groupAdapterProxy.RoleAddedToGroup(hero);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
        TellFormationChange(troop, before);
        DispatchEvent(MEventType.AddHpBar, hero);
        DispatchEvent(MEventType.HeroOrSoldierAddedToTroop, hero);
        return hero;
    }

    public SoldierData? AddSoldier(TroopData troop, int attributeId, int serialNumber, int level, fix3 position, fix rotation)
    {
        FormationData before = troop.Formation;
        SoldierData? soldier = _roleProxy.AddSoldier(serialNumber, troop.IsRobot, attributeId, position, rotation, level);
        if (soldier == null)
            return null;
        JoinTroop(troop, soldier);
        DispatchEvent(MEventType.HeroOrSoldierAddedToTroop, soldier);
        TellFormationChange(troop, before);
        _roleProxy.UpdatePower(soldier);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
        return soldier;
    }

    /// <summary>Takes in a soldier that stood on the field.</summary>
    public void RecruitSoldier(TroopData troop, SoldierData soldier)
    {
        _stageProxy.Mode.RecruitSoldier(troop);
        FormationData before = troop.Formation;
        JoinTroop(troop, soldier);
        TellFormationChange(troop, before);
        SyncTroopBehaviour(soldier);
        DispatchEvent(MEventType.HeroOrSoldierAddedToTroop, soldier);
        _roleProxy.UpdatePower(soldier);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
    }

    private void JoinTroop(TroopData troop, SoldierData soldier)
    {
        _manager.AddSoldier(troop, soldier);
        _passiveSkill.AddPassiveProperties(troop, soldier);
        SetFollowerProperty(troop, soldier);
        _passiveSkill.AddSoldier(soldier);
        _skillProxy.AddAttackForSoldier(soldier);
        EnhanceUnit(soldier);
        _groupAdapterProxy.RoleAddedToGroup(soldier);
    }

    /// <summary>A newcomer does what its troop is doing.</summary>
    public void SyncTroopBehaviour(SoldierData soldier)
    {
        if (soldier.IsWaitingBorn || soldier.Group is not { IsDead: false } group)
            return;
        if (group.IsAttacking && !GameState.IsFinished)
            _unitsAIProxy.StartFight(soldier);
        else if (group.IsStatic)
            _groupAdapterProxy.FollowFormation(soldier, group.Position, fix.Zero);
    }

    public SoldierData? AddSoldierForTowerDefence(
        TroopData troop, int attributeId, int serialNumber, int level, fix3 position, fix rotation)
    {
        SoldierData? soldier = _roleProxy.AddSoldier(serialNumber, troop.IsRobot, attributeId, position, rotation, level);
        if (soldier == null)
            return null;
        soldier.IsSummoned = true;
        soldier.BaseAttribute.Damage *= soldier.TowerDefenceFactor;
        soldier.Attribute.Damage *= soldier.TowerDefenceFactor;
        _manager.AddSoldier(troop, soldier);
        _passiveSkill.AddPassiveProperties(troop, soldier);
        SetFollowerProperty(troop, soldier);
        _skillProxy.AddAttackForTowerDefenceSoldier(soldier);
        _groupAdapterProxy.RoleAddedToGroup(soldier);
        DispatchEvent(MEventType.HeroOrSoldierAddedToTroop, soldier);
        DispatchEvent(MEventType.SyncRolePositionAndRotation, soldier);
        return soldier;
    }

    /// <summary>Summons copies of the hero's mercenary around it.</summary>
    /// <returns>The units' ids in order of creation.</returns>
    public List<uint> AddSoldierForTowerDefence(TroopData troop, HeroData hero, int num)
    {
        List<uint> ids = [];
        for (int i = 0; i < num; i++)
        {
            fix3 point = _mapProxy.GetRandomPoint(hero.Position, fix.Zero, SummonRange, fix.Zero);
            SoldierData mercenary = hero.Mercenary!;
            SoldierData? soldier = AddSoldierForTowerDefence(
                troop, mercenary.AttributeId, mercenary.SerialNumber, mercenary.Level, point, fix.Zero);
            if (soldier == null)
                continue;
            soldier.IsSummoned = true;
            if (troop.MainLeader is { } leader)
                soldier.SummonerId = leader.Id;
            soldier.GuardRange = soldier.InitGuardRange;
            _towerDefenceAIProxy.AddSoldierAI(soldier, hero, soldier.InitGuardRange);
            ids.Add(soldier.Id);
        }
        return ids;
    }

    public void AddPet(TroopData troop, int serialNumber, fix3 point, fix rotation)
    {
        FormationData before = troop.Formation;
        PetData? pet = _roleProxy.AddPet(serialNumber, _stageProxy.Power, point, rotation);
        if (pet == null)
            return;
        _manager.AddPet(troop, pet);
        SetFollowerProperty(troop, pet);
        _groupAdapterProxy.RoleAddedToGroup(pet);
        DispatchEvent(MEventType.PetAddedToTroop, pet);
        TellFormationChange(troop, before);
        if (troop.IsAttacking)
            _wildMonsterAI.StartFight(pet);
        else if (troop.IsStatic)
            _groupAdapterProxy.FollowFormation(troop.Followers, troop.Position, fix.Zero);
        _roleProxy.UpdatePower(pet);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
    }

    public BeastData? AddBeast(TroopData troop, int serialNumber)
    {
        BeastData? beast = _roleProxy.AddBeast(serialNumber);
        if (beast == null)
            return null;
        _manager.AddBeast(troop, beast);
        _groupAdapterProxy.RoleAddedToGroup(beast);
        DispatchEvent(MEventType.HeroOrSoldierAddedToTroop, beast);
        _roleProxy.UpdatePower(beast);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
        return beast;
    }

    public void EnhanceUnit(RoleData role) => _stageProxy.Mode.EnhanceUnit(role);
}
