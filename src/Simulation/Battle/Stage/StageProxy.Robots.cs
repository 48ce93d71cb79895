using Protocol;

namespace CSCommon.Stage;

// Robots fill a battle beside the players; their heroes are as strong as a wanted power makes them.
public partial class StageProxy
{
    private const int MostRobots = 1000;

    private readonly CsDressData _dressData = new();
    private readonly List<RobotNameData> _robotNameLib = [];
    private int _robotNameIndex;

    /// <summary>The server's robots for this battle, used up from the front.</summary>
    private CsRobotAll? _csRobotLib;

    private fix _powerFactor;

    public int GetRobotCount(int configCount) => int.Min(configCount, MostRobots) - (_csPlayers?.Count ?? 0) + 1;

    /// <summary>The next robot's face: the server's first, then one from the shuffled table.</summary>
    public RobotNameData AllocRobotName()
    {
        if (_csRobotLib is { Robots.Count: > 0 } lib)
        {
            var name = new RobotNameData(lib.Robots[0], lib.HeadBase);
            lib.Robots.RemoveAt(0);
            if (name.HeadId != 0 || !string.IsNullOrEmpty(name.HeadUrl))
                return name;
            Log.Warning("服务器给过来的机器人既没有头像又没有url");
        }
        if (_robotNameLib.Count == 0)
        {
            _robotNameLib.AddRange(_troopsAIProxy.Manager.RobotNameLib);
            Random.Shuffle(_robotNameLib);
        }
        return _robotNameLib.Count == 0 ? new("", "", 0) : _robotNameLib[_robotNameIndex++ % _robotNameLib.Count];
    }

    /// <summary>A robot for each power, on the spawn points that the players left.</summary>
    public void CreateRobot(int robotId, IReadOnlyList<long>? robotsPower, int initialSoldiers, IReadOnlyList<int[]?>? aiList = null)
    {
        if (robotsPower == null || _troopsAIProxy.Manager.GetRobotConfig(robotId) is not { } robotData)
            return;
        int playerCount = _csPlayers?.Count ?? 0;
        int next = HasFixedPlayerPoint ? 0 : playerCount;
        _totalPlayer = playerCount + robotsPower.Count;
        for (int i = 0; i < robotsPower.Count; i++)
        {
            int place = TakeSpawnIndex(ref next, "地图出生点配置数量比队伍数量少", LogLevel.Error);
            if (HasFixedPlayerPoint && place == Map.PlayerSpawnIndex)
                place = TakeSpawnIndex(ref next, "地图出生点配置数量比队伍数量少", LogLevel.Error);

            // The name may draw: id, name and camp keep this order.
            uint id = AllocMemoryId();
            RobotNameData name = AllocRobotName();
            int camp = AllocCamp();
            fix3 position = SpawnPointAt(Map.SpawnPoint, place);
            int[]? ai = (i < aiList?.Count ? aiList[i] : null) ?? (MobaLike ? robotData.CrystalAI : robotData.AI);
            TroopData troop = CreateRobot(
                id, name, camp, robotData, i, robotsPower[i], position, SpawnRotation(place, position), initialSoldiers, ai);
            _troopInfos[id] = new()
            {
                Camp = camp, AIId = ai, RobotIndex = i, RobotData = robotData, Name = name, RobotPower = robotsPower[i],
                Position = troop.Position,
            };
        }
    }

    /// <summary>One robot by itself, without a record for reviving it.</summary>
    public TroopData? CreateRobot(int robotId, int power, fix3 point, fix rotation)
    {
        if (_troopsAIProxy.Manager.GetRobotConfig(robotId) is not { } robotData)
            return null;
        uint id = AllocMemoryId();
        RobotNameData name = AllocRobotName();
        return CreateRobot(id, name, AllocCamp(), robotData, 0, power, point, rotation, OwnInitialSoldiers, robotData.AI);
    }

