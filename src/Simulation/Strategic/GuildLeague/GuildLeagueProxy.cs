using CSCommon.GuildLeague.Data;
using Protocol;

namespace CSCommon.GuildLeague;

/// <summary>
/// The war of the guilds over builds on a map, outside battles. The game server says what happens; this module keeps who
/// owns what and who is where, and tells the views.
/// </summary>
public partial class GuildLeagueProxy(GameFacade facade) : Proxy(facade)
{
    /// <summary>Players who get their view in one drawn frame.</summary>
    private const int PlayersInAFrame = 15;

    private readonly Dictionary<int, Dictionary<uint, GuildPlayer>> _guildPlayers = [];
    private readonly Dictionary<int, CsClanWarSceneBuild> _myBuildsDic = [];
    private readonly Dictionary<int, CsClanWarSceneBuild> _buildsDic = [];
    private readonly Dictionary<int, List<int>> _guildBuildDic = [];
    private readonly Dictionary<int, CsClanWarClan> _guildDic = [];
    private readonly Dictionary<int, int> _guildIndexDic = [];
    private readonly List<CsClanWarSceneBuild> _tempBuilds = [];
    private readonly Queue<(int GuildId, CsClanWarPlayer Player)> _waitingPlayers = [];
    private GuildMapManager? _guildMapManager;

    /// <summary>An entry was answered, and nobody has left since.</summary>
    private bool _isEntered;

    /// <summary>The player's wishes to leave that the server hasn't answered, and those of them since which he has come back.</summary>
    private int _unansweredLeaves, _outdatedLeaves;

    /// <summary>The connection on which they went. Their answers are lost with it.</summary>
    private ISocketChannel? _answering;

    /// <summary>0 until the scripts have said who plays; till then all answers are ignored.</summary>
    public int MyGuildId { get; set; }
    public uint MyPlayerId { get; set; }

    /// <summary>Whether home builds may be attacked.</summary>
    public bool CanBattleCamp { get; private set; }

    public GuildMapManager GuildMapManager => _guildMapManager ??= new();
    public IReadOnlyDictionary<int, CsClanWarSceneBuild> MyBuildsDic => _myBuildsDic;
    public IReadOnlyDictionary<int, CsClanWarSceneBuild> BuildsDic => _buildsDic;
    public IReadOnlyDictionary<int, List<int>> GuildBuildDic => _guildBuildDic;

    public override void Start() => RegisterMessage(CsClanWarRes.Descriptor, CsMsgType.MsgClanWarRes, MsgClanWarRes);

    /// <summary>Shows the map; the scripts ask the server for what is on it.</summary>
    public void EnterGuildLeague()
    {
        ForgetLostAnswers();
        _outdatedLeaves = _unansweredLeaves;
        DispatchEvent(MEventType.EnterSceneGuildLeague);
    }

    /// <summary>The map goes when the server has answered.</summary>
    public void LeaveGuildLeague()
    {
        ForgetLostAnswers();
        _unansweredLeaves++;
        _outdatedLeaves = 0;
        Send(new() { Op = CsClanWarReq.Types.ClanWarReqOp.Leave });
    }

    private void ForgetLostAnswers()
    {
        // Until it is there nothing goes out on it.
        ISocketChannel? connection = MNetwork.Instance.IsConnected(MNetwork.NetChannel.Game) ? MNetwork.Instance.SocketOf(MNetwork.NetChannel.Game) : null;
        if (connection == _answering)
            return;
        _answering = connection;
        _unansweredLeaves = _outdatedLeaves = 0;
    }

    public void LookToMe() => DispatchEvent(MEventType.LookToMeGuildLeague);

    public void Send(CsClanWarReq request) => SendMessage(MNetwork.NetChannel.Game, CsMsgType.MsgClanWarReq, request);

    public TileData? GetTileDataById(int id) => GuildMapManager.GetTileDataById(id);

