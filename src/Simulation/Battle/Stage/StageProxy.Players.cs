using Protocol;

namespace CSCommon.Stage;

// Players become troops.
public partial class StageProxy
{
    /// <summary>Soldiers of a hero: as many as its own row says.</summary>
    public const int OwnInitialSoldiers = -1;

    private readonly List<int> _spawnIndex = [];
    private SkillProxy _skillProxy = null!;
    private HeroSkillProxy _heroSkillProxy = null!;
    private PassiveSkillProxy _passiveSkillProxy = null!;
    private TroopsAIProxy _troopsAIProxy = null!;
    private RoleProxy _roleProxy = null!;
    private RogueProxy _rogueProxy = null!;
    private int _campId;
    private int _totalPlayer;

    public int TotalPlayer => _totalPlayer;

    private MapData Map => _mapProxy.Manager.Current;

    private void StartCreation()
    {
        _skillProxy = RetrieveProxy<SkillProxy>();
        _heroSkillProxy = RetrieveProxy<HeroSkillProxy>();
        _passiveSkillProxy = RetrieveProxy<PassiveSkillProxy>();
        _troopsAIProxy = RetrieveProxy<TroopsAIProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _rogueProxy = RetrieveProxy<RogueProxy>();
    }

    private void ClearCreation()
    {
        _campId = 0;
        _totalPlayer = 0;
        _spawnIndex.Clear();
        _comeDead.Clear();
        _robotNameIndex = 0;
        _robotNameLib.Clear();
        _csRobotLib = null;
        _scoreInfoList.Clear();
    }

    /// <summary>The next camp; the first of a battle is 1.</summary>
    public int AllocCamp() => ++_campId;

    /// <summary>Puts every player on a spawn point.</summary>
    public void CreatePlayer(int initialSoldiers, bool randomBirthPoint, bool oneHero)
    {
        if (_csPlayers is not { Count: > 0 } players)
        {
            Log.Error("致命错误！CsEnterPworldRes.Players 中玩家数量为0，无法创建玩家, UIN: " + GameState.Manager.Uin);
            return;
        }
        _totalPlayer = players.Count;
        _spawnIndex.Clear();
        _spawnIndex.AddRange(Map.SpawnIndex ?? []);
        if (randomBirthPoint)
            Random.Shuffle(_spawnIndex);
        SetGrade(players[0].Info?.Grade ?? 0);

        int next = 0;
        foreach (CsPworldPlayer player in players)
        {
            int camp = AllocCamp();
            if (!Mode.CreatePlayer(player, camp, initialSoldiers, oneHero))
                CreatePlayerOnSpawnPoint(player, camp, initialSoldiers, ref next);
        }
    }

    private void CreatePlayerOnSpawnPoint(CsPworldPlayer player, int camp, int initialSoldiers, ref int next)
    {
        int place = HasFixedPlayerPoint ? Map.PlayerSpawnIndex : TakeSpawnIndex(ref next, "出生点数量小于玩家数量", LogLevel.Warning);
        fix3 position = SpawnPointAt(Map.SpawnPoint, place);
        CreatePlayer(player, position, SpawnRotation(place, position), camp, initialSoldiers, Mode.LineupOf(player), oneHero: false);
    }

    /// <summary>A single player stands where the map says.</summary>
    public bool HasFixedPlayerPoint => Map.FixPlayerSpawnPoint && _csPlayers?.Count == 1;

    /// <summary>The next entry of the spawn order; it starts again where it ends.</summary>
    private int TakeSpawnIndex(ref int next, string tooFew, LogLevel level)
    {
        if (next >= _spawnIndex.Count)
        {
            if (level == LogLevel.Error)
                Log.Error(tooFew);
            else
                Log.Warning(tooFew);
            next = _spawnIndex.Count == 0 ? 0 : next % _spawnIndex.Count;
        }
        int place = next < _spawnIndex.Count ? _spawnIndex[next] : -1;
        next++;
        return place;
    }

    public fix3 SpawnPointAt(int place) => SpawnPointAt(Map.SpawnPoint, place);

    /// <summary>The middle of the map where it lacks the point.</summary>
    public fix3 SpawnPointAt(fix3[]? points, int place)
    {
        if (points != null && (uint)place < (uint)points.Length)
            return points[place];
        Log.Error($"The map {Map.Id} has no spawn point {place}");
        fix2 centre = Map.Size * fix.Half;
        return new(centre.x, fix.Zero, centre.y);
    }

