/*
 * Runs the mode from entry to result. Entering stores the dungeon id and team size, which
 * FindConfig and CreateTeam read later; CreateTroops then builds the two logic objects, the gold
 * and the holes. In each frame BlackHoleLogic moves gold between holes and ranks them, GoldLogic
 * feeds them coins, and holes that have been dead long enough are removed. Both report gold
 * through UpdateGold, which keeps team scores, levels, displays and deaths in step. The scores
 * give the final rank.
 */
using Protocol;

namespace CSCommon.BlackHole;

/// <summary>A timed hunt for gold, in which every participant is a black hole.</summary>
public partial class BlackHoleProxy(GameFacade facade) : BattleModeProxy<BlackHoleConfig>(facade)
{
    private static readonly Comparison<ScoreInfo> BestFirst = (a, b) =>
        a.Score != b.Score ? b.Score.CompareTo(a.Score) : a.Time.CompareTo(b.Time);

    private readonly List<ScoreInfo> _scoreInfoList = [];
    private BoxProxy _boxProxy = null!;
    private RoleProxy _roleProxy = null!;
    private BuffProxy _buffProxy = null!;
    private EffectProxy _effectProxy = null!;
    private BlackHoleManager? _manager;
    private int _dungeonId;
    private int _memberCount;
    private BlackHoleLogic? _blackHoleLogic;
    private GoldLogic? _goldLogic;

    public BlackHoleManager Manager => _manager ??= new();

    public override bool KeepsStatistics => false;
    public override IReadOnlyList<GroupData>? Holes => Manager.BlackHoleList;
    public override GroupData? MyHole => Manager.MyHole;
    public override GroupData? ObservedHole => Manager.ObservedHole;
    protected override string ReentryText => "请先退出当前关卡， 当前关卡Id: " + Current?.Id;

    public override void Start()
    {
        base.Start();
        _boxProxy = RetrieveProxy<BoxProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        // Only the battle's state is emptied; the manager is kept, and with it the tables.
        _manager?.Clear();
        _dungeonId = 0;
        _memberCount = 0;
        _scoreInfoList.Clear();
        _blackHoleLogic = null;
        _goldLogic = null;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _dungeonId = msgBody.Req?.DefId ?? 0;
        _memberCount = msgBody.Req?.TeammateCnt ?? 0;
    }

    protected override BlackHoleConfig? FindConfig() => Manager.GetConfig(_dungeonId);

    protected override void CreateTroops()
    {
        _boxProxy.SetSpawner(Current!.BoxSpawnerId);
        _blackHoleLogic = new BlackHoleLogic(this);
        _goldLogic = new GoldLogic(this);
        _goldLogic.SetGoldLayout(Current.GoldLayout, MapProxy.Manager.Current.Size);
        CreatePlayer();
        CreateRobot();
        CreateTeam();
        // The holes are registered last, once their camps and positions are set.
        foreach (BlackHoleData hole in Manager.BlackHoleList)
            GroupAdapterProxy.AddGroup(hole);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        // Both logic objects are created and dropped together, so this null check covers
        // _goldLogic, too.
        if (GameState.IsFinished || !IsEnabled || _blackHoleLogic == null)
            return;
        _blackHoleLogic.Update(deltaTime);
        _goldLogic!.Update(deltaTime);
        // Runs backwards because RemoveBlackHole takes entries out of this list. A dead hole stays
        // for three seconds, in which new gold can still revive it.
        for (int i = Manager.BlackHoleList.Count - 1; i >= 0; i--)
        {
            BlackHoleData hole = Manager.BlackHoleList[i];
            if (hole.IsDead && StageProxy.Time - hole.DeathTime >= fix.Three)
                RemoveBlackHole(hole);
        }
    }

    public override bool HandleInput(CsFrame frame)
    {
        _blackHoleLogic?.HandleInput(frame);
        return true;
    }

    public bool Move(BlackHoleData hole, fix radians) => _blackHoleLogic?.Move(hole, radians) ?? false;

    public override void StopMove(BlackHoleData hole) => _blackHoleLogic?.StopMove(hole);

