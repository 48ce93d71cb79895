using Protocol;

namespace CSCommon.TowerDefenceRoom;

/// <summary>
/// What the server last told of the room in which tower defence is played. In a shared room players also see each other
/// walk by day: everybody reports his hero's place, and the server hands it on.
/// </summary>
public class TowerDefenceRoomProxy(GameFacade facade) : Proxy(facade)
{
    private const float ReportInterval = 0.5f;
    private const int PositionScale = 100;
    private const int NewcomerCamp = 1;

    /// <summary>The squared distance that a hero may stray from its reported place.</summary>
    private static readonly fix NearSquared = fix.FromRaw(429496735);

    private CsPworldRoomInfo? _csPworldRoomInfo;

    /// <summary>What the server told while a shared night ran, or the player's own room while he watches a night of another.</summary>
    private CsPworldRoomInfo? _news;
    private StageProxy _stageProxy = null!;
    private RoleProxy _roleProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private MapProxy _mapProxy = null!;
    private uint _syncPosTimerId;

    /// <summary>Zero when nothing was reported yet.</summary>
    private fix3 _lastPos;

    /// <summary>Stays from battle to battle.</summary>
    public CsPworldRoomInfo? RoomInfo => _csPworldRoomInfo;

    private uint MyUin => GameState.Manager.Uin;

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _mapProxy = RetrieveProxy<MapProxy>();
        RegisterMessage(CsPworldRoomInfo.Descriptor, CsMsgType.MsgPworldRoomInfo, message =>
        {
            if (BattleSize.CanBePlayed((CsPworldRoomInfo)message))
                OnPworldRoomInfo(message);
        });
    }

    public override void Clear()
    {
        StopReports();
        _csPworldRoomInfo = _news ?? _csPworldRoomInfo;
        _news = null;
    }

    /// <summary>Takes the room as it is, and does nothing that its members asked for.</summary>
    public void SetRoomInfo(CsPworldRoomInfo? room)
    {
        _news = LogicFrame.IsWatched ? _news ?? _csPworldRoomInfo : null;
        _csPworldRoomInfo = room;
        if (_stageProxy.IsInStage)
            _stageProxy.TowerDefenceProxy.OnPworldRoomInfo(room);
    }

    public void OnPworldRoomInfo(IMessage? message)
    {
        // The others hear of it in another frame. A night that they play too goes on with the room that it began with.
        if (_stageProxy.IsInStage && (_stageProxy.IsShared || LogicFrame.IsWatched))
        {
            _news = message as CsPworldRoomInfo;
            return;
        }
        SetRoomInfo(message as CsPworldRoomInfo);
        if (!_stageProxy.IsInStage || _csPworldRoomInfo is not { } room || ReadRequest(room) is not { } request)
            return;
        if (room.Op == CsPworldRoomInfoOp.RoomInfoAct && _stageProxy.IsPVPTowerDefence && request.Req.ReqType == CsPworldRoomReqType.RoomEnter)
            AddNewcomer(request.Uin);
        SyncRolePos(room);
    }

    /// <summary>In the morning what was told by night holds, and who joined meanwhile appears.</summary>
    public void EndNight()
    {
        if (_news is not { } news || LogicFrame.IsWatched)
            return;
        SetRoomInfo(news);
        foreach (CsPworldRoomOne member in news.Rooms)
        {
            if (!_stageProxy.TroopInfos.ContainsKey(member.Uin))
                AddNewcomer(member.Uin);
        }
    }

    /// <summary>The request that made the server tell of the room; none when it names none.</summary>
    private static CsPworldRoomReqInfo? ReadRequest(CsPworldRoomInfo room)
    {
        try
        {
            return CsPworldRoomReqInfo.Parser.ParseFrom(room.ReqData) is { Req: not null } request ? request : null;
        }
        catch (InvalidProtocolBufferException e)
        {
            Log.Warning("The room's request can't be read: " + e.Message);
            return null;
        }
    }

    // Somebody joined the room while the battle runs.
    private void AddNewcomer(uint uin)
    {
        if (uin == MyUin || _mapProxy.Manager.Current == null || _troopsProxy.Manager.GetTroopData(uin) != null
            || GetRoomOne(uin)?.Player is not { } player)
        {
            return;
        }
        int points = _mapProxy.Manager.Current.SpawnPoint?.Length ?? 0;
        fix3 position = _stageProxy.SpawnPointAt(points == 0 ? 0 : GetRoomIndex(uin) % points);
        _stageProxy.TowerDefenceProxy.AddPlayer(player, position, NewcomerCamp, 0, true);
    }

    /// <summary>Moves another player's hero to where that player reported it.</summary>
    public void SyncRolePos(CsPworldRoomInfo room)
    {
        if (!_stageProxy.IsTowerDefence || (!_stageProxy.IsPVPTowerDefence && !_stageProxy.IsNight))
            return;
        if (ReadRequest(room) is not { } request || request.Req.ReqType is not (CsPworldRoomReqType.RoomPos or CsPworldRoomReqType.RoomNextPos)
            || request.Uin == MyUin || _troopsProxy.Manager.GetTroopData(request.Uin)?.MainLeader is not { } leader)
        {
            return;
        }
        CsPworldRoomPos pos = request.Req.Pos ?? new();
        // Single precision, as every client reads it.
        var target = new fix3((float)pos.PosX / PositionScale, leader.Position.y, (float)pos.PosY / PositionScale);
        if ((target - leader.Position).fastLengthSquared > NearSquared)
            _roleProxy.MoveRole(leader, target, null);
        else
            _roleProxy.StopMove(leader, false);
    }

    /// <summary>In a shared room the own hero's place is reported by day.</summary>
    public void UpdateSyncPosState()
    {
        if (!_stageProxy.IsPVPTowerDefence)
            return;
        StopReports();
        if (!_stageProxy.IsNight)
            _syncPosTimerId = Scheduler.Instance.RepeatCallForever(ReportInterval, Report);
    }

    private void StopReports()
    {
        if (_syncPosTimerId != 0)
            Scheduler.Instance.CancelCallback(_syncPosTimerId);
        _syncPosTimerId = 0;
        _lastPos = fix3.zero;
    }

    private void Report(float elapsed) => ReqSyncRolePos();

    public void ReqSyncRolePos()
    {
        if (!_stageProxy.IsTowerDefence || _stageProxy.DungeonType == CsPworldType.PworldtypeNewPve || _stageProxy.IsNight
            || _troopsProxy.Manager.MyTroop?.MainLeader is not { } leader)
        {
            return;
        }
        fix3 position = leader.Position;
        if (_lastPos != fix3.zero && (position - _lastPos).fastLengthSquared <= NearSquared)
            return;
        _lastPos = position;
        SendMessage(MNetwork.NetChannel.Game, CsMsgType.MsgPworldRoomReq, new CsPworldRoomReq
        {
            ReqType = CsPworldRoomReqType.RoomPos,
            Pos = new() { PosX = fix.FloorToInt(position.x * PositionScale), PosY = fix.FloorToInt(position.z * PositionScale) },
        });
    }

    public CsPworldRoomOne? GetRoomOne(uint uin)
    {
        foreach (CsPworldRoomOne member in _csPworldRoomInfo?.Rooms ?? [])
        {
            if (member.Uin == uin)
                return member;
        }
        return null;
    }

    /// <summary>A member's place in the room; 0 also for strangers.</summary>
    public int GetRoomIndex(uint uin)
    {
        for (int i = 0; i < (_csPworldRoomInfo?.Rooms.Count ?? 0); i++)
        {
            if (_csPworldRoomInfo!.Rooms[i].Uin == uin)
                return i;
        }
        return 0;
    }

    public List<CsPworldPlayer> GetRoomPlayers()
    {
        List<CsPworldPlayer> players = [];
        foreach (CsPworldRoomOne member in _csPworldRoomInfo?.Rooms ?? [])
        {
            if (member.Player != null)
                players.Add(member.Player);
        }
        return players;
    }

    /// <summary>What a member has built on a slot.</summary>
    public CsPworldBuildOne? GetBuildInfo(uint uin, int slotId) => GetAllBuildInfo(uin).Find(build => build.SlotId == slotId);

    /// <summary>A member's unit of a kind.</summary>
    public CsPworldBuildOne? GetBuildInfoByCheckId(uint uin, int checkId) => GetAllBuildInfo(uin).Find(build => build.CheckId == checkId);

    public List<CsPworldBuildOne> GetAllBuildInfo(uint uin)
    {
        List<CsPworldBuildOne> builds = [];
        foreach (CsPworldRoomOne member in _csPworldRoomInfo?.Rooms ?? [])
        {
            if (member.Uin == uin)
                builds.AddRange(member.Builds);
        }
        return builds;
    }

    /// <summary>How many of an item the local player has.</summary>
    public long GetRoomItemCount(int itemId)
    {
        foreach (CsItemShow item in GetRoomOne(MyUin)?.Items ?? [])
        {
            if (item.DefId == itemId)
                return item.Num;
        }
        return 0;
    }

    public long GetItemNum(int itemId) => GetRoomItemCount(itemId);

    public fix3 GetPlayerPos(uint uin) =>
        ReadPlace(uin) is [var x, var z, _] ? new fix3(x, fix.Zero, z) : fix3.zero;

    public fix GetPlayerRotation(uint uin) => ReadPlace(uin) is [_, _, var rotation] ? rotation : fix.Zero;

    /// <summary>x, z and rotation as a member's client has left them, in hundredths.</summary>
    private fix[]? ReadPlace(uint uin)
    {
        foreach (CsPworldRoomOne member in _csPworldRoomInfo?.Rooms ?? [])
        {
            if (member.Uin != uin || member.CltData.Split(',') is not { Length: 3 } parts)
                continue;
            return Array.ConvertAll(parts, part =>
            {
                StringUtils.Parse(part, out int value);
                return (fix)value / PositionScale;
            });
        }
        return null;
    }

    /// <summary>How much of an item a player's units will yield at the end of a fight.</summary>
    /// <param name="uin">0 for the local player.</param>
    public int PreviewFightReward(uint uin, TowerDefenceCostId costId)
    {
        TowerDefenceManager tables = _stageProxy.TowerDefenceProxy.Manager;
        int sum = 0;
        foreach (CsPworldBuildOne build in GetRoomOne(uin == 0 ? MyUin : uin)?.Builds ?? [])
        {
            foreach (fix2 item in tables.GetTowerDefenceLevelDef(build.CheckId, build.Level)?.EndItem ?? [])
            {
                if (fix.FloorToInt(item.x) == (int)costId)
                    sum += fix.FloorToInt(item.y);
            }
        }
        return sum;
    }
}
