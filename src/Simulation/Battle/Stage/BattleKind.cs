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
    private const BattleKindFlags Auto = BattleKindFlags.AutoFight | BattleKindFlags.NoDrop;
    private const BattleKindFlags Pre = BattleKindFlags.PreRender;
    private const BattleKindFlags NoDropPre = BattleKindFlags.NoDrop | Pre;
    private const BattleKindFlags Lane = NoDropPre | BattleKindFlags.MobaLike;

    // By the number of the kind.
    private static readonly BattleKindFlags[] Flags =
    [
        BattleKindFlags.None,
        Pre, // season
        BattleKindFlags.NoShowJoystic, // equipment
        Auto, // tower
        BattleKindFlags.None, // solider stamp
        Auto, // arena
        NoDropPre, // bounty
        Auto | BattleKindFlags.NoResultRequest, // fight simulate: nobody steers either army
        Auto, // tower camp
        BattleKindFlags.None, // clanlegion mon
        BattleKindFlags.NoShowJoystic, // clanlegion boss
        Auto, // arena top
        NoDropPre, // urf
        Pre, // black hole
        BattleKindFlags.NoDrop, // team boss
        Auto | BattleKindFlags.NoResultRequest, // arena cham
        Lane, // bounty 5v5
        Pre, // ladder
        Auto, // duel
        BattleKindFlags.NoDrop, // weekloop
        Pre, // custom
        NoDropPre, // clancity one
        NoDropPre, // clancity two
        Auto, // battle
        Auto | BattleKindFlags.NoResultRequest, // clanwar
        Pre | BattleKindFlags.MobaLike, // midroad war
        Pre, // clan guardian
        Auto, // battleact
        Pre, // champion avg
        BattleKindFlags.None, // cs boss
        NoDropPre, // bounty match
        Lane, // bounty 5v5 match
        Lane, // midroad war match
        NoDropPre, // urf match
        Pre, // challenge rifts
        Auto, // sandbox
        NoDropPre, // tournament bounty match
        Lane, // tournament midroad war match
        NoDropPre, // tournament urf match
        Pre, // tournament season match
        Auto, // arena mine
        BattleKindFlags.None, // equipment season
        BattleKindFlags.None, // global boss
        Pre, // ladder2
        Pre, // ladder3
        BattleKindFlags.None, // fun slide
        BattleKindFlags.NoDrop | BattleKindFlags.NoShowJoystic, // dps dummy
        Auto, // clan smash
        BattleKindFlags.NoDrop, // season boss
        Auto, // duel more
        Auto, // sandbox npc
        Auto, // season chapter
        Auto, // arena season
        BattleKindFlags.None, // new pve
        BattleKindFlags.None, // new pve gold
        BattleKindFlags.None, // new pvp 1
    ];

    public static BattleKindFlags FlagsOf(CsPworldType type) =>
        (uint)type < (uint)Flags.Length ? Flags[(int)type] : BattleKindFlags.None;
}
