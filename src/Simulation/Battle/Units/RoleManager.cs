namespace CSCommon.Role;

/// <summary>
/// The units of the battle by id, walked in slot order. Each has a record of its own, so whoever still holds one that left
/// never meets another unit in it.
/// </summary>
public partial class RoleManager(GameFacade facade)
{
    // By serial number.
    private readonly Dictionary<int, Queue<RoleData>> _gone = [];
    private int _numbers;

    public SlotMap<uint, RoleData> RoleDic { get; } = new();

    /// <summary>The local player's own hero.</summary>
    public HeroData? MyRole { get; set; }

    public void Clear()
    {
        RoleDic.Clear();
        _gone.Clear();
        _numbers = 0;
        ClearAttributes();
        MyRole = null;
    }

    // ---- the units in the battle

    public RoleData? GetRole(uint id) => RoleDic.TryGetValue(id, out RoleData? role) ? role : null;

    public RoleData? GetHeroData(uint id) => GetRole(id);

    public RoleData? GetRoleBySerialNumber(int serialNumber)
    {
        foreach (RoleData role in RoleDic.Values)
        {
            if (role.SerialNumber == serialNumber)
                return role;
        }
        return null;
    }

    public int GetRoleByCount(int serialNumber)
    {
        int count = 0;
        foreach (RoleData role in RoleDic.Values)
        {
            if (role.SerialNumber == serialNumber && !role.IsDead)
                count++;
        }
        return count;
    }

    public HeroData? AddHeroData(uint id, bool isRobot, int attributeId, int serialNum, int level, int star, fix3? pos, bool isMy)
    {
        HeroData? hero = CreateHeroData(serialNum);
        if (hero == null)
            return null;
        hero.Id = id;
        if (pos.HasValue)
            hero.Position = pos.Value;
        if (isRobot)
            SetRobotAttribute(hero, attributeId, level, star);
        else
            SetHeroAttribute(hero, attributeId, level, star);
        Add(hero);
        if (isMy)
            MyRole = hero;
        return hero;
    }

    public SoldierData? AddSoldierData(uint id, bool isRobot, int attributeId, int serialNum, int level, bool isTowerDefence)
    {
        SoldierData? soldier = CreateSoldierData(serialNum);
        if (soldier == null)
            return null;
        soldier.Id = id;
        if (isRobot)
            SetRobotAttribute(soldier, attributeId, level, isTowerDefence);
        else
            SetSoldierAttribute(soldier, attributeId, level, isTowerDefence);
        Add(soldier);
        return soldier;
    }

    public MonsterData? AddMonsterData(uint id, int serialNum, long power, int propertyScalingId)
    {
        MonsterData? monster = CreateMonsterData(serialNum);
        if (monster == null)
            return null;
        monster.Id = id;
        SetMonsterAttribute(monster, power, propertyScalingId);
        Add(monster);
        return monster;
    }

    public MonsterData? AddBuildingMonsterData(uint id, int serialNum, long power, int propertyScalingId)
    {
        MonsterData? monster = AddMonsterData(id, serialNum, power, propertyScalingId);
        if (monster != null)
            SetBuildPropertyScaling(monster, propertyScalingId);
        return monster;
    }

    public PetData? AddPetData(uint id, int serialNum, long power, fix powerScaling)
    {
        PetData? pet = CreatePetData(serialNum);
        if (pet == null)
            return null;
        pet.Id = id;
        SetPetAttribute(pet, power, powerScaling);
        Add(pet);
        return pet;
    }

    public BeastData? AddBeastData(uint id, int serialNum)
    {
        BeastData? beast = CreateBeastData(serialNum);
        if (beast == null)
            return null;
        beast.Id = id;
        Add(beast);
        return beast;
    }

    public void SetBuildPropertyScaling(RoleData unit, int propertyScalingId)
    {
        if (propertyScalingId != 0)
            SetBuildRoleAttribute(unit, propertyScalingId);
    }

    private void Add(RoleData role)
    {
        // Only a table that asks for more than any machine computes comes that far.
        if (RoleDic.Count >= BattleSize.MostUnits)
            throw new InvalidOperationException($"No more than {BattleSize.MostUnits} units take part; the next would be a {role.SerialNumber}");
        if (!_gone.TryGetValue(role.SerialNumber, out Queue<RoleData>? gone))
            _gone.Add(role.SerialNumber, gone = []);
        if (gone.TryDequeue(out RoleData? predecessor))
        {
            predecessor.IsReplaced = true;
            // Whoever fell on a way across the border or was told to stay leaves that to the next: every client computes it so.
            role.IgnoreMapLimit = predecessor.IgnoreMapLimit;
            role.IsStay = predecessor.IsStay;
        }
        role.ReusedNumber = predecessor?.ReusedNumber ?? ++_numbers;
        RoleDic.Add(role.Id, role);
    }

    public void RemoveRole(RoleData target, bool freesNumber = true)
    {
        if (!RoleDic.Remove(target.Id))
            Log.Error("要移除的角色不存在 id:" + target.Id + " serialNumber: " + target.SerialNumber);
        else if (freesNumber)
            _gone[target.SerialNumber].Enqueue(target);
    }

    /// <summary>A monster of its own, in no battle yet.</summary>
    public MonsterData? GetMonsterData(int serialNumber) => CreateMonsterData(serialNumber);

    public CareerData? GetCareerConfig(int soldierType)
    {
        SoldierData? soldier = GetSoldierConfig(soldierType);
        return soldier == null ? null : GetCareerConfig(soldier.Career);
    }
}
