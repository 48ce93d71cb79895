using System.Globalization;
using Protocol;

namespace CSCommon.Stage;

// The end of a battle: its result goes into the leave request, and that to the server until it answers.
public partial class StageProxy
{
    private const float RequestInterval = 3f;

    private readonly ObjectPool<CsPlayerState> _playerStates = new();
    private bool _maskGameFinished;
    private int _verifyGrade;

    /// <summary>Results that the server hasn't answered, the oldest first. They outlive their battles.</summary>
    private readonly List<CsPworldLeaveReq> _unsettled = [];

    /// <summary>Requests on their way: the server answers each of them, also when a result was sent several times.</summary>
    private int _unanswered;

    /// <summary>The connection on which they went. Their answers are lost with it.</summary>
    private ISocketChannel? _answering;

    // One for each kind of result.
    public void GameOver(CsLeaveSeason result) => End(_leaveReq.Season = result);
    public void GameOver(CsPworldLeaveEquipment result) => End(_leaveReq.Equipment = result);
    public void GameOver(CsPworldLeaveSoliderStamp result) => End(_leaveReq.SoliderStamp = result);
    public void GameOver(CsPworldLeaveTower result) => End(_leaveReq.Tower = result);
    public void GameOver(CsPworldLeaveArena result) => End(_leaveReq.Arena = result);
    public void GameOver(CsPworldLeaveArenaTop result) => End(_leaveReq.ArenaTop = result);
    public void GameOver(CsPworldLeaveTowerCamp result) => End(_leaveReq.TowerCamp = result);
    public void GameOver(CsPworldLeaveClanLegion result) => End(_leaveReq.Legion = result);
    public void GameOver(CsPworldCentralizeLeaveReq result) => End(_leaveReq.Central = result);
    public void GameOver(CsPworldLeaveBlackHole result) => End(_leaveReq.BlackHole = result);
    public void GameOver(CsPworldLeaveArenaCham result) => End(_leaveReq.ArenaCham = result);
    public void GameOver(CsPworldLeaveTeamBoss result) => End(_leaveReq.TeamBoss = result);
    public void GameOver(CsPworldLeaveWeekLoop result) => End(_leaveReq.WeekLoop = result);
    public void GameOver(CsPworldLeaveDuel result) => End(_leaveReq.Duel = result);
    public void GameOver(CsPworldClanCity result) => End(_leaveReq.City = result);
    public void GameOver(CsPworldLeaveBattle result) => End(_leaveReq.Battle = result);
    public void GameOver(CsPworldLeaveGuardian result) => End(_leaveReq.Guardian = result);
    public void GameOver(CsPworldLeaveClanWar result) => End(_leaveReq.ClanWar = result);
    public void GameOver(CsPworldLeaveCSBoss result) => End(_leaveReq.CsBoss = result);
    public void GameOver(CsPworldLeaveCentralMatch result) => End(_leaveReq.CentralMatch = result);
    public void GameOver(CsPworldLeaveChallengeRifts result) => End(_leaveReq.ChallengeRifts = result);
    public void GameOver(CsPworldLeaveCentralMatchOfTournament result) => End(_leaveReq.CentralMatchOfTournament = result);
    public void GameOver(CsPworldLeaveArenaMine result) => End(_leaveReq.ArenaMine = result);
    public void GameOver(CsPworldLeaveGlobalBoss result) => End(_leaveReq.GlobalBoss = result);
    public void GameOver(CsPworldLeaveDPSDummy result) => End(_leaveReq.DpsDummy = result);
    public void GameOver(CsPworldLeaveSandbox result) => End(_leaveReq.Sandbox = result);
    public void GameOver(CsPworldLeaveClanSmash result) => End(_leaveReq.ClanSmash = result);
    public void GameOver(CsPworldLeaveSeasonChapter result) => End(_leaveReq.SeasonChapter = result);
    public void GameOver(CsPworldLeaveArenaSeason result) => End(_leaveReq.ArenaSeason = result);

    /// <summary>A masked end is that of a tower-defence round: the battle goes on.</summary>
    public void GameOver(CsPworldLeaveRoom leaveRoom, bool isMaskFinished)
    {
        _maskGameFinished = isMaskFinished;
        End(_leaveReq.RoomLeave = leaveRoom);
    }

