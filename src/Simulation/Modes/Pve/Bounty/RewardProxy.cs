/*
 * Runs a bounty battle from entry to result. MsgPWorldEnterRes picks the variant from the world
 * type, CreateTroops then sets up camps, monsters and buildings, and in the bean variant a
 * GoldenBeanHandler as well. Deaths drive the rest: TroopDie sends a troop to wait for revival or
 * checks which camps are still in play, while MonsterDie ends the battle when a crystal falls to
 * an attacker. Both end in GameOver, which chooses the message by variant. Clear drops the handler
 * and the variant flags, but keeps the manager for the next battle.
 */
using CSCommon.Reward.Data;
using CSCommon.Troops.Data;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Reward;

/// <summary>
/// Camps that fight for a score among monsters. Whoever destroys a crystal wins at once; else the battle ends with the
/// time, or when all others are out.
/// </summary>
public class RewardProxy(GameFacade facade) : CampBattleProxy<RewardData>(facade, nameof(RewardProxy)), IPowerScaled
{
    /// <summary>
    /// Filled by the search in FindNearestGroup; what it holds is of use only within that call.
    /// </summary>
    private readonly List<GroupData> _queryList = [];
    private WildMonsterSpawnerProxy _monsterSpawner = null!;
    private MotionProxy _motionProxy = null!;
    private RewardManager? _manager;
    /// <summary>
    /// Null outside the bean variant and until CreateTroops has run. The calls through ?. then do
    /// nothing.
    /// </summary>
    private GoldenBeanHandler? _goldenBeanHandler;
    private int _star;

    /// <summary>A score of golden beans instead of defeated troops.</summary>
    private bool _is3VS3;

    /// <summary>
    /// Decides in GameOver which message carries the result.
    /// </summary>
    private bool _isTeamMatch;

    public RewardManager Manager => _manager ??= new();
    /// <summary>
    /// Needs the mode to be enabled too, so others see false outside a battle of this mode whatever
    /// the flag says.
    /// </summary>
    public bool Is3VS3 => IsEnabled && _is3VS3;
    /// <summary>
    /// Without a row the factor is one, which leaves a power as it is.
    /// </summary>
    public fix PowerScaling => Current?.PowerScaling ?? fix.One;
    protected override long StandardPower => Current!.GetStandardPower(_star);

    public override void Start()
    {
        base.Start();
        _monsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
        _motionProxy = RetrieveProxy<MotionProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        // Goes through the field, not the property, so that no manager is created only to be
        // cleared.
        _manager?.Clear();
        _goldenBeanHandler = null;
        _queryList.Clear();
        _is3VS3 = _isTeamMatch = false;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        // A reply without a request counts as no type, which leaves both flags false.
        CsPworldType type = msgBody.Req?.Type ?? CsPworldType.PworldtypeNone;
        _star = msgBody.Star;
        // The two sets overlap: PworldtypeBounty has beans only, PworldtypeBountyMatch has beans
        // and is a team match, and PworldtypeBounty5V5Match is a team match without beans.
        _is3VS3 = type is CsPworldType.PworldtypeBounty or CsPworldType.PworldtypeBountyMatch;
        _isTeamMatch = type is CsPworldType.PworldtypeBountyMatch or CsPworldType.PworldtypeBounty5V5Match;
    }

    protected override RewardData? FindConfig() => Manager.GetDungeonConfig(DungeonId);

    /// <summary>By the first star.</summary>
    protected override long? PowerOfGrade(int grade) =>
        SeasonStageProxy.Manager.GetGradeConfig(grade) is { } row ? Manager.GetDungeonConfig(row.StageId)?.GetStandardPower(1) : null;

    protected override void CreateTroops()
    {
        RewardData dungeon = Current!;
        BoxProxy.SetSpawner(dungeon.BoxSpawnerId);
        _motionProxy.AddStaticCollider(MapProxy.Manager.Current.Size, MapProxy.Manager.Current.ColliderConfig);
        CreateCamps();
        if (_is3VS3)
        {
            // Created after the camps, and kept until Clear.
            _goldenBeanHandler = new(this);
            _goldenBeanHandler.SetInitialBeans();
        }
        _monsterSpawner.AddMonsterGroup(dungeon.WildMonsterGroup);
        AddBuildings(dungeon.BuildingGroups);
    }

