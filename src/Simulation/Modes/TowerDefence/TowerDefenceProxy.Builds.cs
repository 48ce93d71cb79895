using Protocol;

namespace CSCommon.TowerDefence;

// What the players have built in the room, the damage it deals, and the coins.
public partial class TowerDefenceProxy
{
    /// <summary>The slot of a player's own troop.</summary>
    private const int OwnTroopSlot = 0;

    // Slots of the player's own units, by unit id.
    private readonly Dictionary<uint, int> _allBuilds = [];

    private readonly Dictionary<int, long> _statistics = [];
    private readonly Dictionary<int, int> _dropCoinDict = [];

    // The way at which a hero begins, by hero id.
    private readonly Dictionary<int, int> _emBattlePointDict = [];
    private long _damage;
    private long _lastMoney;

    /// <summary>What the units of each slot have dealt, by slot id.</summary>
    public Dictionary<int, long> Statistics => _statistics;

    private void ClearBuilds()
    {
        _allBuilds.Clear();
        _statistics.Clear();
        _dropCoinDict.Clear();
        _emBattlePointDict.Clear();
        _damage = 0;
        _lastMoney = 0;
    }

    private void InitRoomInfo()
    {
        if (RoomInfo is not { } room)
            throw new InvalidOperationException("_csPworldRoomInfo is null");
        _allBuilds.Clear();
        if (MyTroop?.MainLeader is { } leader)
            _allBuilds.Add(leader.Id, OwnTroopSlot);
        foreach (CsPworldRoomOne member in room.Rooms)
            TryCreateBuild(member, room.Day);
    }

    protected virtual void TryCreateBuild(CsPworldRoomOne roomOne, int day)
    {
        foreach (CsPworldBuildOne build in roomOne.Builds)
        {
            if (build.SlotId == OwnTroopSlot)
                AddSoldiers(roomOne.Uin, build.SoldierNum);
            else if (Manager.GetTowerDefenceItemDef(build.CheckId) is { } item)
                CreateBuild(roomOne.Uin, build, item);
        }
        _rogueProxy.OnEnterRoom(roomOne, day);
    }

    // The room's players share a camp and stand by their place in the room; others share the first point.
    public override bool CreatePlayer(CsPworldPlayer player, int camp, int initialSoldiers, bool oneHero)
    {
        MapData map = _mapProxy.Manager.Current;
        fix3[]? points = map.SpawnPoint;
        int place = 0;
        if (_stageProxy.IsPVPTowerDefence)
            (points, place, camp) = (map.SpawnPointForTeam, _towerDefenceRoomProxy.GetRoomIndex(player.Uin), Config.BlueCamp);
        else if (_stageProxy.HasFixedPlayerPoint)
            place = map.PlayerSpawnIndex;
        else if (map.SpawnIndex is not { Length: > 0 })
            Log.Warning("出生点数量小于玩家数量");
        AddPlayer(player, _stageProxy.SpawnPointAt(points, place), camp, initialSoldiers, oneHero);
        return true;
    }

    /// <summary>The leader wears no armour here.</summary>
    public TroopData AddPlayer(CsPworldPlayer player, fix3 position, int camp, int initialSoldiers, bool oneHero)
    {
        TroopData troop = _stageProxy.CreatePlayer(player, position, fix.Zero, camp, initialSoldiers, 0, oneHero);
        foreach (HeroData hero in troop.Heroes)
            AddTDFlair(player.Info ?? new(), hero.SerialNumber, troop, hero, true);
        if (troop.MainLeader is { } leader)
            _stageProxy.TakeOffArmor(leader);
        return troop;
    }

    /// <summary>The leader keeps its wounds from night to night.</summary>
    public override void RestoreHeroes(TroopData troop)
    {
        if (troop.MainLeader is not HeroData leader || _towerDefenceRoomProxy.GetBuildInfo(troop.Id, OwnTroopSlot) is not { Hp: not 0 } build)
            return;
        leader.MaxHp = build.MaxHp;
        leader.Hp = build.Hp;
        leader.TDRecordMaxHpForLua = leader.MaxHpForLua;
    }

    /// <summary>A hero that has a way stands at its start, and guards it while monsters come there.</summary>
    public override void PlaceHero(TroopData troop, HeroData hero)
    {
        if (!GetForceSpawnPointPos(hero.SerialNumber, out int way, out fix3 start))
            return;
        troop.Position = start;
        if (WayHaveMonster(way))
            hero.TDDefendPointIdx = way;
    }

    private void AddSoldiers(uint uin, int count)
    {
        if (_troopsProxy.Manager.GetTroopData(uin) is { MainLeader: HeroData hero } troop)
            _troopsProxy.AddSoldierForTowerDefence(troop, hero, count);
    }

