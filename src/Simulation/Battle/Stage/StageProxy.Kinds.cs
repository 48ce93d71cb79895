using MVC.Patterns;
using Protocol;

namespace CSCommon.Stage;

// What follows from the battle kind.
public partial class StageProxy
{
    /// <summary>The battle plays itself.</summary>
    public bool AutoFight => Has(BattleKindFlags.AutoFight);

    /// <summary>The dead leave nothing behind.</summary>
    public bool NoDrop => Has(BattleKindFlags.NoDrop);

    /// <summary>A lane battle.</summary>
    public bool MobaLike => Has(BattleKindFlags.MobaLike);

    public bool NoShowJoystic => Has(BattleKindFlags.NoShowJoystic);

    public bool PreRenderForWeChatPC => Has(BattleKindFlags.PreRender);

    public bool IsPve => _dungeonType == CsPworldType.PworldtypeWeekloop;

    public bool CanPauseGame => _dungeonType == CsPworldType.PworldtypeNewPve;

    public bool IsPVPTowerDefence => _dungeonType == CsPworldType.PworldtypeNewPvp1;

    /// <summary>The current mode is tower defence or made from it.</summary>
    public bool IsTowerDefence => _current is TowerDefenceProxy;

    /// <summary>The tower defence of the current kind.</summary>
    public TowerDefenceProxy TowerDefenceProxy => _dungeonType switch
    {
        CsPworldType.PworldtypeNewPvp1 => RetrieveProxy<NewPvpProxy>(),
        CsPworldType.PworldtypeNewPveGold => RetrieveProxy<GoldDungeonProxy>(),
        _ => _towerDefenceProxy,
    };

    /// <summary>The current mode when it is one fight of a series.</summary>
    public CarriedBattleProxy? CarriedBattle => _current as CarriedBattleProxy;

    /// <summary>A factor of robot and monster power that some kinds set by their row.</summary>
    public fix PowerScaling => (_current as IPowerScaled)?.PowerScaling ?? fix.One;

    private bool Has(BattleKindFlags flag) => (BattleKind.FlagsOf(_dungeonType) & flag) != 0;

    private Proxy? ModeOf(CsPworldType type) => type switch
    {
        CsPworldType.PworldtypeSeason or CsPworldType.PworldtypeLadder or CsPworldType.PworldtypeCustom or
            CsPworldType.PworldtypeChampionAvg or CsPworldType.PworldtypeTournamentSeasonMatch or
            CsPworldType.PworldtypeLadder2 or CsPworldType.PworldtypeLadder3 => RetrieveProxy<SeasonStageProxy>(),
        CsPworldType.PworldtypeEquipment or CsPworldType.PworldtypeEquipmentSeason
            => RetrieveProxy<EquipmentDungeonProxy>(),
        CsPworldType.PworldtypeTower => RetrieveProxy<TowerDungeonProxy>(),
        CsPworldType.PworldtypeSoliderStamp or CsPworldType.PworldtypeFunSlide
            => RetrieveProxy<CommanderSealDungeonProxy>(),
        CsPworldType.PworldtypeArena => RetrieveProxy<ArenaProxy>(),
        CsPworldType.PworldtypeBounty or CsPworldType.PworldtypeBounty5V5 or CsPworldType.PworldtypeBountyMatch or
            CsPworldType.PworldtypeBounty5V5Match or CsPworldType.PworldtypeTournamentBountyMatch
            => RetrieveProxy<RewardProxy>(),
        CsPworldType.PworldtypeFightSimulate => RetrieveProxy<FightSimulateProxy>(),
        CsPworldType.PworldtypeTowerCamp => RetrieveProxy<CampTowerProxy>(),
        CsPworldType.PworldtypeClanlegionMon or CsPworldType.PworldtypeClanlegionBoss => RetrieveProxy<ClanBossProxy>(),
        CsPworldType.PworldtypeArenaTop => RetrieveProxy<ArenaTopProxy>(),
        CsPworldType.PworldtypeUrf or CsPworldType.PworldtypeUrfMatch or CsPworldType.PworldtypeTournamentUrfMatch
            => RetrieveProxy<UltraRapidFireProxy>(),
        CsPworldType.PworldtypeBlackHole => RetrieveProxy<BlackHoleProxy>(),
        CsPworldType.PworldtypeTeamBoss => RetrieveProxy<CitySiegeProxy>(),
        CsPworldType.PworldtypeArenaCham => RetrieveProxy<ChampionshipProxy>(),
        CsPworldType.PworldtypeDuel => RetrieveProxy<DuelProxy>(),
        CsPworldType.PworldtypeWeekloop => RetrieveProxy<WeeklyCycleProxy>(),
        CsPworldType.PworldtypeClancityOne => RetrieveProxy<ClanWarRound1Proxy>(),
        CsPworldType.PworldtypeClancityTwo => RetrieveProxy<ClanWarRound2Proxy>(),
        CsPworldType.PworldtypeBattle or CsPworldType.PworldtypeBattleact => RetrieveProxy<CampaignProxy>(),
        CsPworldType.PworldtypeClanwar => RetrieveProxy<ClanLeagueProxy>(),
        CsPworldType.PworldtypeMidroadWar or CsPworldType.PworldtypeMidroadWarMatch or
            CsPworldType.PworldtypeTournamentMidroadWarMatch => RetrieveProxy<MidRoadWarProxy>(),
        CsPworldType.PworldtypeClanGuardian => RetrieveProxy<ClanGuardianProxy>(),
        CsPworldType.PworldtypeCsBoss or CsPworldType.PworldtypeGlobalBoss => RetrieveProxy<GlobalBossProxy>(),
        CsPworldType.PworldtypeChallengeRifts => RetrieveProxy<MysteryLandProxy>(),
        CsPworldType.PworldtypeSandbox or CsPworldType.PworldtypeSandboxNpc => RetrieveProxy<SandTableFightProxy>(),
        CsPworldType.PworldtypeArenaMine => RetrieveProxy<ArenaMineProxy>(),
        CsPworldType.PworldtypeDpsDummy or CsPworldType.PworldtypeSeasonBoss => RetrieveProxy<CrusadeProxy>(),
        CsPworldType.PworldtypeClanSmash => RetrieveProxy<ClanBrawlProxy>(),
        CsPworldType.PworldtypeDuelMore => RetrieveProxy<DuelPlusProxy>(),
        CsPworldType.PworldtypeSeasonChapter => RetrieveProxy<SeasonTowerProxy>(),
        CsPworldType.PworldtypeArenaSeason => RetrieveProxy<SeasonArenaProxy>(),
        CsPworldType.PworldtypeNewPve => RetrieveProxy<TowerDefenceProxy>(),
        CsPworldType.PworldtypeNewPveGold => RetrieveProxy<GoldDungeonProxy>(),
        CsPworldType.PworldtypeNewPvp1 => RetrieveProxy<NewPvpProxy>(),
        _ => null,
    };
}
