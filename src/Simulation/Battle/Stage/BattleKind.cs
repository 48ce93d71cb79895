using Protocol;

namespace CSCommon.Stage;

/// <summary>What tells the battle kinds apart outside their modes.</summary>
[Flags]
public enum BattleKindFlags
{
    None = 0,

    /// <summary>The battle plays itself.</summary>
    AutoFight = 1,

    /// <summary>The dead leave nothing behind.</summary>
    NoDrop = 2,

    /// <summary>A lane battle: robots follow their crystal behaviours.</summary>
    MobaLike = 4,

    NoShowJoystic = 8,
    PreRender = 16,

    /// <summary>The result is the scripts' matter: nothing is uploaded or sent.</summary>
    NoResultRequest = 32,
}

public static class BattleKind
{
    private const BattleKindFlags None = BattleKindFlags.None;
    private const BattleKindFlags Auto = BattleKindFlags.AutoFight | BattleKindFlags.NoDrop;
    private const BattleKindFlags Pre = BattleKindFlags.PreRender;
    private const BattleKindFlags NoDropPre = BattleKindFlags.NoDrop | Pre;
    private const BattleKindFlags Lane = NoDropPre | BattleKindFlags.MobaLike;

    /// <summary>Who plays the battles of a kind.</summary>
    public readonly record struct Row(Type Mode, BattleKindFlags Flags);

    private static readonly Dictionary<CsPworldType, Row> Rows = new()
    {
        [CsPworldType.PworldtypeSeason] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeEquipment] = new(typeof(EquipmentDungeonProxy), BattleKindFlags.NoShowJoystic),
        [CsPworldType.PworldtypeTower] = new(typeof(TowerDungeonProxy), Auto),
        [CsPworldType.PworldtypeSoliderStamp] = new(typeof(CommanderSealDungeonProxy), None),
        [CsPworldType.PworldtypeArena] = new(typeof(ArenaProxy), Auto),
        [CsPworldType.PworldtypeBounty] = new(typeof(RewardProxy), NoDropPre),
        [CsPworldType.PworldtypeFightSimulate] = new(typeof(FightSimulateProxy), Auto | BattleKindFlags.NoResultRequest),
        [CsPworldType.PworldtypeTowerCamp] = new(typeof(CampTowerProxy), Auto),
        [CsPworldType.PworldtypeClanlegionMon] = new(typeof(ClanBossProxy), None),
        [CsPworldType.PworldtypeClanlegionBoss] = new(typeof(ClanBossProxy), BattleKindFlags.NoShowJoystic),
        [CsPworldType.PworldtypeArenaTop] = new(typeof(ArenaTopProxy), Auto),
        [CsPworldType.PworldtypeUrf] = new(typeof(UltraRapidFireProxy), NoDropPre),
        [CsPworldType.PworldtypeBlackHole] = new(typeof(BlackHoleProxy), Pre),
        [CsPworldType.PworldtypeTeamBoss] = new(typeof(CitySiegeProxy), BattleKindFlags.NoDrop),
        [CsPworldType.PworldtypeArenaCham] = new(typeof(ChampionshipProxy), Auto | BattleKindFlags.NoResultRequest),
        [CsPworldType.PworldtypeBounty5V5] = new(typeof(RewardProxy), Lane),
        [CsPworldType.PworldtypeLadder] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeDuel] = new(typeof(DuelProxy), Auto),
        [CsPworldType.PworldtypeWeekloop] = new(typeof(WeeklyCycleProxy), BattleKindFlags.NoDrop),
        [CsPworldType.PworldtypeCustom] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeClancityOne] = new(typeof(ClanWarRound1Proxy), NoDropPre),
        [CsPworldType.PworldtypeClancityTwo] = new(typeof(ClanWarRound2Proxy), NoDropPre),
        [CsPworldType.PworldtypeBattle] = new(typeof(CampaignProxy), Auto),
        [CsPworldType.PworldtypeClanwar] = new(typeof(ClanLeagueProxy), Auto | BattleKindFlags.NoResultRequest),
        [CsPworldType.PworldtypeMidroadWar] = new(typeof(MidRoadWarProxy), Pre | BattleKindFlags.MobaLike),
        [CsPworldType.PworldtypeClanGuardian] = new(typeof(ClanGuardianProxy), Pre),
        [CsPworldType.PworldtypeBattleact] = new(typeof(CampaignProxy), Auto),
        [CsPworldType.PworldtypeChampionAvg] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeCsBoss] = new(typeof(GlobalBossProxy), None),
        [CsPworldType.PworldtypeBountyMatch] = new(typeof(RewardProxy), NoDropPre),
        [CsPworldType.PworldtypeBounty5V5Match] = new(typeof(RewardProxy), Lane),
        [CsPworldType.PworldtypeMidroadWarMatch] = new(typeof(MidRoadWarProxy), Lane),
        [CsPworldType.PworldtypeUrfMatch] = new(typeof(UltraRapidFireProxy), NoDropPre),
        [CsPworldType.PworldtypeChallengeRifts] = new(typeof(MysteryLandProxy), Pre),
        [CsPworldType.PworldtypeSandbox] = new(typeof(SandTableFightProxy), Auto),
        [CsPworldType.PworldtypeTournamentBountyMatch] = new(typeof(RewardProxy), NoDropPre),
        [CsPworldType.PworldtypeTournamentMidroadWarMatch] = new(typeof(MidRoadWarProxy), Lane),
        [CsPworldType.PworldtypeTournamentUrfMatch] = new(typeof(UltraRapidFireProxy), NoDropPre),
        [CsPworldType.PworldtypeTournamentSeasonMatch] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeArenaMine] = new(typeof(ArenaMineProxy), Auto),
        [CsPworldType.PworldtypeEquipmentSeason] = new(typeof(EquipmentDungeonProxy), None),
        [CsPworldType.PworldtypeGlobalBoss] = new(typeof(GlobalBossProxy), None),
        [CsPworldType.PworldtypeLadder2] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeLadder3] = new(typeof(SeasonStageProxy), Pre),
        [CsPworldType.PworldtypeFunSlide] = new(typeof(CommanderSealDungeonProxy), None),
        [CsPworldType.PworldtypeDpsDummy] = new(typeof(CrusadeProxy), BattleKindFlags.NoDrop | BattleKindFlags.NoShowJoystic),
        [CsPworldType.PworldtypeClanSmash] = new(typeof(ClanBrawlProxy), Auto),
        [CsPworldType.PworldtypeSeasonBoss] = new(typeof(CrusadeProxy), BattleKindFlags.NoDrop),
        [CsPworldType.PworldtypeDuelMore] = new(typeof(DuelPlusProxy), Auto),
        [CsPworldType.PworldtypeSandboxNpc] = new(typeof(SandTableFightProxy), Auto),
        [CsPworldType.PworldtypeSeasonChapter] = new(typeof(SeasonTowerProxy), Auto),
        [CsPworldType.PworldtypeArenaSeason] = new(typeof(SeasonArenaProxy), Auto),
        [CsPworldType.PworldtypeNewPve] = new(typeof(TowerDefenceProxy), None),
        [CsPworldType.PworldtypeNewPveGold] = new(typeof(GoldDungeonProxy), None),
        [CsPworldType.PworldtypeNewPvp1] = new(typeof(NewPvpProxy), None),
    };

    public static IEnumerable<Type> Modes => Rows.Values.Select(row => row.Mode);

    public static Row? Of(CsPworldType type) => Rows.TryGetValue(type, out Row row) ? row : null;
}