    protected override void Fight(fix deltaTime) => _goldenBeanHandler?.Update();

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        base.KillTroop(attacker, target);
        // In the bean variant a defeat gives no point here, since the score there stands for
        // beans.
        if (IsEnabled && !_is3VS3)
            AddScore(attacker, 1);
    }

    public override void TroopDie(TroopData troop)
    {
        // Comes before the checks below, so whatever it does to the scores is done before GameOver
        // reads them for the result.
        _goldenBeanHandler?.TroopDie(troop);
        // With ReviveTimes 2 in the row, a troop whose own count is 0 or 1 waits, and one at 2 is
        // out for good. When a troop of the player's camp is out, the battle ends if nobody in
        // that camp is in play; when another is out, it ends once fewer than two camps are left.
        if (StageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info) && info.ReviveTimes < Current!.ReviveTimes)
            WaitForRevival(troop);
        else if (troop.Camp == TroopsProxy.Manager.MyTroop?.Camp ? !IsInPlay(troop.Camp) : CountCampsInPlay() < 2)
            GameOver(false);
    }

    /// <summary>Alive, or allowed to come back.</summary>
    private bool IsInPlay(uint id, StageProxy.TroopInfo info) =>
        info.ReviveTimes < Current!.ReviveTimes || TroopsProxy.Manager.GetTroopData(id) is { IsDead: false };

    /// <summary>
    /// One member in play is enough for the camp, even if that member is dead but may still come
    /// back.
    /// </summary>
    private bool IsInPlay(int camp)
    {
        foreach ((uint id, StageProxy.TroopInfo info) in StageProxy.TroopInfos)
        {
            if (info.Camp == camp && IsInPlay(id, info))
                return true;
        }
        return false;
    }

    /// <summary>Two stand for any more.</summary>
    private int CountCampsInPlay()
    {
        // Null until a camp in play is found. Camps 1, 1 and 2, all in play, give 2: the second
        // entry is skipped as the same camp, the third ends the search.
        int? first = null;
        foreach ((uint id, StageProxy.TroopInfo info) in StageProxy.TroopInfos)
        {
            if (info.Camp == first || !IsInPlay(id, info))
                continue;
            if (first != null)
                return 2;
            first = info.Camp;
        }
        return first == null ? 0 : 1;
    }

    /// <summary>
    /// Goes by the serial number of the group's main leader. A group without a leader, or a row
    /// without crystals, gives false.
    /// </summary>
    public bool IsCrystal(GroupData group) =>
        Current?.Crystal is { } crystals && group.MainLeader is { } leader && Array.IndexOf(crystals, leader.SerialNumber) >= 0;

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public bool IsHintMonster(int serialNumber) => Current?.HintMonster is { } monsters && Array.IndexOf(monsters, serialNumber) >= 0;

    /// <summary>The battle holds its breath while the camera goes to the fallen crystal.</summary>
    public void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        // A crystal that dies without an attacker in a group does not end the battle here.
        if (attacker?.Group is not { } winner || monster.Group is not { } group || !IsCrystal(group))
            return;
        // The last hit belongs to the player's own group alone, while the rank below is shared by
        // the whole camp.
        if (winner.IsMine)
            StageProxy.Statistics.IsLastHit = true;
        Pause = true;
        DispatchEvent(MEventType.MoveCameraToCrystal, monster);
        GameOver(winner.Camp == TroopsProxy.Manager.MyTroop?.Camp ? 1 : 2);
        HostLuaBridge.CrystalDie(monster.SerialNumber, winner.Id);
    }

    /// <summary>
    /// The argument is not used: the rank comes from the team's standing, so the false passed by
    /// TroopDie does not mean a defeat. A fallen crystal calls the overload with a rank instead.
    /// </summary>
    protected override void GameOver(bool isWin) => GameOver(StageProxy.GetRankOfMyTeam());

    private void GameOver(int rank)
    {
        // A team match reports rank and kills, also when it is played with beans; the bean result
        // goes only with the other message.
        if (_isTeamMatch)
            StageProxy.GameOver(new CsPworldLeaveCentralMatch { Rank = rank, KillNum = KillCount });
        else
            StageProxy.GameOver(new CsPworldCentralizeLeaveReq { Rank = rank, Bounty = GetBountyData() });
    }

    /// <summary>Whether the player has the most beans, or the fewest; of equal troops the first counts.</summary>
    private CsPworldCentralizeLeaveReq.Types.Bounty? GetBountyData()
    {
        // Null leaves the bean result out of the message.
        if (!Is3VS3)
            return null;
        StageProxy.TroopInfo? most = null;
        StageProxy.TroopInfo? fewest = null;
        foreach (StageProxy.TroopInfo info in StageProxy.TroopInfos.Values)
        {
            // Strict comparisons keep the earlier of equals. Scores 5, 5 and 2 give the first and
            // the third; if all are equal, the first is both most and fewest.
            if (most == null || info.Score > most.Score)
                most = info;
            if (fewest == null || info.Score < fewest.Score)
                fewest = info;
        }
        return new() { IsHavenMaxDouDou = IsMine(most), IsHavenMinDouDou = IsMine(fewest) };
    }

    /// <summary>
    /// An entry without player data is never the player's, nor is any entry while the player has no
    /// troop.
    /// </summary>
    private bool IsMine(StageProxy.TroopInfo? info) => info?.PlayerData is { } player && player.Uin == TroopsProxy.Manager.MyTroop?.Id;

    /// <summary>The enemy in reach that has the most beans.</summary>
    public GroupData? FindNearestGroup(TroopData owner)
    {
        if (!Is3VS3 || !GroupAdapterProxy.FindGroups(false, owner, owner.Position, owner.Formation.ChaseRadius, _queryList))
            return null;
        GroupData? best = null;
        int highest = 0;
        foreach (GroupData group in _queryList)
        {
            // Groups without a troop entry are passed over. The first with one is taken even at
            // score 0, and later ones must have more: scores 0, 3 and 3 give the second.
            if (!StageProxy.TroopInfos.TryGetValue(group.Id, out StageProxy.TroopInfo? info) || (best != null && info.Score <= highest))
                continue;
            best = group;
            highest = info.Score;
        }
        return best;
    }

    /// <summary>The beans in an area; none when no bean lies anywhere.</summary>
    public List<GoldenBeanData>? QueryGoldenBean(RectFix area) => _goldenBeanHandler == null ? null : Manager.QueryGoldenBean(area);
}
