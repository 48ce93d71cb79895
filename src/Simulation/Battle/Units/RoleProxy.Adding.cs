namespace CSCommon.Role;

public partial class RoleProxy
{
    /// <summary>
    /// A hero with its mercenary. The mercenary is a registered unit as well, but belongs to no group and is never shown.
    /// Without a mercenary there is no hero.
    /// </summary>
    public HeroData? AddHero(int serialNum, bool isRobot, int attributeId, int level, int star,
        int mercenaryId, int mercenaryAttributeId, int mercenaryLevel,
        string? skinName, bool isMy, int shadowSkin, fix3? position = null, bool noDispatch = false)
    {
        HeroData? hero = Manager.AddHeroData(_stage.AllocMemoryId(), isRobot, attributeId, serialNum, level, star, position, isMy);
        if (hero == null)
            return null;
        hero.SetSkin(skinName);
        hero.ShadowEffectSkinId = shadowSkin;
        hero.Mercenary = AddMercenary(isRobot, mercenaryId, mercenaryAttributeId, mercenaryLevel);
        if (hero.Mercenary == null)
        {
            if (Manager.MyRole == hero)
                Manager.MyRole = null;
            Unregister(hero);
            return null;
        }
        if (!noDispatch)
            Announce(hero);
        return hero;
    }

    public SoldierData? AddSoldier(int serialNumber, bool isRobot, int attributeId, fix3 position, fix rotation, int level)
    {
        SoldierData? soldier = Manager.AddSoldierData(
            _stage.AllocMemoryId(), isRobot, attributeId, serialNumber, level, _stage.IsTowerDefence);
        if (soldier == null)
            return null;
        Place(soldier, position, rotation);
        Announce(soldier);
        return soldier;
    }

    public PetData? AddPet(int serialNumber, long power, fix3 point, fix rotation)
    {
        PetData? pet = Manager.AddPetData(_stage.AllocMemoryId(), serialNumber, power, _stage.PowerScaling);
        if (pet == null)
            return null;
        Place(pet, point, rotation);
        pet.AttackData = _skill.Manager.GetSkillConfig(pet.AttackId);
        Announce(pet);
        return pet;
    }

    public BeastData? AddBeast(int serialNumber)
    {
        BeastData? beast = Manager.AddBeastData(_stage.AllocMemoryId(), serialNumber);
        if (beast == null)
            return null;
        beast.AttackData = _skill.Manager.GetSkillConfig(beast.AttackId);
        Announce(beast);
        return beast;
    }

    public MonsterData? AddMonster(int serialNumber, long power, int propertyScalingId, bool isLeader,
        fix3 position, fix rotation, string? skinName)
    {
        MonsterData? monster = Manager.AddMonsterData(_stage.AllocMemoryId(), serialNumber, power, propertyScalingId);
        if (monster == null)
            return null;
        monster.SetSkin(skinName);
        monster.IsLeader = isLeader;
        Place(monster, position, rotation);
        monster.AttackData = _skill.Manager.GetSkillConfig(monster.AttackId);
        DispatchEvent(MEventType.AddRoleToMap, monster);
        return monster;
    }

    /// <summary>A building of the tower defence: the leader of its monster group.</summary>
    public MonsterData? AddBuildMonster(int groupId, int levelPropertyScalingId, fix3 position,
        TowerDefenceItemDef? itemDef, bool isMine, TowerDefenceItemDef.BirthPlaceEnum subType, string? skinName)
    {
        List<MonsterGroupConfig>? configs = _wildMonster.Manager.GetMonsterGroupConfig(groupId);
        if (itemDef == null || configs is not { Count: > 0 } || configs[0].Leaders is not [{ } leader, ..])
            return null;
        MonsterGroupConfig config = configs[0];
        long power = _stage.Power * fix.FloorToInt(config.LeaderPowerFactor * 1000) / 1000;
        MonsterData? monster = AddMonster(leader.Id, power, config.LeaderPropertyScalingId, true, position, fix.Zero, skinName);
        if (monster == null)
            return null;
        monster.InteractType = itemDef.InteractType;
        monster.TowerDefenceSubType = subType;
        Manager.SetBuildPropertyScaling(monster, levelPropertyScalingId);
        _wildMonster.AddBuildingMonsterToGroup(groupId, monster, position, isMine);
        RogueHooks.OnRoleAddedToMap?.Invoke(monster);
        return monster;
    }

    private SoldierData? AddMercenary(bool isRobot, int serialNumber, int attributeId, int level)
    {
        SoldierData? mercenary = Manager.AddSoldierData(
            _stage.AllocMemoryId(), isRobot, attributeId, serialNumber, level, _stage.IsTowerDefence);
        if (mercenary == null)
            return null;
        if (mercenary.HasAttributes)
        {
            mercenary.Attribute.Copy(mercenary.BaseAttribute);
            mercenary.Hp = mercenary.MaxHp;
            UpdatePower(mercenary);
        }
        return mercenary;
    }

    private static void Place(RoleData role, fix3 position, fix rotation)
    {
        role.Position = position;
        role.Rotation = rotation;
    }

    // Before it has a group, and with it a camp: so soldiers, pets and beasts get no abilities that were learnt before they came.
    private void Announce(RoleData role)
    {
        DispatchEvent(MEventType.AddRoleToMap, role);
        RogueHooks.OnRoleAddedToMap?.Invoke(role);
    }
}
