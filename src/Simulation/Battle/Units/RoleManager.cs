using Protocol;

namespace CSCommon.Role;

/// <summary>
/// The units of the battle by id, walked in slot order. Each has a record of its own, so whoever still holds one that left
/// never meets another unit in it. The way to the unit factory leads through here.
/// </summary>
public class RoleManager(GameFacade facade)
{
    private readonly RoleFactory _factory = new(facade);

    public SlotMap<uint, RoleData> RoleDic { get; } = new();

    /// <summary>The local player's own hero.</summary>
    public HeroData? MyRole { get; set; }

    public void Clear()
    {
        RoleDic.Clear();
        _factory.Clear();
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
        HeroData? hero = _factory.CreateHeroData(serialNum);
        if (hero == null)
            return null;
        hero.Id = id;
        if (pos.HasValue)
            hero.Position = pos.Value;
        if (isRobot)
            _factory.SetRobotAttribute(hero, attributeId, level, star);
        else
            _factory.SetHeroAttribute(hero, attributeId, level, star);
        RoleDic.Add(id, hero);
        if (isMy)
            MyRole = hero;
        return hero;
    }

    public SoldierData? AddSoldierData(uint id, bool isRobot, int attributeId, int serialNum, int level, bool isTowerDefence)
    {
        SoldierData? soldier = _factory.CreateSoldierData(serialNum);
        if (soldier == null)
            return null;
        soldier.Id = id;
        if (isRobot)
            _factory.SetRobotAttribute(soldier, attributeId, level, isTowerDefence);
        else
            _factory.SetSoldierAttribute(soldier, attributeId, level, isTowerDefence);
        RoleDic.Add(id, soldier);
        return soldier;
    }

    public MonsterData? AddMonsterData(uint id, int serialNum, long power, int propertyScalingId)
    {
        MonsterData? monster = _factory.CreateMonsterData(serialNum);
        if (monster == null)
            return null;
        monster.Id = id;
        _factory.SetMonsterAttribute(monster, power, propertyScalingId);
        RoleDic.Add(id, monster);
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
        PetData? pet = _factory.CreatePetData(serialNum);
        if (pet == null)
            return null;
        pet.Id = id;
        _factory.SetPetAttribute(pet, power, powerScaling);
        RoleDic.Add(id, pet);
        return pet;
    }

    public BeastData? AddBeastData(uint id, int serialNum)
    {
        BeastData? beast = _factory.CreateBeastData(serialNum);
        if (beast == null)
            return null;
        beast.Id = id;
        RoleDic.Add(id, beast);
        return beast;
    }

    public void SetBuildPropertyScaling(RoleData unit, int propertyScalingId)
    {
        if (propertyScalingId != 0)
            _factory.SetBuildRoleAttribute(unit, propertyScalingId);
    }

    public void RemoveRole(RoleData target)
    {
        if (!RoleDic.Remove(target.Id))
            Log.Error("要移除的角色不存在 id:" + target.Id + " serialNumber: " + target.SerialNumber);
    }

    // ---- the factory

    public int SaveCsAttribute(IReadOnlyList<CsAttrAtom> atoms) => _factory.SaveCsAttribute(atoms);

    public int SaveRobotAttribute(Properties attribute) => _factory.SaveRobotAttribute(attribute);

    public HeroData? GetHeroConfig(int serialNumber) => _factory.GetHeroConfig(serialNumber);

    public SoldierData? GetSoldierConfig(int serialNumber) => _factory.GetSoldierConfig(serialNumber);

    /// <summary>A monster of its own, in no battle yet.</summary>
    public MonsterData? GetMonsterData(int serialNumber) => _factory.CreateMonsterData(serialNumber);

    public CareerData.CareerEnum GetHeroCareer(int serialNumber) => _factory.GetHeroCareer(serialNumber);

    public CareerData? GetCareerConfig(CareerData.CareerEnum career) => _factory.GetCareerConfig(career);

    public CareerData? GetCareerConfig(int soldierType)
    {
        SoldierData? soldier = _factory.GetSoldierConfig(soldierType);
        return soldier == null ? null : _factory.GetCareerConfig(soldier.Career);
    }

    public fix GetCountryRefrainDamage(RoleData.CountryEnum country) => _factory.GetCountryRefrainDamage(country);

    public PropertyScalingData? GetPropertyScaling(int id) => _factory.GetPropertyScaling(id);

    /// <summary>As for monsters, but the hit points that are left stay.</summary>
    public void ScaleAttributes(RoleData unit, int scalingId) => _factory.ScaleAttributes(unit, scalingId);

    public void AddMonsterPropertyScaling(RoleData unit, int scalingId) => _factory.AddMonsterPropertyScaling(unit, scalingId);

    public string? GetSkin(int heroSerialNumber, IReadOnlyList<int>? dressIds) => _factory.GetSkin(heroSerialNumber, dressIds);

    public string? GetHeadIcon(int dressId) => _factory.GetHeadIcon(dressId);

    public int GetHeroStandBuildId(int serialNumber) => _factory.GetHeroStandBuildId(serialNumber);

    public int GetHeroStandDisOrder(int serialNumber) => _factory.GetHeroStandDisOrder(serialNumber);
}
