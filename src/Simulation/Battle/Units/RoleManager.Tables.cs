using Protocol;

namespace CSCommon.Role;

// Units are made from tables. Each row is parsed once into a template; every unit is a copy of one.
public partial class RoleManager
{
    private const int StarColumns = 8;
    private const int SoldierLevelColumns = 5;

    private readonly DesignTable<HeroData> _heroes = new("HeroItemDef", HeroData.Columns, cells => new HeroData(cells));
    private readonly DesignTable<SoldierData> _soldiers = new("SoliderItemDef", SoldierData.Columns, cells => new SoldierData(cells));
    private readonly DesignTable<RowCells> _soldierLevels = new("SoliderLevelDef", SoldierLevelColumns, cells => cells);
    private readonly DesignTable<CareerData> _careers = new("UnitCategory", CareerData.Columns, cells => new CareerData(cells));
    private readonly DesignTable<RowCells> _heroStars = new("HeroStepDef", StarColumns, cells => cells);
    private readonly DesignTable<PropertyScalingData> _scalings =
        new("PropertyScaling", PropertyScalingData.Columns, cells => new PropertyScalingData(cells));
    private readonly DesignTable<CountryRefrainDef> _countries =
        new("CountryRefrainDef", CountryRefrainDef.Columns, cells => new CountryRefrainDef(cells));

    private readonly DesignTable<MonsterData> _monsters = new("Monster", MonsterData.Columns, cells => new MonsterData(cells));
    private readonly DesignTable<PetData> _pets = new("Pet", PetData.Columns, cells => new PetData(cells));
    private readonly DesignTable<BeastData> _beasts = new("MagicPetDef", BeastData.Columns, cells => new BeastData(cells));
    private readonly DesignTable<DressData> _dresses = new("DressItemDef", DressData.Columns, cells => new DressData(cells));
    private readonly DesignTable<string> _heroSkins = new("HeroSkinDef", 2, cells => cells.Text(1));

    public HeroData? GetHeroConfig(int serialNumber) => _heroes.Find(serialNumber, "无法获取英雄数据， 请求的id:");

    public HeroData? CreateHeroData(int serialNumber) => GetHeroConfig(serialNumber)?.Clone(facade);

    public SoldierData? GetSoldierConfig(int serialNumber) => _soldiers.Find(serialNumber, "无法获取小兵数据， 请求的id: ");

    public SoldierData? CreateSoldierData(int serialNumber) => GetSoldierConfig(serialNumber)?.Clone();

    public MonsterData? CreateMonsterData(int serialNumber) => _monsters.Find(serialNumber, "无法获取怪物数据， 请求的id:")?.Clone();

    public PetData? CreatePetData(int serialNumber) => _pets.Find(serialNumber, "无法获取宠物数据， 请求的id:")?.Clone();

    public BeastData? CreateBeastData(int serialNumber) => _beasts.Find(serialNumber, "无法获取神兽数据， 请求的id:")?.Clone();

    public CareerData? GetCareerConfig(CareerData.CareerEnum career)
    {
        CareerData? config = _careers.Get((int)career);
        if (config == null)
            Log.Error("找不到兵种数据 " + career);
        return config;
    }

    public CareerData.CareerEnum GetHeroCareer(int serialNumber) => GetHeroConfig(serialNumber)?.Career ?? CareerData.CareerEnum.None;

    public int GetHeroStandBuildId(int serialNumber) => GetHeroConfig(serialNumber)?.StandBuildGroupId ?? 0;

    public int GetHeroStandDisOrder(int serialNumber) => GetHeroConfig(serialNumber)?.StandDisOrder ?? 0;

    public PropertyScalingData? GetPropertyScaling(int scalingId) =>
        scalingId == 0 ? null : _scalings.Find(scalingId, "找不到属性修正配置，id：");

    /// <summary>The country's factor against itself: that is what the damage rules ask for.</summary>
    public fix GetCountryRefrainDamage(RoleData.CountryEnum country) =>
        _countries.Get((int)country)?.GetDamageFactor(country) ?? fix.One;

    public string? GetHeadIcon(int dressId) => _dresses.Find(dressId, "找不到装饰数据， id：")?.HeadIcon;

    /// <summary>The skin of the first dress that has one for the hero, else the one that the hero item names.</summary>
    public string? GetSkin(CsItemInfo item, IReadOnlyList<int>? dressIds)
    {
        string? skin = GetSkin(item.DefId, dressIds);
        int heroSkin = item.Hero?.Skin ?? 0;
        return skin ?? (heroSkin == 0 ? null : _heroSkins.Get(heroSkin));
    }

    public string? GetSkin(int heroSerialNumber, IReadOnlyList<int>? dressIds)
    {
        for (int i = 0; dressIds != null && i < dressIds.Count; i++)
        {
            string? skin = _dresses.Get(dressIds[i])?.GetSkin(heroSerialNumber);
            if (!string.IsNullOrEmpty(skin))
                return skin;
        }
        return null;
    }

    // A hero that knows its number of soldiers already keeps it.
    private void SetStar(HeroData hero, int star, bool isRobot)
    {
        if (_heroStars.Get(hero.SerialNumber * 100 + star) is not { } row)
            return;
        if (hero.SoldierUpLimit == 0)
            hero.SoldierUpLimit = row.Int(1);
        hero.DecSoldierDamage = row.Fix(2);
        if (hero.InitialSoldier == 0)
            hero.InitialSoldier = row.Int(3);
        if (isRobot)
        {
            hero.DefaultSkillConfig = row.Ints(4);
            hero.TowerDefenceDefaultSkillConfig = row.Ints(5);
        }
        hero.TowerDefenceRogues = row.Ints(6);
        hero.OtherRogues = row.Ints(7);
    }

    private void SetSkills(SoldierData soldier, int attributeIndex, int level, bool isTowerDefence)
    {
        soldier.AttributeId = attributeIndex;
        soldier.Level = level;
        if (_soldierLevels.Get(soldier.SerialNumber * 1000 + level) is not { } row)
            return;
        soldier.SkillConfig = row.Ints(isTowerDefence ? 2 : 1);
        soldier.AttackId = row.Int(isTowerDefence ? 4 : 3);
    }
}
