namespace CSCommon.Troops.Data;

public partial class TroopData
{
    private static readonly Comparison<HeroData> ByIndex = SortHeroByIndex;
    private static readonly Comparison<RoleData> ByType = SortSoldierByType;

    private readonly List<HeroData> _heroes = [];

    // Heroes that left stay in here, and so do the lists of their soldiers.
    private readonly SortedDictionary<int, HeroData> _mercenaryDic = [];
    private readonly Dictionary<int, List<RoleData>> _soldierType = [];
    private readonly ListPool<RoleData> _soldierListPool = new();
    private readonly List<SoldierData> _soldiers = [];
    private readonly List<PetData> _pets = [];

    // What each hero's damage taken falls by for every soldier, up to a number of soldiers.
    private readonly fix _heroDecDamage;
    private readonly fix _heroDecDamageSoldiers;

    private List<HeroData>? _tmpHeroes;
    private HeroData? _mainLeader;
    private BeastData? _beast;
    private int _maxHeroCount;
    private int _initialSoldierPower;
    private int _soldierSerialNum;

    public List<HeroData> Heroes => _heroes;
    public SortedDictionary<int, HeroData> MercenaryDic => _mercenaryDic;
    public List<SoldierData> Soldiers => _soldiers;
    public Dictionary<int, List<RoleData>> SoldierType => _soldierType;
    public List<PetData> Pets => _pets;
    public BeastData? Beast => _beast;
    public int MaxHeroCount => _maxHeroCount;
    public int InitialSoldierPower => _initialSoldierPower;
    public override RoleData? MainLeader => _mainLeader;

    public void AddHero(HeroData hero)
    {
        SoldierData? mercenary = hero.Mercenary;
        _maxHeroCount++;
        _speedScale += mercenary?.SpeedScale ?? fix.Zero;
        _heroes.Add(hero);
        BattleSort.Sort(_heroes, ByIndex);
        AddLeader(hero);
        if (mercenary != null)
        {
            int type = mercenary.SoldierType;
            if (_mercenaryDic.ContainsKey(type))
                Log.Error($"这个队伍带了两个相同的兵种, 英雄Id{hero.SerialNumber}, 兵种id：{type}");
            _mercenaryDic[type] = hero;
            _soldierType[type] = _soldierListPool.Create();
        }
        UpdateFormation();
        UpdateMainLeader();
    }

    public void RemoveHero(HeroData hero)
    {
        _speedScale -= hero.Mercenary?.SpeedScale ?? fix.Zero;
        RemoveLeader(hero);
        _heroes.Remove(hero);
        UpdateMainLeader();
        if (_heroes.Count > 0)
            UpdateFormation();
    }

    /// <summary>With several heroes the second one leads.</summary>
    public void UpdateMainLeader()
    {
        _mainLeader = _heroes.Count > 1 ? _heroes[1] : _heroes.Count == 1 ? _heroes[0] : null;
        if (IsObserved)
            HostLuaBridge.UpdateMainLeader(_mainLeader?.SkillSlotIndex ?? -1);
    }

    public void AddSoldier(SoldierData soldier, FormationData? formation)
    {
        int type = soldier.SoldierType;
        if (!_soldierType.TryGetValue(type, out List<RoleData>? sameType))
        {
            Log.Error($"Troop {Id}: no hero leads soldiers of type {type}");
            _soldierType.Add(type, sameType = _soldierListPool.Create());
        }
        soldier.IndexInTroop = _soldierSerialNum++;
        soldier.Leader = _mercenaryDic.GetValueOrDefault(type);
        sameType.Add(soldier);
        _soldiers.Add(soldier);
        AddFollower(soldier);
        BattleSort.Sort(_followers, ByType);
        _formation = formation;
        UpdateFormation();
        if (_soldiers.Count <= _heroDecDamageSoldiers)
            ChangeDecDamageOfHeroes(_heroDecDamage);
    }

    public void RemoveSoldier(SoldierData soldier, FormationData? formation)
    {
        if (!_soldiers.Remove(soldier))
        {
            Log.Error($"重复移除士兵: id:{soldier.Id} serialNumber{soldier.SerialNumber}");
            return;
        }
        DeadSoldierStar.Enqueue(Star);
        if (_soldierType.TryGetValue(soldier.SoldierType, out List<RoleData>? sameType))
            sameType.Remove(soldier);
        RemoveFollower(soldier);
        _formation = formation;
        UpdateFormation();
        if (_soldiers.Count < _heroDecDamageSoldiers)
            ChangeDecDamageOfHeroes(-_heroDecDamage);
    }