    /// <summary>The guild's colour; -1 without one.</summary>
    public int GetGuildIndex(int guildId) => _guildIndexDic.GetValueOrDefault(guildId, -1);

    public CsClanWarClan? GetGuildById(int guildId) => _guildDic.GetValueOrDefault(guildId);

    public GuildPlayer? GetGuildPlayer(int guildId, uint playerId) => _guildPlayers.GetValueOrDefault(guildId)?.GetValueOrDefault(playerId);

    public void MsgClanWarRes(IMessage message)
    {
        if (message is not CsClanWarRes response)
            return;
        CsClanWarReq.Types.ClanWarReqOp? op = response.Req?.Op;
        if (op == CsClanWarReq.Types.ClanWarReqOp.Leave)
        {
            ForgetLostAnswers();
            if (_unansweredLeaves > 0)
                _unansweredLeaves--;
            if (_outdatedLeaves > 0)
            {
                _outdatedLeaves--;
            }
            else if (MyGuildId != 0)
            {
                // Whatever the server says about it.
                Clear();
                DispatchEvent(MEventType.LeaveSceneGuildLeague);
            }
            return;
        }
        if (MyGuildId == 0 || response.Succ != CsErrorCode.ErrCodeSucc)
            return;
        switch (op)
        {
            case CsClanWarReq.Types.ClanWarReqOp.Sign:
                Log.Info("报名成功!");
                break;
            case CsClanWarReq.Types.ClanWarReqOp.Enter:
                _guildDic.Clear();
                _guildIndexDic.Clear();
                UpdateGuildLeagueWar(response.Enter?.Scene);
                // Also without news of the camps: a map that was there before the answer is drawn upon it.
                UpdateBattleCamp(response.Enter?.Show?.CanBattleCamp ?? CanBattleCamp);
                _isEntered = true;
                break;
            case CsClanWarReq.Types.ClanWarReqOp.Move when response.Req!.CheckOnly:
                break;
            case CsClanWarReq.Types.ClanWarReqOp.Move or CsClanWarReq.Types.ClanWarReqOp.Boost or CsClanWarReq.Types.ClanWarReqOp.Battle:
                UpdatePlayer(MyGuildId, MyPlayerId, response.Sync);
                break;
            case CsClanWarReq.Types.ClanWarReqOp.Broadcast when response.Broadcast is { } broadcast:
                // Before the answer to the entry nobody knows the guilds' colours, and the answer tells it all.
                if (broadcast.Event == CsClanWarBroadcast.Types.ClanWarBroadcastEvent.Sync && _isEntered)
                    UpdateGuildLeagueWar(broadcast.Scene);
                else if (broadcast is { Event: CsClanWarBroadcast.Types.ClanWarBroadcastEvent.Phase, Phase: not null })
                    UpdateBattleCamp(broadcast.Phase.CanBattleCamp);
                break;
            case CsClanWarReq.Types.ClanWarReqOp.ViewClan:
                UpdateGuildPlayers(response.Clan);
                break;
            case CsClanWarReq.Types.ClanWarReqOp.Show when response.Show != null:
                UpdateBattleCamp(response.Show.CanBattleCamp);
                break;
        }
    }

    public override void Clear()
    {
        CanBattleCamp = _isEntered = false;
        MyGuildId = 0;
        MyPlayerId = 0;
        _guildPlayers.Clear();
        _myBuildsDic.Clear();
        _buildsDic.Clear();
        _guildDic.Clear();
        _guildBuildDic.Clear();
        _tempBuilds.Clear();
        _guildIndexDic.Clear();
        _waitingPlayers.Clear();
        Scheduler.NeverPause.CancelCallback(ShowPlayers);
    }

    private void UpdateBattleCamp(bool canBattleCamp)
    {
        CanBattleCamp = canBattleCamp;
        DispatchEvent(MEventType.UpdateBattleCampGuildLeague);
    }
}