    private fix SpawnRotation(int place, fix3 position) =>
        Map.SpawnRotation is { } rotations && (uint)place < (uint)rotations.Length ? rotations[place] : FacingCentre(position);

    /// <summary>The rotation of a troop there that looks at the middle of the map.</summary>
    public fix FacingCentre(fix3 position)
    {
        fix2 centre = Map.Size * fix.Half;
        return fix.Atan2(centre.y - position.z, centre.x - position.x);
    }

    /// <summary>One player's troop from one of his line-ups.</summary>
    public TroopData CreatePlayer(
        CsPworldPlayer csPlayer, fix3 position, fix rotation, int camp, int initialSoldiers, int lineupIndex, bool oneHero)
    {
        CsPworldPlayerExtendInfo info = csPlayer.Info ?? new();
        bool isMine = csPlayer.Uin == GameState.Manager.Uin;
        TroopData troop = _troopsProxy.AddTroop(
            isMine, csPlayer.Uin, info.Name, info.Location?.Pro, info.DressData, camp, position, rotation);
        troop.SkipMakeFormation = true;
        troop.ClanId = info.ClanId;
        troop.ClanName = info.ClanName;
        troop.OnlineState = csPlayer.State;
        troop.IsTruePlayer = true;
        if (csPlayer.State != PworldPlayerState.PpsOnline)
            _troopsProxy.SetAutoState(troop, true);

        CsFormation lineup = LineupAt(info, lineupIndex);
        troop.StandardPower = lineup.Fight;
        troop.SetSuppression(lineup.RestraintId, info.RestrainAttrs);
        _skillProxy.AddCommonSkill(troop, 1, lineup.Skill?.SkillId ?? 0);
        _skillProxy.AddCommonSkill(troop, 2, lineup.Skill?.SkillId2 ?? 0);
        _skillProxy.AddCommonSkill(troop, 3, lineup.Skill?.SkillId3 ?? 0);
        AddHeroes(troop, info, lineup, oneHero);
        AddTroopInfo(troop, csPlayer);
        if (csPlayer.State != PworldPlayerState.PpsRobot)
            _troopsProxy.SetControlTroop(csPlayer.Uin, troop);

        ApplyTroopRolesSkill(troop, info, autoRelease: false);
        bool revived = IsRevived(csPlayer.Uin);
        _passiveSkillProxy.EnableHeroPassiveProperties(troop, revived ? null : GetHeroInitialHp(csPlayer));
        Mode.RestoreHeroes(troop);
        foreach (HeroData hero in troop.Heroes)
        {
            _groupAdapterProxy.RoleAddedToGroup(hero);
            int count = initialSoldiers == OwnInitialSoldiers ? hero.InitialSoldier : initialSoldiers;
            if (!revived)
            {
                count = GetInitialSoldiers(count, initialSoldiers, info.HeroInfo, hero.SerialNumber);
                count = Mode.RecoverySoldiers(hero, count);
            }
            AddSoldiers(troop, hero, count);
        }
        AddBeast(troop, lineup);
        FinishTroop(troop);
        return troop;
    }

    private static CsFormation LineupAt(CsPworldPlayerExtendInfo info, int lineupIndex)
    {
        int count = info.Formation.Count;
        if (lineupIndex >= count)
        {
            Log.Error($"请求上阵阵容数量大于实际阵容数量： 请求索引：{lineupIndex} 实际数量：{count}");
            lineupIndex = count - 1;
        }
        return lineupIndex < 0 ? new() : info.Formation[lineupIndex];
    }

    private void AddHeroes(TroopData troop, CsPworldPlayerExtendInfo info, CsFormation lineup, bool oneHero)
    {
        var places = new List<int>(lineup.FormationItems.Keys);
        BattleSort.Sort(places, (a, b) => a.CompareTo(b));
        foreach (int place in places)
        {
            CsFormationItem item = lineup.FormationItems[place];
            if (item.Hero is not { DefId: not 0 } heroItem || heroItem.Hero == null || IsHeroDead(info.HeroInfo, heroItem.DefId))
                continue;
            if (AddHero(troop, info, item, heroItem) && oneHero)
                return;
        }
    }