    private void CreateBuild(uint uin, CsPworldBuildOne build, TowerDefenceItemDef item)
    {
        bool isCity = item.InteractType == InteractType.MainBuild;
        if (isCity && uin != HostUin)
            return;
        RoleData? unit = item.IsHero
            ? _stageProxy.CreateHeroTroop(uin, build, true)?.MainLeader
            : _stageProxy.CreateMonsterBuilding(uin, build);
        if (unit != null && (isCity || uin == GameState.Manager.Uin))
            _allBuilds.TryAdd(unit.Id, build.SlotId);
        DispatchEvent(MEventType.UpdateSlotActive);
    }

    /// <summary>
    /// The player whose main building is the city, and whose power scales the waves. All defend one city where several play:
    /// that of the first member who takes part with one.
    /// </summary>
    public uint HostUin
    {
        get
        {
            if (!_stageProxy.IsShared)
                return GameState.Manager.Uin;
            foreach (CsPworldRoomOne member in RoomInfo?.Rooms ?? [])
            {
                if (_stageProxy.TroopInfos.ContainsKey(member.Uin) && HasMainBuilding(member))
                    return member.Uin;
            }
            return 0;
        }
    }

    private bool HasMainBuilding(CsPworldRoomOne member)
    {
        foreach (CsPworldBuildOne build in member.Builds)
        {
            if (Manager.FindTowerDefenceItemDef(build.CheckId)?.InteractType == InteractType.MainBuild)
                return true;
        }
        return false;
    }

    /// <summary>What summons deal counts for the slot of their summoner.</summary>
    public override void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
        if (attacker == null || _current == null
            || !_allBuilds.TryGetValue(attacker.IsSummoned ? attacker.SummonerId : attacker.Id, out int slotId))
        {
            return;
        }
        _statistics[slotId] = _statistics.GetValueOrDefault(slotId) + damage;
        _damage += damage;
        HostLuaBridge.UpdateGoldDungeonDamage(_damage);
    }

    /// <summary>Shows what the player has gained.</summary>
    public void OnPworldRoomInfo(CsPworldRoomInfo? roomInfo)
    {
        foreach (CsPworldRoomOne member in roomInfo?.Rooms ?? [])
        {
            if (member.Uin != GameState.Manager.Uin)
                continue;
            foreach (CsItemShow item in member.Items)
            {
                if (item.DefId != TowerDefenceItemIdDef.BuildCoinId)
                    continue;
                long gain = item.Num - _lastMoney;
                if (gain >= 1)
                    DispatchEvent(MEventType.AddTowerDefenceCoin, (int)gain);
                _lastMoney = item.Num;
            }
        }
    }

    public override void PickUpProp(GroupData group, DropData drop)
    {
        if (drop is { LootsType: DropData.LootsEnum.BattleCurrency, TDCoin: not 0 })
            PickUpProp(TowerDefenceItemIdDef.BuildCoinId, drop.TDCoin);
    }

    public void PickUpProp(int itemId, int count) =>
        _dropCoinDict[itemId] = _dropCoinDict.GetValueOrDefault(itemId) + count;

    /// <summary>Heroes with the ways at which they begin, as x and y.</summary>
    public void SetEmBattleHeroPointData(List<fix2> points)
    {
        _emBattlePointDict.Clear();
        foreach (fix2 point in points)
            _emBattlePointDict.Add(fix.FloorToInt(point.x), fix.FloorToInt(point.y));
    }

    /// <summary>Where a hero has to stand: at the start of its way. False for anywhere.</summary>
    public bool GetForceSpawnPointPos(int heroSerialNumber, out int index, out fix3 point)
    {
        if (_current != null && _emBattlePointDict.TryGetValue(heroSerialNumber, out index)
            && Manager.GetWayPointConfig(_current.ID) is { } ways
            && ways.WayPoints.TryGetValue(index, out fix3[]? way) && way.Length > 0)
        {
            point = way[0];
            return true;
        }
        index = -1;
        point = fix3.zero;
        return false;
    }

    /// <summary>Whether monsters come on the way in the current round.</summary>
    public bool WayHaveMonster(int index) =>
        _current != null && RoomInfo is { } room && Manager.GetSpawnPointsMonsterByWave(_current.ID, room.Day).ContainsKey(index);

    /// <summary>The place of the player's talents; so far they do nothing to a unit.</summary>
    public void AddTDFlair(CsPworldPlayerExtendInfo info, int heroSerialNumber, TroopData troop, RoleData hero, bool isLeader)
    {
    }
}