    private void End(IMessage _)
    {
        if (GameState.IsFinished)
            return;
        _groupAdapterProxy.RefreshPower();
        // Scripts may leave the stage, or enter the next, as soon as they hear of the end.
        if (!LogicFrame.IsWatched && !Has(BattleKindFlags.NoResultRequest))
            Report();
        if (_maskGameFinished)
            GameState.TdGameOver();
        else
            GameState.GameOver();
    }

    private void Report()
    {
        UploadFrames();
        // Equal results may be those of two battles.
        if (!_unsettled.Exists(result => ReferenceEquals(result, _leaveReq)))
            _unsettled.Add(_leaveReq);
        RequestResult(0f);
    }

    /// <summary>Sends what isn't settled, and again every three seconds.</summary>
    private void RequestResult(float elapsed)
    {
        Scheduler.NeverPause.DelayCall(RequestInterval, RequestResult);
        ForgetLostAnswers();
        if (_unanswered > 0)
            _pingProxy.StartPing(); // the connection may be dead without any sign
        if (!GameState.Manager.IsOnline || !MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game))
            return;
        foreach (CsPworldLeaveReq result in _unsettled)
        {
            Log.Info("==============请求副本结算============= " + result.Id);
            SendMessage(MNetwork.NetChannel.Game, CsMsgType.MsgPworldLeaveReq, result);
            _unanswered++;
        }
    }

    private void ForgetLostAnswers()
    {
        ISocketChannel? connection = MNetwork.Instance.SocketOf(MNetwork.NetChannel.Game);
        if (connection == _answering)
            return;
        _answering = connection;
        _unanswered = 0;
    }

    /// <summary>
    /// The scripts have an answer of the server. It settles the oldest result; only one that nobody asked for ends the battle.
    /// </summary>
    public void MsgPWorldLeaveRes()
    {
        ForgetLostAnswers();
        if (_unanswered == 0 && _unsettled.Count == 0 && !_maskGameFinished)
            GameState.Manager.IsFinished = true;
        _unanswered = int.Max(_unanswered - 1, 0);
        if (_unsettled.Count > 0)
            _unsettled.RemoveAt(0);
        if (_unsettled.Count == 0)
            Scheduler.NeverPause.CancelCallback(RequestResult);
    }

    /// <summary>The states are used again by the next call.</summary>
    public void FillPlayerState(RepeatedField<CsPlayerState> list)
    {
        TakePlayerStates();
        list.Clear();
        foreach (CsPlayerState state in _playerStates)
            list.Add(state);
        _playerStates.Clear();
    }

    private void TakePlayerStates()
    {
        _playerStates.Clear();
        _current?.FillPlayerState(_playerStates);
    }

    public void PrintPlayerState()
    {
        Log.Info($"GameOver: FrameIndex: {LogicFrame.FrameIndex} Call random times: {GameState.Manager.CallRandomTimes} Player State: ");
        TakePlayerStates();
        foreach (CsPlayerState state in _playerStates)
        {
            Log.Info($"id: {state.Uin} level: {state.Level} power: {state.Power} heroCount: {state.HeroCount} "
                + $"soldierCount: {state.SoldierCount} position: {state.Position}");
        }
    }

    // The server plays a battle again that this client simulated alone.
    private void UploadFrames()
    {
        if (!LogicFrame.IsLocalMode || !IsUploaded(DungeonType) || Grade?.Id < _verifyGrade)
            return;
        string url = GameState.Manager.UploadUrl;
        if (string.IsNullOrEmpty(url) || LogicFrame.Current is not { } current)
            return;

        _leaveReq.LastFrame = current.Index;
        CsFrameRes frames = FakeServer.PlayedFrames(current);
        int count = frames.Frames.Count;
        byte[] body = frames.ToByteArray();
        // A second attempt may fall into the next battle.
        string uin = GameState.Manager.Uin.ToString(CultureInfo.InvariantCulture);
        string type = ((int)DungeonType).ToString(CultureInfo.InvariantCulture);
        string id = _leaveReq.Id;
        Uploader.Upload(url + "/frames", form =>
        {
            form.AddField("uin", uin);
            form.AddField("pworldType", type);
            form.AddField("pworldId", id);
            form.AddFile("body", body, "body");
        }, answer => Log.Info($"上传帧完成, 共：{count} 帧，服务器返回状态码：{answer}"));
    }

    // Battles that play themselves are checked by their line-ups, except campaigns.
    private bool IsUploaded(CsPworldType type) => AutoFight
        ? type is CsPworldType.PworldtypeBattle or CsPworldType.PworldtypeBattleact
        : type != CsPworldType.PworldtypeCustom;
}
