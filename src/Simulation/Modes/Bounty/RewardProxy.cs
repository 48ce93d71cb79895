using Protocol;

namespace CSCommon.Reward;

/// <summary>
/// Camps that fight for a score among monsters. Whoever destroys a crystal wins at once; else the battle ends with the
/// time, or when all others are out.
/// </summary>
public class RewardProxy(GameFacade facade) : CrystalBattleProxy<RewardData>(facade)
{
    private readonly List<GroupData> _queryList = [];
    private RewardManager? _manager;
    private GoldenBeanHandler? _goldenBeanHandler;

    /// <summary>A score of golden beans instead of defeated troops.</summary>
    private bool _is3VS3;

    private bool _isTeamMatch;

    public RewardManager Manager => _manager ??= new();
    public bool Is3VS3 => IsEnabled && _is3VS3;

    public override void Clear()
    {
        base.Clear();
        _manager?.Clear();
        _goldenBeanHandler = null;
        _queryList.Clear();
        _is3VS3 = _isTeamMatch = false;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        CsPworldType type = msgBody.Req?.Type ?? CsPworldType.PworldtypeNone;
        _is3VS3 = type is CsPworldType.PworldtypeBounty or CsPworldType.PworldtypeBountyMatch;
        _isTeamMatch = type is CsPworldType.PworldtypeBountyMatch or CsPworldType.PworldtypeBounty5V5Match;
    }

    protected override RewardData? GetDungeonConfig(int id) => Manager.GetDungeonConfig(id);

    protected override void CampsCreated()
    {
        if (!_is3VS3)
            return;
        _goldenBeanHandler = new(this);
        _goldenBeanHandler.SetInitialBeans();
    }

    protected override void Fight(fix deltaTime) => _goldenBeanHandler?.Update();

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        base.KillTroop(attacker, target);
        if (IsEnabled && !_is3VS3)
            AddScore(attacker, 1);
    }

    public override void TroopDie(TroopData troop)
    {
        _goldenBeanHandler?.TroopDie(troop);
        base.TroopDie(troop);
    }

    protected override void CrystalDie(GroupData crystal, GroupData winner)
    {
        if (winner.IsMine)
            StageProxy.Statistics.IsLastHit = true;
        GameOver(winner.Camp == MyCamp ? 1 : 2);
    }

    protected override void GameOver(bool isWin) => GameOver(StageProxy.GetRankOfMyTeam());

    private void GameOver(int rank)
    {
        if (_isTeamMatch)
            StageProxy.GameOver(new CsPworldLeaveCentralMatch { Rank = rank, KillNum = KillCount });
        else
            StageProxy.GameOver(new CsPworldCentralizeLeaveReq { Rank = rank, Bounty = GetBountyData() });
    }

    /// <summary>Whether the player has the most beans, or the fewest; of equal troops the first counts.</summary>
    private CsPworldCentralizeLeaveReq.Types.Bounty? GetBountyData()
    {
        if (!Is3VS3)
            return null;
        StageProxy.TroopInfo? most = null;
        StageProxy.TroopInfo? fewest = null;
        foreach (StageProxy.TroopInfo info in StageProxy.TroopInfos.Values)
        {
            if (most == null || info.Score > most.Score)
                most = info;
            if (fewest == null || info.Score < fewest.Score)
                fewest = info;
        }
        return new() { IsHavenMaxDouDou = IsMine(most), IsHavenMinDouDou = IsMine(fewest) };
    }

    private bool IsMine(StageProxy.TroopInfo? info) => info?.PlayerData is { } player && player.Uin == TroopsProxy.Manager.MyTroop?.Id;

    public override fix RobotAwake => Current?.RobotAwake ?? fix.Zero;
    public override bool IsTreasureHunt => Is3VS3;

    public override bool FindTarget(TroopData troop, out GroupData? target)
    {
        target = FindNearestGroup(troop);
        return Is3VS3;
    }

    /// <summary>The enemy in reach that has the most beans.</summary>
    public GroupData? FindNearestGroup(TroopData owner)
    {
        if (!Is3VS3 || !GroupAdapterProxy.FindGroups(false, owner, owner.Position, owner.Formation.ChaseRadius, _queryList))
            return null;
        GroupData? best = null;
        int highest = 0;
        foreach (GroupData group in _queryList)
        {
            if (!StageProxy.TroopInfos.TryGetValue(group.Id, out StageProxy.TroopInfo? info) || (best != null && info.Score <= highest))
                continue;
            best = group;
            highest = info.Score;
        }
        return best;
    }

    public override void FindTreasure(RectFix view, List<fix3> places)
    {
        foreach (GoldenBeanData bean in QueryGoldenBean(view) ?? [])
            places.Add(bean.Position);
    }

    public override void QueryPickUpAbles(RectFix area, List<IPickUpAble> found) => found.AddRange(QueryGoldenBean(area) ?? []);

    /// <summary>The beans in an area; none when no bean lies anywhere.</summary>
    public List<GoldenBeanData>? QueryGoldenBean(RectFix area) => _goldenBeanHandler == null ? null : Manager.QueryGoldenBean(area);
}
