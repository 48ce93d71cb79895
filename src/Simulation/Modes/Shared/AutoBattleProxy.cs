using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using CSCommon.TroopsAI;
using CSCommon.TroopsAI.Data;
using MVC.Patterns;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// The shape of the battles that play themselves: two sides, and every troop fights the nearest of the other side.
/// A mode names its row, its troops and its result.
/// </summary>
public abstract class AutoBattleProxy<TConfig>(GameFacade facade, string name) : Proxy(facade, name), IStage, IFightRecorder
    where TConfig : class, IBattleConfig
{
    protected const int FirstEnemySpawnPoint = 3;
    protected static readonly fix EastwardRotation = fix.PiOver2;
    protected static readonly fix WestwardRotation = -fix.PiOver2;

    private readonly ObjectPool<PvpTroopAI> _troopAIList = new();

    protected MapProxy MapProxy { get; private set; } = null!;
    protected GroupAdapterProxy GroupAdapterProxy { get; private set; } = null!;
    protected TroopsProxy TroopsProxy { get; private set; } = null!;
    protected StageProxy StageProxy { get; private set; } = null!;
    protected TroopsAIProxy TroopsAIProxy { get; private set; } = null!;

    /// <summary>The row of the running battle.</summary>
    public TConfig? Current { get; private set; }

    public bool IsEnabled => Current != null;

    public virtual bool KeepsStatistics => true;
    public virtual bool ReportsHeroDeaths => false;
    public virtual long Power => 0;

    /// <summary>Players' troops keep to the duel AI here.</summary>
    public int RobotId => 0;

    protected List<TroopData> MyTroops { get; } = [];
    protected List<TroopData> EnemyTroops { get; } = [];

    /// <summary>Decides battles of one troop a side: when both have fallen, the battle is lost.</summary>
    protected bool MyTroopLives => MyTroops is [{ IsDead: false }, ..];

    public override void Start()
    {
        MapProxy = RetrieveProxy<MapProxy>();
        GroupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        TroopsProxy = RetrieveProxy<TroopsProxy>();
        StageProxy = RetrieveProxy<StageProxy>();
        TroopsAIProxy = RetrieveProxy<TroopsAIProxy>();
    }

    public override void Clear()
    {
        MyTroops.Clear();
        EnemyTroops.Clear();
        _troopAIList.Reset();
        Current = null;
    }

    public abstract void MsgPWorldEnterRes(CsPworldEnterRes msgBody);

    /// <summary>The battle's row; none when the tables lack what it needs.</summary>
    protected abstract TConfig? FindConfig();

    /// <summary>What the log says when the mode is entered a second time.</summary>
    protected virtual string ReentryText => "请先退出当前竞技场";

    protected virtual fix TimeLimit(TConfig config) => config.Time;

    public void EnterStage(ref fix stageTime)
    {
        stageTime = fix.Zero;
        if (Current != null)
        {
            stageTime = TimeLimit(Current);
            Log.Info(ReentryText);
            return;
        }
        Current = FindConfig();
        if (Current == null)
            return;
        stageTime = TimeLimit(Current);
        MapProxy.EnterScene(Current.MapId);
    }

    public void InitStage()
    {
        GroupAdapterProxy.UpdateMapSize(MapProxy.Manager.Current.Size);
        CreateTroops();
        if (MyTroops.Count == 0 || EnemyTroops.Count == 0)
            Log.Error($"{Name}: a battle needs two sides");
        EnableAi();
        TroopsCreated();
    }

    /// <summary>Fills both sides.</summary>
    protected abstract void CreateTroops();

    protected virtual void TroopsCreated() => HostLuaBridge.CreateAllTroopsDone(null);

    /// <summary>Everyone looks for targets among the other side, as long as it has any.</summary>
    protected void EnableAi()
    {
        _troopAIList.Clear();
        foreach (TroopData troop in MyTroops)
            _troopAIList.Add().Init(this, troop, EnemyTroops);
        foreach (TroopData troop in EnemyTroops)
            _troopAIList.Add().Init(this, troop, MyTroops);
    }

    /// <summary>The participants' first line-ups against each other, the local player's first.</summary>
    protected void CreateOpponents()
    {
        StageProxy.PutMyPlayerFirst();
        StageProxy.CreatePlayer(StageProxy.InitialSoldiers, false, false);
    }

    /// <summary>The first two troops of the battle are the sides; an opponent who is no robot changes to the red camp.</summary>
    protected void TakeSides()
    {
        List<TroopData> troops = TroopsProxy.Manager.Troops;
        if (troops.Count < 2)
            return;
        MyTroops.Add(troops[0]);
        EnemyTroops.Add(troops[1]);
        if (troops[1].IsRobot)
            return;
        troops[1].Camp = Config.RedCamp;
        DispatchEvent(MEventType.UpdateTroopCamp, troops[1]);
    }

    /// <summary>All line-ups of a participant; spawn points are counted from the given one.</summary>
    protected void CreateLineups(List<TroopData> side, int participant, int camp, int soldiers, int firstSpawnPoint, fix rotation)
    {
        if (participant < StageProxy.CsPlayers?.Count)
            StageProxy.CreateAllFormationsForPlayer(side, StageProxy.CsPlayers[participant], camp, soldiers, firstSpawnPoint, rotation);
    }

    /// <summary>A robot by its row; none when the tables lack it.</summary>
    protected TroopData? CreateRobot(RobotNameData robotName, int camp, int robotId, long power, int spawnPoint, fix rotation, int soldiers)
    {
        if (TroopsAIProxy.Manager.GetRobotConfig(robotId) is not { } robot)
            return null;
        return StageProxy.CreateRobot(
            StageProxy.AllocMemoryId(), robotName, camp, robot, 0, power, StageProxy.SpawnPointAt(spawnPoint), rotation, soldiers, null);
    }

    /// <summary>A robot for each of the row's, on the points after the player's.</summary>
    protected void CreateRobots(RobotNameData robotName, IReadOnlyList<int>? robotIds, IReadOnlyList<long>? powers, int soldiers)
    {
        int points = int.Max(MapProxy.Manager.Current.SpawnPoint?.Length ?? 0, 1);
        for (int i = 0; i < robotIds?.Count; i++)
        {
            long power = i < powers?.Count ? powers[i] : 0;
            TroopData? troop = CreateRobot(
                robotName, Config.RedCamp, robotIds[i], power, (i + FirstEnemySpawnPoint) % points, WestwardRotation, soldiers);
            if (troop != null)
                EnemyTroops.Add(troop);
        }
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (!GameState.IsFinished && IsEnabled)
            Fight(deltaTime);
    }

    protected virtual void Fight(fix deltaTime)
    {
        foreach (PvpTroopAI ai in _troopAIList)
            ai.Update(deltaTime);
    }

    public void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        FillSide(MyTroops, list.Add());
        FillSide(EnemyTroops, list.Add());
    }

    // A side has one state; with several troops it is that of the last.
    private static void FillSide(List<TroopData> side, CsPlayerState state)
    {
        foreach (TroopData troop in side)
            troop.FillState(state);
    }

    public void KillTroop(TroopData attacker, TroopData target)
    {
    }

    /// <summary>A side loses with its last troop.</summary>
    public virtual void TroopDie(TroopData troop)
    {
        bool mine = troop.Camp == Config.BlueCamp;
        List<TroopData> side = mine ? MyTroops : EnemyTroops;
        if (side.Remove(troop) && side.Count == 0)
            GameOver(!mine);
    }

    public virtual void TimeUp() => GameOver(false);

    protected abstract void GameOver(bool isWin);

    public void ExitStage()
    {
        if (Current != null)
            MapProxy.ExitScene();
        Current = null;
    }

    public virtual void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
    }

    public virtual void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
    }

    public virtual void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
    }
}