    private bool AddHero(TroopData troop, CsPworldPlayerExtendInfo info, CsFormationItem item, CsItemInfo heroItem)
    {
        CsHeroItemInfo heroInfo = heroItem.Hero;
        RoleManager roles = _roleProxy.Manager;
        int attributeId = roles.SaveCsAttribute(heroInfo.HeroAttr);
        int mercenaryAttributeId = roles.SaveCsAttribute(CreateCsSoldierAttr(heroInfo.HeroAttr, heroInfo.SoldAttr));
        CsHeroFormat? format = FindHeroFormat(item.Id, info.HeroFormats);
        HeroData? hero = _troopsProxy.AddHero(
            troop, heroItem.DefId, attributeId, format?.Level ?? 1, heroInfo.Step, item.Pos, heroInfo.SoliderId, heroInfo.SoliderLv,
            mercenaryAttributeId, roles.GetSkin(heroItem.DefId, info.DressData?.Avatars), 0, null, default);
        if (hero == null)
            return false;

        SetPowerFactor(hero, heroInfo.HeroHighLevelFactor / Properties.Scale);
        AddOtherSkills(hero, info, heroInfo);
        _heroSkillProxy.SetHeroSkill(hero, format?.Stage ?? 1, heroInfo.Step, IsTowerDefence);
        UpdateHeroPower(hero);
        AddHeroRogue(hero, heroInfo);
        Mode.PlaceHero(troop, hero);
        return true;
    }

    private static void AddOtherSkills(HeroData hero, CsPworldPlayerExtendInfo info, CsHeroItemInfo heroInfo)
    {
        hero.OtherSkillConfig.AddRange(heroInfo.Realm?.Skills ?? []);
        hero.OtherSkillConfig.AddRange(info.ChampionBuff);
        hero.OtherSkillConfig.AddRange(heroInfo.Skills);
    }

    private static void SetPowerFactor(HeroData hero, fix factor)
    {
        hero.PropertyPowerFactor = factor;
        if (hero.Mercenary != null)
            hero.Mercenary.PropertyPowerFactor = factor;
    }

    private void UpdateHeroPower(HeroData hero)
    {
        _roleProxy.UpdatePower(hero);
        if (hero.Mercenary != null)
            _roleProxy.UpdatePower(hero.Mercenary);
    }

    private void AddSoldiers(TroopData troop, HeroData hero, int count)
    {
        if (hero.Mercenary is not { } mercenary)
            return;
        for (int i = 0; i < count; i++)
            _troopsProxy.AddSoldier(troop, mercenary.AttributeId, mercenary.SerialNumber, mercenary.Level, fix3.zero, fix.Zero);
    }

    /// <summary>Everybody is there: lay out the formation and tell views and scripts.</summary>
    private void FinishTroop(TroopData troop)
    {
        troop.SkipMakeFormation = false;
        troop.UpdateFormation();
        _groupAdapterProxy.UpdateGroupPower(troop, true);
        troop.CalculateInitialSoldierPower();
        _groupAdapterProxy.SyncPositionAndRotation(troop);
        DispatchEvent(MEventType.UpdateFormation, troop);
        DispatchEvent(MEventType.CreateTroopDone, troop);
        HostLuaBridge.CreateTroopDone(troop);
        // Battles that play themselves count the dead of their sides before each fight.
        if (troop.IsDead && !AutoFight)
            _comeDead.Add(troop);
    }

    /// <summary>All line-ups of one player at once; only the first troop bears his own id.</summary>
    public void CreateAllFormationsForPlayer(
        List<TroopData> result, CsPworldPlayer source, int camp, int initialSoldiers, int birthPointStartIndex, fix rotation)
    {
        fix3[]? points = Map.SpawnPoint;
        for (int i = 0; i < (source.Info?.Formation.Count ?? 0); i++)
        {
            var player = new CsPworldPlayer(source);
            if (i > 0)
                player.Uin = AllocMemoryId();
            int place = points is { Length: > 0 } ? (i + birthPointStartIndex) % points.Length : 0;
            result.Add(CreatePlayer(player, SpawnPointAt(points, place), rotation, camp, initialSoldiers, i, oneHero: false));
        }
    }

    // A record that is there already stays as it is.
    private void AddTroopInfo(TroopData troop, CsPworldPlayer csPlayer) =>
        _troopInfos.TryAdd(csPlayer.Uin, new() { Camp = troop.Camp, PlayerData = csPlayer, Position = troop.Position });

    private bool IsRevived(uint id) => _troopInfos.TryGetValue(id, out TroopInfo? info) && info.IsRevived;
}