    /// <summary>The list is good until the next query.</summary>
    public List<GoldData> QueryGold(fix3 center, fix width, fix height) => _goldLogic?.QueryGold(center, width, height) ?? [];

    public override void SuckGold(BlackHoleData hole) => _goldLogic?.SuckGold(hole);

    /// <summary>The one way in which a hole wins or loses gold; levels cost some, too.</summary>
    public void UpdateGold(BlackHoleData hole, int gold)
    {
        bool levelUp = Manager.AddGold(hole, gold);
        // The score takes the gain itself, not what a level costs: a hole that wins 30 and pays
        // 100 for a level still adds 30 to its team.
        if (gold != 0)
            AddScore(hole.Camp, gold);
        DispatchEvent(MEventType.UpdateBlackHoleExp, hole);
        HostLuaBridge.UpdateBlackHoleGold(hole, hole.Gold, gold);
        if (levelUp)
        {
            _effectProxy.AddEffect(hole, Config.EffectBlackHoleLevelUp);
            DispatchEvent(MEventType.UpdateCameraSize, (float)hole.Level.CameraSize);
            DispatchEvent(MEventType.UpdateBlackHoleSize, hole);
            HostLuaBridge.UpdateBlackHoleLevel(hole, hole.Level.Level);
        }
        GroupAdapterProxy.UpdateGroupPower(hole, false);
        // A level may cost the last gold, and the next coin of the same frame brings the hole back.
        if (!hole.IsDead)
            hole.DeathTime = fix.Zero;
        // A DeathTime of zero marks a death that has not been handled. Further changes to a dead
        // hole stop here, so its leader dies only once.
        if (!hole.IsDead || hole.DeathTime != fix.Zero)
            return;
        StopMove(hole);
        if (hole.MainLeader is { } leader)
            _roleProxy.RoleDie(leader, false);
        _goldLogic?.RemoveBlackHole(hole);
        hole.DeathTime = StageProxy.Time;
    }

    private void AddScore(int camp, int gold)
    {
        foreach (ScoreInfo team in _scoreInfoList)
        {
            if (team.Camp != camp)
                continue;
            team.Score += gold;
            // The time of the latest change breaks ties: of two teams with 500, the one that got
            // there at 40 seconds ranks above the one at 55.
            team.Time = StageProxy.Time;
        }
    }

    /// <summary>
    /// Undoes all that ties the hole to the battle: its leader, its group, its buffs and its place
    /// in the list. MyHole keeps its reference, so a player whose hole is gone still gets a rank
    /// and a total.
    /// </summary>
    public void RemoveBlackHole(BlackHoleData hole)
    {
        if (hole.MainLeader is { } leader)
            _roleProxy.RemoveLeader(leader);
        GroupAdapterProxy.RemoveGroup(hole);
        _buffProxy.RemoveBuff(hole);
        Manager.RemoveBlackHole(hole);
    }

    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        foreach (BlackHoleData hole in Manager.BlackHoleList)
            hole.FillState(list.Add());
    }

    protected override void GameOver(bool isWin)
    {
        // Movement is halted before the result goes out, as EnterFrame no longer updates the holes
        // once the game is finished.
        _blackHoleLogic?.StopAllBlackHole();
        StageProxy.GameOver(new CsPworldLeaveBlackHole { Rank = GetRank(), Point = Manager.TotalGold });
    }

    /// <summary>The place of the player's team by the gold it has won; of two alike, the one that came to it first.</summary>
    public int GetRank()
    {
        BattleSort.StableSort(_scoreInfoList, BestFirst);
        int place = _scoreInfoList.FindIndex(team => team.Camp == Manager.MyHole?.Camp);
        // Ranks count from 1. If no team matches, the result is the number of teams, which is 0
        // for a lone hole.
        return place < 0 ? _scoreInfoList.Count : place + 1;
    }

    private sealed class ScoreInfo
    {
        public int Camp;

        /// <summary>Won and lost since the start.</summary>
        public int Score;
        public fix Time;
    }
}