    public TroopData CreateRobot(
        uint id, RobotNameData name, int camp, TroopRobotData robotData, int robotIndex, long power, fix3 point, fix rotation,
        int initialSoldiers, int[]? ai)
    {
        _dressData.Head = name.HeadId;
        _dressData.HeadUrl = name.HeadUrl ?? "";
        TroopData troop = _troopsProxy.AddTroop(false, id, name.Name, name.Province, _dressData, camp, point, rotation);
        troop.StandardPower = power;
        troop.IsRobot = true;
        troop.SkipMakeFormation = true;
        if (ai is { Length: > 0 })
            _troopsAIProxy.AddAI(troop, ai[robotIndex % ai.Length]);
        if (robotData.CommonSkillId is { Length: > 0 } commonSkills)
            _skillProxy.AddCommonSkill(troop, 1, commonSkills[robotIndex % commonSkills.Length]);

        troop.Lineup = robotData.Lineup is { Length: > 0 } ids ? ids[robotIndex % ids.Length] : 0;
        RobotLineupData? lineup = _troopsAIProxy.Manager.GetLineupConfig(troop.Lineup);
        int heroIndex = 0;
        foreach (RobotLineupData.Lineup entry in lineup?.Lineups ?? [])
        {
            if (!IsHeroDeadForRobot(entry.Hero))
                AddRobotHero(troop, entry, power, ++heroIndex);
        }
        foreach (HeroData hero in troop.Heroes)
        {
            AddPassiveSkills(troop, hero);
            _skillProxy.AddHeroAttack(hero, 0, false);
            _skillProxy.AddHeroSkill(troop, hero, hero.IndexInTroop + FirstHeroSkillSlot, hero.SkillId, false);
            AddHeroRogue(hero);
        }

        bool revived = IsRevived(id);
        _passiveSkillProxy.EnableHeroPassiveProperties(troop, revived ? null : GetHeroInitialHpForRobot());
        foreach (HeroData hero in troop.Heroes)
        {
            _groupAdapterProxy.RoleAddedToGroup(hero);
            int count = initialSoldiers == OwnInitialSoldiers ? hero.InitialSoldier : initialSoldiers;
            if (lineup!.InitialSoldiers > 0)
                count = lineup.InitialSoldiers;
            if (!revived)
                count = GetInitialSoldiersForRobot(count, initialSoldiers, hero.SerialNumber);
            AddSoldiers(troop, hero, count);
        }
        AddBeast(troop, lineup?.Beast);
        FinishTroop(troop);
        return troop;
    }

    private void AddRobotHero(TroopData troop, RobotLineupData.Lineup entry, long power, int heroIndex)
    {
        RoleManager roles = _roleProxy.Manager;
        RobotAttributeData? attribute = _troopsAIProxy.Manager.GetAttributeConfig(roles.GetHeroCareer(entry.Hero));
        PropertyScalingData? scaling = roles.GetPropertyScaling(entry.PropertyId);
        if (attribute == null || scaling == null)
            return;

        fix growth = HeroGrowth(entry, power);
        var heroProperties = new Properties
        {
            MaxHp = growth * attribute.HpRatio * scaling.HpScaling / attribute.HpFactor,
            Damage = growth * attribute.DamageRatio * scaling.DamageScaling / attribute.DamageFactor,
        };
        heroProperties.Add(scaling.Property);
        int attributeId = roles.SaveRobotAttribute(heroProperties);
        var soldierProperties = new Properties
        {
            MaxHp = heroProperties.MaxHp * attribute.SoldierHpRatio,
            Damage = heroProperties.Damage * attribute.SoldierDamageRatio,
        };
        soldierProperties.Add(scaling.Property);
        int mercenaryAttributeId = roles.SaveRobotAttribute(soldierProperties);

        HeroData? hero = _troopsProxy.AddHero(
            troop, entry.Hero, attributeId, 0, entry.Star, heroIndex, entry.Mercenary, entry.MercenaryLevel, mercenaryAttributeId,
            null, 0, null, null);
        if (hero == null)
            return;
        SetPowerFactor(hero, scaling.PowerFactor);
        hero.OtherSkillConfig.AddRange(entry.OtherSkill ?? []);
        _heroSkillProxy.SetHeroSkill(hero, entry.SkillCount, soldierProperties, IsTowerDefence);
        UpdateHeroPower(hero);
    }

    // Turns the formula round that makes a power from attributes.
    private fix HeroGrowth(RobotLineupData.Lineup entry, long power)
    {
        fix[] common = _roleProxy.CommonPowerFactor;
        if (common.Length < 5)
            return fix.One;
        fix divisor = fixMath.pow(fix.One + common[2] * entry.Factor, common[3]);
        fix ratio = entry.PowerRatio / _powerFactor / common[4] / divisor;
        long millionths = fix.FloorToInt(ratio * 1000000);
        fix heroPower = MathUtils.ClampAttributeUpLimit(power * millionths / 1000000);
        if (heroPower < fix.One)
            heroPower = fix.One;
        fix exponent = fix.Ln(heroPower) / fix.Ln(common[0]);
        return fixMath.pow(fixMath.E, fixMath.pow(exponent, fix.One / common[1]));
    }
}