    private void ChangeDecDamageOfHeroes(fix change)
    {
        foreach (HeroData hero in _heroes)
            hero.ChangeFinalDecDamageFromSoldier(change);
    }

    public void AddPet(PetData pet, FormationData? formation)
    {
        pet.IndexInTroop = _soldierSerialNum++;
        pet.Leader = _mainLeader;
        _pets.Add(pet);
        AddFollower(pet);
        BattleSort.Sort(_followers, ByType);
        _formation = formation;
        UpdateFormation();
    }

    public void RemovePet(PetData pet, FormationData? formation)
    {
        if (!_pets.Remove(pet))
        {
            Log.Error($"重复移除宠物: {pet.SerialNumber}");
            return;
        }
        RemoveFollower(pet);
        _formation = formation;
        UpdateFormation();
    }

    public void AddBeast(BeastData beast)
    {
        beast.Leader = _mainLeader;
        _beast = beast;
        SetBeastProperty(beast);
        UpdateFormation();
    }

    /// <summary>The beast is as strong as the heroes are on average.</summary>
    public void SetBeastProperty(BeastData beast)
    {
        if (_heroes.Count == 0)
            return;
        beast.PropertyPowerFactor = fix.Zero;
        foreach (HeroData hero in _heroes)
        {
            // Asking for the power brings a stale one up to date.
            _ = hero.Power;
            beast.PropertyPowerFactor += hero.PropertyPowerFactor;
            beast.BaseAttribute.Add(hero.BaseAttribute);
        }
        fix count = _heroes.Count;
        for (int i = 1; i <= Properties.Count; i++)
            beast.BaseAttribute[(Properties.Property)i] /= count;
        beast.Attribute.Copy(beast.BaseAttribute);
        beast.Hp = beast.MaxHp;
        beast.PropertyPowerFactor /= count;
    }

    public void RemoveBeast(BeastData beast)
    {
        _beast = null;
        UpdateFormation();
    }

    /// <summary>The average power of the heroes' mercenaries.</summary>
    public void CalculateInitialSoldierPower()
    {
        int sum = 0;
        foreach (HeroData hero in _heroes)
            sum += fix.FloorToInt(hero.Mercenary?.Power ?? fix.Zero);
        _initialSoldierPower = _heroes.Count > 0 ? sum / _heroes.Count : int.MaxValue;
    }

    public SoldierData? GetMercenary(int soldierType) => _mercenaryDic.GetValueOrDefault(soldierType)?.Mercenary;

    public HeroData? GetHero(int serialNumber)
    {
        foreach (HeroData hero in _heroes)
        {
            if (hero.SerialNumber == serialNumber)
                return hero;
        }
        return null;
    }

    /// <summary>The next call for heroes refills the list.</summary>
    public List<HeroData> GetHeroes(RoleData.CountryEnum country)
    {
        (_tmpHeroes ??= []).Clear();
        foreach (HeroData hero in _heroes)
        {
            if (hero.Country == country)
                _tmpHeroes.Add(hero);
        }
        return _tmpHeroes;
    }

    /// <summary>The next call for heroes refills the list.</summary>
    public List<HeroData> GetHeroes(CareerData.CareerEnum career)
    {
        (_tmpHeroes ??= []).Clear();
        foreach (HeroData hero in _heroes)
        {
            if (hero.Career == career)
                _tmpHeroes.Add(hero);
        }
        return _tmpHeroes;
    }

    public HeroData? GetLowestHpHero()
    {
        HeroData? lowest = null;
        foreach (HeroData hero in _heroes)
        {
            if (lowest == null || hero.Hp < lowest.Hp)
                lowest = hero;
        }
        return lowest;
    }

    public static int SortHeroByIndex(HeroData a, HeroData b) => a.IndexInTroop.CompareTo(b.IndexInTroop);

    public static int SortSoldierByType(RoleData a, RoleData b)
    {
        if (a.Career != b.Career)
            return ((int)a.Career).CompareTo((int)b.Career);
        return a.SerialNumber != b.SerialNumber
            ? a.SerialNumber.CompareTo(b.SerialNumber)
            : a.IndexInTroop.CompareTo(b.IndexInTroop);
    }
}
