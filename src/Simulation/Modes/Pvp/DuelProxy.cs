/*
 * Runs a duel between the first two troops, each steered by its own AI. EnterStage reads the time
 * and map and enters the scene, InitStage creates the troops and pairs them with their AIs, and
 * EnterFrame updates these until the game is finished. A troop's death or the end of the time
 * leads to GameOver, which sends the leave message that the enter message prepared. A config that
 * is not null marks the duel as running.
 */
using CSCommon.Troops.Data;
using CSCommon.TroopsAI;
using MVC.Patterns;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Duel;

/// <summary>Two participants with a troop each; who loses it, or the time, loses the duel.</summary>
public class DuelProxy(GameFacade facade) : Proxy(facade, nameof(DuelProxy)), IStage
{
    /// <summary>
    /// The row whose column 0 holds the duel's time and column 1 its map id.
    /// </summary>
    private const int MiscRow = 175;

    private readonly ObjectPool<PvpTroopAI> _troopAIList = new();
    private MapProxy _mapProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private StageProxy _stageProxy = null!;
    private TroopData? _myTroop;
    private TroopData? _enemyTroop;
    private CsPworldLeaveDuel _csDuel = new();
    private DuelConfig? _config;

    public sealed record DuelConfig(fix Time, int MapId);

    public bool IsEnabled => _config != null;
    public long Power => 0;
    public int RobotId => 0;

    public override void Start()
    {
        _mapProxy = RetrieveProxy<MapProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
    }

    public override void Clear()
    {
        if (_config == null)
            return;
        _myTroop = _enemyTroop = null;
        _troopAIList.Clear();
        _config = null;
    }

    /// <summary>
    /// A new message for each battle, so no earlier result is carried over.
    /// </summary>
    public void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _csDuel = new();

    public void EnterStage(ref fix stageTime)
    {
        // A second entry keeps the running duel: it returns that duel's time and does not enter a
        // scene again.
        if (_config != null)
        {
            stageTime = _config.Time;
            Log.Info("请先退出当前竞技场");
            return;
        }
        MiscConfig.Get(MiscRow, 0, out fix time);
        MiscConfig.Get(MiscRow, 1, out int mapId);
        _config = new(time, mapId);
        stageTime = time;
        _mapProxy.EnterScene(mapId);
    }

    public void InitStage()
    {
        _groupAdapterProxy.UpdateMapSize(_mapProxy.Manager.Current.Size);
        // Must precede CreatePlayer, because below the first troop is taken as the player's own
        // and the second as the enemy.
        _stageProxy.PutMyPlayerFirst();
        _stageProxy.CreatePlayer(_stageProxy.InitialSoldiers, false, false);
        List<TroopData> troops = _troopsProxy.Manager.Troops;
        if (troops.Count < 2)
        {
            Log.Error("A duel needs two participants");
            return;
        }
        _myTroop = troops[0];
        _enemyTroop = troops[1];
        // The camp changes after the troop was created, so the event has to tell listeners about
        // it.
        _enemyTroop.Camp = Config.RedCamp;
        DispatchEvent(MEventType.UpdateTroopCamp, _enemyTroop);
        // Each AI gets its own troop first and the opponent second, hence the swapped arguments.
        _troopAIList.Add().Init(this, _myTroop, _enemyTroop);
        _troopAIList.Add().Init(this, _enemyTroop, _myTroop);
        HostLuaBridge.CreateAllTroopsDone(null);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || _config == null)
            return;
        for (int i = 0; i < _troopAIList.Count; i++)
            _troopAIList[i].Update(deltaTime);
    }

    public void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        // The own troop's state goes first; a troop that is not set adds no entry.
        _myTroop?.FillState(list.Add());
        _enemyTroop?.FillState(list.Add());
    }

    /// <summary>
    /// Nothing to do for a kill, as TroopDie decides the duel.
    /// </summary>
    public void KillTroop(TroopData attacker, TroopData target)
    {
    }

    /// <summary>
    /// Won only if the own troop exists and still lives when a troop dies.
    /// </summary>
    public void TroopDie(TroopData troop) => GameOver(_myTroop is { IsDead: false });

    /// <summary>
    /// Running out of time counts as lost, whatever state the enemy is in.
    /// </summary>
    public void TimeUp() => GameOver(false);

    private void GameOver(bool isWin)
    {
        _csDuel.IsWin = isWin;
        _stageProxy.GameOver(_csDuel);
    }

    public void ExitStage()
    {
        // The scene is left only if EnterStage entered one.
        if (_config != null)
            _mapProxy.ExitScene();
        _config = null;
    }
}
