/*
 * Runs a floor of the season's tower as an automatic battle. The entry message stores the floor's
 * id and begins a new report, FindConfig turns the id into the floor's data, CreateTroops sets up
 * both sides, and GameOver sends the report with the result.
 */
using CSCommon.SeasonTower.Data;
using Protocol;

namespace CSCommon.SeasonTower;

/// <summary>One floor of the season's tower: all line-ups of the player against its robots.</summary>
public class SeasonTowerProxy(GameFacade facade) : AutoBattleProxy<SeasonTowerData>(facade)
{
    private int _dungeonId;
    private SeasonTowerManager? _manager;
    private FightProxy _fightProxy = null!;
    private DuelPlusProxy.DuelConfig? _config;
    private CsPworldLeaveSeasonChapter _csTower = new();

    public SeasonTowerManager Manager => _manager ??= new();
    public int CameraSize => _config?.CameraSize ?? 0;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    public override void Start()
    {
        base.Start();
        _fightProxy = RetrieveProxy<FightProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        // From here until the next FindConfig the camera size reads 0.
        _config = null;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _dungeonId = msgBody.Req?.DefId ?? 0;
        _csTower = new();
    }

    protected override SeasonTowerData? FindConfig()
    {
        // The duel configuration is made along with the floor's data, and must exist before
        // CreateTroops, which reads it without a null check.
        _config = DuelPlusProxy.CreateConfig(1);
        return Manager.GetTowerConfig(_dungeonId);
    }

    protected override void CreateTroops()
    {
        CreateLineups(MyTroops, 0, Config.BlueCamp, _config!.InitialSoldiers, 0, NorthwardRotation);
        // Robot ids and powers come from the floor's row, while both sides take their initial
        // soldiers from the duel configuration.
        CreateRobots(StageProxy.AllocRobotName(), Current!.RobotId, Current.Power, _config.InitialSoldiers);
        _fightProxy.Recorder.AddLocalRecorder();
    }

    protected override void GameOver(bool isWin)
    {
        _csTower.IsWin = isWin;
        StageProxy.GameOver(_csTower);
    }
}
