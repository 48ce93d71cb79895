using Protocol;

namespace CSCommon.Stage;

// From the enter response to the mode that plays it.
public partial class StageProxy
{
    /// <summary>
    /// A new battle. One that still runs is left first; a refused response changes nothing.
    /// </summary>
    public void MsgPWorldEnterRes(CsPworldEnterRes message)
    {
        if (message.Succ == CsErrorCode.ErrCodeSucc && !CanBePlayed(message))
            return;
        if (message.Succ == CsErrorCode.ErrCodeSucc && _current != null)
        {
            _current.GiveWay();
            _current = null;
            DungeonType = CsPworldType.PworldtypeNone;
        }
        InitMsgPWorldEnterRes(message, isPrepare: false);
    }

    public static bool CanBePlayed(CsPworldEnterRes message) => BattleSize.CanBePlayed(message) && IsKnown(message);

    // A newer server may offer battles that this program doesn't have.
    private static bool IsKnown(CsPworldEnterRes message)
    {
        CsPworldType type = message.Req?.Type ?? CsPworldType.PworldtypeNone;
        bool isKnown = BattleKind.Of(type) != null
            && (type != CsPworldType.PworldtypeNewPvp1 || message.PworldRoom?.RoomInfo != null);
        if (!isKnown)
            Log.Warning("No battle mode plays " + type);
        return isKnown;
    }

    /// <summary>Tower defence prepares its day by a response of its own.</summary>
    public void InitMsgPWorldEnterRes(CsPworldEnterRes message, bool isPrepare)
    {
        CsPworldType type = message.Req?.Type ?? CsPworldType.PworldtypeNone;
        if (_current != null && message.Succ == CsErrorCode.ErrCodeSucc)
        {
            Log.Error($"Receiving the message MsgPWorldEnterRes in stage， current: {DungeonType} request: {type}");
            return;
        }
        Log.Info($"MsgPWorldEnterRes: id:{message.Id} type: {type} errorCode: {message.Succ}");
        if (message.Succ != CsErrorCode.ErrCodeSucc || !IsKnown(message))
            return;

        if (_sandTableProxy.IsEnabled)
            _sandTableProxy.ExitStage();
        _isNight = !isPrepare;

        LogicFrame.IsLocalMode = IsLocalMode(message);
        LogicFrame.SetRandomSeed(message.Seed);
        if (!LogicFrame.IsWatched)
            GameRecorder.Record(message);
        if (message.RobotAll != null)
            _csRobotLib = message.RobotAll.Clone();

        uint uin = message.Uin;
        if (uin == 0 && message.Players.Count > 0)
        {
            LogicFrame.IsAudience = true;
            uin = message.Players[0].Uin;
        }
        if (LogicFrame.IsWatched)
            GameState.Manager.OwnUin ??= GameState.Manager.Uin;
        GameState.Manager.Uin = uin;
        _memberCount = message.Req?.TeammateCnt ?? 0;
        _leaveReq = new() { Data = new(), Id = message.Id, Pt = type, Seed = message.Seed };
        DungeonType = type;
        _csPlayers = message.Players;
        _current = (BattleMode)_facade.RetrieveProxy(BattleKind.Of(type)!.Value.Mode);

        if (!LogicFrame.IsLocalMode && !LogicFrame.IsReplay)
        {
            _pingProxy.StopPing();
            _loadingProxy.MsgPWorldEnterRes(message);
        }
        _current.MsgPWorldEnterRes(message);
    }

    /// <summary>Fewer than two people take part, or it is the day of a room: no battle server is needed.</summary>
    public static bool IsLocalMode(CsPworldEnterRes message)
    {
        if (message.Players.Count == 1)
            return true;
        if (message.Req?.Type == CsPworldType.PworldtypeNewPvp1 && (message.PworldRoom?.RoomInfo?.DayStat ?? 0) == 0)
            return true;
        return CountPeople(message.Players) < 2;
    }

    /// <summary>
    /// Other people's clients compute this battle too, so that only its frames may change it. The day of a room is
    /// everybody's own.
    /// </summary>
    public bool IsShared => !LogicFrame.IsLocalMode && _isNight;

    /// <summary>Of two people one comes second on both machines.</summary>
    public bool IsMyPlayerFirst => _csPlayers is not [_, { } second] || second.Uin != GameState.Manager.Uin;

    private static int CountPeople(RepeatedField<CsPworldPlayer> players)
    {
        int people = 0;
        foreach (CsPworldPlayer player in players)
        {
            if (player.State != PworldPlayerState.PpsRobot)
                people++;
        }
        return people;
    }
}
