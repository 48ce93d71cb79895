using System.Numerics;
using ClientOnly.SandTable.Data;
using Protocol;

namespace CSCommon.SandTable;

/// <summary>
/// The sand table is the map of the leagues' cities, outside battles. The game server says what happens on it; this module
/// keeps who is where, and tells the views.
/// </summary>
public partial class SandTableProxy(GameFacade facade) : Proxy(facade)
{
    public const int SceneId = 100000;

    /// <summary>More soldiers of a garrison aren't shown.</summary>
    public const int MaxNpcCount = 20;

    /// <summary>Of the camps; the first belongs to nobody.</summary>
    public static readonly Vector4[] Colors =
        [new Vector4(157, 167, 175, 255) / 255f, new Vector4(139, 87, 239, 255) / 255f, new Vector4(14, 204, 138, 255) / 255f, new Vector4(237, 96, 71, 255) / 255f];

    private MapProxy _mapProxy = null!;
    private RoleProxy _roleProxy = null!;
    private SandTableManager? _manager;

    public SandTableManager Manager => _manager ??= new();
    public bool IsEnabled { get; private set; }

    public static int CampOf(int leagueId) => leagueId % 10;

    /// <summary>A camp without a colour leaves the one there was.</summary>
    public static Vector4 ColorOf(int camp, Vector4 otherwise) => camp >= 0 && camp < Colors.Length ? Colors[camp] : otherwise;

    public override void Start()
    {
        RegisterMessage(CsSandboxRes.Descriptor, CsMsgType.MsgSandboxRes, MsgSandboxRes);
        _mapProxy = RetrieveProxy<MapProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
    }

    public void EnterStage()
    {
        if (IsEnabled)
            return;
        Presentation.CleanUpAssets();
        IsEnabled = true;
        _mapProxy.EnterScene(SceneId);
    }

    public void InitStage()
    {
    }

    public void ExitStage()
    {
        if (!IsEnabled)
            return;
        _mapProxy.ExitScene();
        // Also when there was no map to leave.
        Clear();
        MEventType.Clear();
        Presentation.CleanUpAssets();
    }

    public override void Clear()
    {
        if (!IsEnabled)
            return;
        IsEnabled = false;
        Scheduler.NeverPause.CancelCallback(AskNextPage);
        _leagues.Clear();
        _page = 0;
        Manager.Clear();
        _npcMemoryId = 0;
    }
}
