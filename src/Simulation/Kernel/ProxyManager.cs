using Protocol;

namespace Ombrel.Kernal;

/// <summary>Makes the logic modules and steps them.</summary>
public sealed class ProxyManager
{
    // Modules are made, stepped and cleared in this order: it is part of the battle. Modes that aren't named here follow.
    private static readonly Func<GameFacade, Proxy>[] Modules =
    [
        facade => new SoundProxy(facade),
        facade => new PingProxy(facade),
        facade => new LoadingProxy(facade),
        facade => new GuildLeagueProxy(facade),
        facade => new SandTableProxy(facade),
        facade => new GamepadProxy(facade),
        facade => new MotionProxy(facade),
        facade => new StageProxy(facade),
        facade => new TowerDefenceProxy(facade),
        facade => new GoldDungeonProxy(facade),
        facade => new NewPvpProxy(facade),
        facade => new SeasonStageProxy(facade),
        facade => new RewardProxy(facade),
        facade => new EquipmentDungeonProxy(facade),
        facade => new TowerDungeonProxy(facade),
        facade => new CampTowerProxy(facade),
        facade => new SafeAreaProxy(facade),
        facade => new MapProxy(facade),
        facade => new TowerDefenceAIProxy(facade),
        facade => new GroupAdapterProxy(facade),
        facade => new WildMonsterSpawnerProxy(facade),
        facade => new WildMonsterProxy(facade),
        facade => new WildMonsterGroupAIProxy(facade),
        facade => new WildMonsterAIProxy(facade),
        facade => new BuildingProxy(facade),
        facade => new PickUpProxy(facade),
        facade => new SoldierSpawnerProxy(facade),
        facade => new TroopsProxy(facade),
        facade => new TroopsAIProxy(facade),
        facade => new UnitsAIProxy(facade),
        facade => new SkillProxy(facade),
        facade => new HeroSkillProxy(facade),
        facade => new FightProxy(facade),
        facade => new BulletProxy(facade),
        facade => new BuffProxy(facade),
        facade => new PassiveSkillProxy(facade),
        facade => new PassiveImpactProxy(facade),
        facade => new BoxProxy(facade),
        facade => new PropProxy(facade),
        facade => new SpringWaterProxy(facade),
        facade => new GuideProxy(facade),
        facade => new CommanderSealDungeonProxy(facade),
        facade => new EffectProxy(facade),
        facade => new ArenaProxy(facade),
        facade => new ArenaTopProxy(facade),
        facade => new ClanBossProxy(facade),
        facade => new UltraRapidFireProxy(facade),
        facade => new BlackHoleProxy(facade),
        facade => new ChampionshipProxy(facade),
        facade => new CitySiegeProxy(facade),
        facade => new WeeklyCycleProxy(facade),
        facade => new DuelProxy(facade),
        facade => new ClanWarRound1Proxy(facade),
        facade => new ClanWarRound2Proxy(facade),
        facade => new CampaignProxy(facade),
        facade => new MidRoadWarProxy(facade),
        facade => new ClanGuardianProxy(facade),
        facade => new ClanLeagueProxy(facade),
        facade => new GlobalBossProxy(facade),
        facade => new MysteryLandProxy(facade),
        facade => new GameStateProxy(facade),
        facade => new RogueProxy(facade),
        facade => new TowerDefenceRoomProxy(facade),
        facade => new ArenaMineProxy(facade),
        facade => new CrusadeProxy(facade),
        facade => new SandTableFightProxy(facade),
        facade => new ClanBrawlProxy(facade),
        facade => new DuelPlusProxy(facade),
        facade => new SeasonTowerProxy(facade),
        facade => new SeasonArenaProxy(facade),
        facade => new FightStoryProxy(facade),
        facade => new RoleProxy(facade),
        facade => new FightSimulateProxy(facade),
    ];

    private readonly List<Proxy> _proxyList;

    public ProxyManager(GameFacade facade) : this(Array.ConvertAll(Modules, make => make(facade)))
    {
        foreach (Type mode in BattleKind.Modes)
        {
            if (!_proxyList.Exists(proxy => proxy.GetType() == mode))
                _proxyList.Add((Proxy)Activator.CreateInstance(mode, facade)!);
        }
        foreach (Proxy proxy in _proxyList)
            facade.RegisterProxy(proxy);
    }

    internal ProxyManager(IEnumerable<Proxy> modules) => _proxyList = [.. modules];

    public IReadOnlyList<Proxy> Proxies => _proxyList;

    /// <summary>A module that fails is logged, and the others still run.</summary>
    public void EnterFrame(fix deltaTime, CsFrame frame)
    {
        for (int i = 0; i < _proxyList.Count; i++)
        {
            Profiler.BeginSample(_proxyList[i].Name);
            try
            {
                _proxyList[i].EnterFrame(deltaTime, frame);
            }
            catch (Exception e) when (e is not BattleLeftException)
            {
                Log.Error("EnterFrame exception: " + e);
            }
            finally
            {
                Profiler.EndSample();
            }
        }
    }

    /// <summary>Each module for itself: what one leaves behind must not keep the others' state in the next battle.</summary>
    public void Clear()
    {
        foreach (Proxy proxy in _proxyList)
        {
            try
            {
                proxy.Clear();
            }
            catch (Exception e)
            {
                Log.Error("Clear exception: " + e);
            }
        }
    }
}
