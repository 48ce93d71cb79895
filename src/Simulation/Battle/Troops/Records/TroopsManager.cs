namespace CSCommon.Troops.Data;

/// <summary>The troops of the battle, and the tables they are made by.</summary>
public class TroopsManager
{
    private static readonly Comparison<TroopData> StrongestFirst = (a, b) => b.Power.CompareTo(a.Power);

    private static readonly Comparison<(int Camp, long Power)> StrongestCampFirst = (a, b) => b.Power.CompareTo(a.Power);

    private readonly StageProxy _stageProxy;
    private readonly List<TroopData> _troops = [];
    private TroopsFactory _factory = null!;
    private TroopData? _myTroop;
    private TroopData? _observedTroop;

    public TroopsManager(StageProxy stageProxy)
    {
        _stageProxy = stageProxy;
        Init();
    }

    /// <summary>In order of creation until the first ranking, then by rank.</summary>
    public List<TroopData> Troops => _troops;

    public TroopData? MyTroop => _myTroop;

    /// <summary>The troop that the camera and the scripts follow.</summary>
    public TroopData? ObservedTroop => _observedTroop;

    private void Init() => _factory = new TroopsFactory();

    public void Clear()
    {
        _myTroop = null;
        _observedTroop = null;
        _troops.Clear();
    }

    public TroopData AddTroop(bool isMyTroop, uint id, uint wid, string? name, int camp)
    {
        var troop = new TroopData(_stageProxy);
        _troops.Add(troop);
        troop.Id = id;
        troop.OwnerUin = wid;
        troop.Name = name;
        troop.IsMine = isMyTroop;
        troop.Camp = camp;
        troop.Formation = _factory.DefaultFormationConfig;
        if (isMyTroop)
        {
            _myTroop = troop;
            SetObservedTroop(troop);
        }
        troop.SetLevel(GetLevelConfig(1));
        return troop;
    }

    public void SetObservedTroop(TroopData troop)
    {
        if (_observedTroop != null)
            _observedTroop.IsObserved = false;
        _observedTroop = troop;
        troop.IsObserved = true;
    }

    public void RemoveTroop(TroopData troop) => _troops.Remove(troop);

    public bool HasTroop(TroopData troop) => _troops.Contains(troop);

    public TroopData? GetTroopData(uint troopId)
    {
        foreach (TroopData troop in _troops)
        {
            if (troop.Id == troopId)
                return troop;
        }
        return null;
    }

    /// <summary>The leaders of a troop's summons that are copies of one hero.</summary>
    public List<RoleData> GetSummonLeaderList(uint troopId, int serialNumber)
    {
        List<RoleData> leaders = [];
        if (GetTroopData(troopId) is { } troop)
        {
            foreach (TroopData child in troop.ChildTroopData)
            {
                if (child.MainLeader is { } leader && leader.SerialNumber == serialNumber)
                    leaders.Add(leader);
            }
        }
        return leaders;
    }

    public FormationData GetFormationConfig(int count) => _factory.GetFormationConfig(count);

    public TroopLevelData? GetLevelConfig(int level) => _factory.GetLevelConfig(level);

    public bool IsSuppression(int formationA, int formationB) => _factory.IsSuppression(formationA, formationB);

    public void AddHero(TroopData troop, HeroData hero, int indexInTroop)
    {
        Join(troop, hero);
        hero.IndexInTroop = indexInTroop;
        troop.AddHero(hero);
    }

    public void RemoveHero(TroopData troop, HeroData hero) => troop.RemoveHero(hero);

    public void AddSoldier(TroopData troop, SoldierData soldier)
    {
        Join(troop, soldier);
        troop.AddSoldier(soldier, GetFormationConfig(troop.Followers.Count + 1));
    }

    public void RemoveSoldier(SoldierData soldier)
    {
        if (soldier.Group is TroopData troop)
            troop.RemoveSoldier(soldier, GetFormationConfig(troop.Followers.Count - 1));
    }

    public void AddPet(TroopData troop, PetData pet)
    {
        Join(troop, pet);
        troop.AddPet(pet, GetFormationConfig(troop.Followers.Count + 1));
    }

    public void RemovePet(PetData pet)
    {
        if (pet.Group is TroopData troop)
            troop.RemovePet(pet, GetFormationConfig(troop.Followers.Count - 1));
    }

    public void AddBeast(TroopData troop, BeastData beast)
    {
        Join(troop, beast);
        troop.AddBeast(beast);
    }

    public void RemoveBeast(BeastData beast)
    {
        if (beast.Group is TroopData troop)
            troop.RemoveBeast(beast);
    }

    /// <summary>Re-orders the troops by power. Everything that walks them follows this order.</summary>
    public void UpdateTroopsRank()
    {
        BattleSort.Sort(_troops, StrongestFirst);
        for (int i = 0; i < _troops.Count; i++)
            _troops[i].Rank = i;
    }

    /// <summary>The own troop's place by power among all, summoned ones too, from 1; 0 without one.</summary>
    public int UpdateMyRank()
    {
        UpdateTroopsRank();
        return _troops.FindIndex(troop => troop.IsMine) + 1;
    }

    /// <summary>The camps with the sum of their troops' powers, the strongest first.</summary>
    public List<(int Camp, long Power)> GetCampsByPower()
    {
        var camps = new List<(int Camp, long Power)>();
        foreach (TroopData troop in _troops)
        {
            int place = camps.FindIndex(camp => camp.Camp == troop.Camp);
            if (place < 0)
                camps.Add((troop.Camp, troop.Power));
            else
                camps[place] = (troop.Camp, camps[place].Power + troop.Power);
        }
        BattleSort.Sort(camps, StrongestCampFirst);
        return camps;
    }

    /// <summary>Raises the troop by one level at most; a surplus waits for the next call.</summary>
    /// <returns>Whether the level rose.</returns>
    public bool AddExp(TroopData troop, int exp)
    {
        if (IsMaxLevel(troop))
            return false;
        troop.Exp += exp;
        if (troop.Exp < troop.MaxExp)
            return false;
        troop.Exp -= troop.MaxExp;
        troop.Upgrade(GetLevelConfig(troop.Level + 1));
        return true;
    }

    public bool IsMaxLevel(TroopData troop) => troop.Level == _factory.MaxLevel;

    private static void Join(TroopData troop, RoleData role)
    {
        role.Rotation = troop.Rotation;
        role.Group = troop;
    }
}
