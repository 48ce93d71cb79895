using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// The shape of the battles that play themselves: two sides, and every troop fights the nearest of the other side.
/// A mode names its row, its troops and its result.
/// </summary>
public abstract class AutoBattleProxy<TConfig>(GameFacade facade) : BattleModeProxy<TConfig>(facade)
    where TConfig : class, IBattleConfig
{
    protected const int FirstEnemySpawnPoint = 3;

    /// <summary>Frames between the end of a round and the next.</summary>
    private const int WaitFrames = 10;

    protected static readonly fix NorthwardRotation = fix.PiOver2;
    protected static readonly fix SouthwardRotation = -fix.PiOver2;

    private readonly ObjectPool<PvpTroopAI> _troopAIList = new();
    private FightProxy _fightProxy = null!;
    private int _framesToNextRound;

    /// <summary>The troops stand ready for a fight that hasn't begun.</summary>
    private bool _isNewFight;

    protected TroopsAIProxy TroopsAIProxy { get; private set; } = null!;
    protected BuffProxy BuffProxy { get; private set; } = null!;

    /// <summary>The first participant's: the local player's, unless two people take part.</summary>
    protected List<TroopData> MyTroops { get; } = [];
    protected List<TroopData> EnemyTroops { get; } = [];

    /// <summary>Decides battles of one troop a side: when both have fallen, the battle is lost.</summary>
    protected bool MyTroopLives => MyTroops is [{ IsDead: false }, ..];

    public override void Start()
    {
        base.Start();
        TroopsAIProxy = RetrieveProxy<TroopsAIProxy>();
        BuffProxy = RetrieveProxy<BuffProxy>();
        _fightProxy = RetrieveProxy<FightProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        MyTroops.Clear();
        EnemyTroops.Clear();
        _troopAIList.Reset();
        _framesToNextRound = 0;
        _isNewFight = false;
    }

    /// <summary>Everyone looks for targets among the other side, as long as it has any.</summary>
    protected override void EnableAi()
    {
        if (MyTroops.Count == 0 || EnemyTroops.Count == 0)
            Log.Error($"{Name}: a battle needs two sides");
        _troopAIList.Clear();
        foreach (TroopData troop in MyTroops)
            _troopAIList.Add().Init(this, troop, EnemyTroops);
        foreach (TroopData troop in EnemyTroops)
            _troopAIList.Add().Init(this, troop, MyTroops);
        _isNewFight = true;
    }

    /// <summary>Who meets a stored line-up comes first. Two people see one battle: both machines keep the server's order.</summary>
    protected void OrderParticipants()
    {
        if (LogicFrame.IsLocalMode)
            StageProxy.PutMyPlayerFirst();
    }

    /// <summary>The participants' first line-ups against each other.</summary>
    protected void CreateOpponents()
    {
        OrderParticipants();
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

    /// <summary>How many line-ups a participant has.</summary>
    protected int LineupCount(int participant) =>
        participant < StageProxy.CsPlayers?.Count ? StageProxy.CsPlayers[participant].Info?.Formation.Count ?? 0 : 0;

    /// <summary>One line-up of a participant; the first one's are blue and in the south, the second one's red and in the north.</summary>
    protected TroopData CreateLineup(int participant, int lineup) => StageProxy.CreatePlayer(
        StageProxy.CsPlayers![participant], StageProxy.SpawnPointAt(participant), participant == 0 ? NorthwardRotation : SouthwardRotation,
        participant == 0 ? Config.BlueCamp : Config.RedCamp, StageProxy.InitialSoldiers, lineup, oneHero: false);

    /// <summary>All line-ups of a participant; spawn points are counted from the given one.</summary>
    protected void CreateLineups(List<TroopData> side, int participant, int camp, int soldiers, int firstSpawnPoint, fix rotation)
    {
        if (participant < StageProxy.CsPlayers?.Count)
            StageProxy.CreateAllFormationsForPlayer(side, StageProxy.CsPlayers[participant], camp, soldiers, firstSpawnPoint, rotation);
    }

    /// <summary>A robot by its row; none when the tables lack it.</summary>
    protected TroopData? CreateRobot(
        RobotNameData robotName, int camp, int robotId, long power, int spawnPoint, fix rotation, int soldiers, int robotIndex = 0)
    {
        if (TroopsAIProxy.Manager.GetRobotConfig(robotId) is not { } robot)
            return null;
        return StageProxy.CreateRobot(
            StageProxy.AllocMemoryId(), robotName, camp, robot, robotIndex, power, StageProxy.SpawnPointAt(spawnPoint), rotation, soldiers,
            null);
    }

    /// <summary>A robot for each of the row's, on the points after the player's.</summary>
    protected void CreateRobots(RobotNameData robotName, IReadOnlyList<int>? robotIds, IReadOnlyList<long>? powers, int soldiers)
    {
        for (int i = 0; i < robotIds?.Count; i++)
        {
            TroopData? troop = CreateRobot(
                robotName, Config.RedCamp, robotIds[i], PowerAt(powers, i), EnemySpawnPoint(i), SouthwardRotation, soldiers);
            if (troop != null)
                EnemyTroops.Add(troop);
        }
    }

    /// <summary>Where a row names fewer powers than robots, the last one is that of all others.</summary>
    protected static long PowerAt(IReadOnlyList<long>? powers, int place) =>
        powers is { Count: > 0 } ? powers[int.Min(place, powers.Count - 1)] : 0;

    /// <summary>The place of an opponent's troop where each side has several: they follow the player's.</summary>
    protected int EnemySpawnPoint(int troop) =>
        (troop + FirstEnemySpawnPoint) % int.Max(MapProxy.Manager.Current.SpawnPoint?.Length ?? 0, 1);

    /// <summary>Takes a troop out of its last fight and puts it in its place. It keeps its wounds and its anger.</summary>
    protected void RecoveryState(TroopData troop, fix3 position, fix rotation)
    {
        BuffProxy.RemoveBuff(troop);
        TroopsProxy.StopMove(troop);
        TroopsProxy.ExitFightState(troop);
        _fightProxy.StopFight(null);
        Place(troop, position, rotation);
    }

    protected void RemoveBuffs(List<TroopData> side)
    {
        foreach (TroopData troop in side)
            BuffProxy.RemoveBuff(troop);
    }

    protected void Place(TroopData troop, fix3 position, fix rotation)
    {
        troop.Position = position;
        troop.Rotation = rotation;
        GroupAdapterProxy.SyncPositionAndRotation(troop);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || !IsEnabled)
            return;
        if (_isNewFight)
            CountTheDead();
        if (GameState.IsFinished)
            return;
        if (_framesToNextRound == 0)
            Fight(deltaTime);
        else if (--_framesToNextRound == 0)
            ChangeRound();
    }

    // Who still fought its last skill dies now, and with it the round may end otherwise.
    private void ChangeRound()
    {
        _fightProxy.StopFight(null);
        if (_framesToNextRound == 0 && !GameState.IsFinished)
            EnterNextRound();
    }

    // Nobody reports the death of a troop that came without a living hero. Where no opponent came there is nothing to win.
    private void CountTheDead()
    {
        _isNewFight = false;
        if (MyTroops.Count == 0 || EnemyTroops.Count == 0)
        {
            GameOver(false);
            return;
        }
        foreach (TroopData troop in (TroopData[])[.. MyTroops, .. EnemyTroops])
        {
            if (troop.IsDead && !GameState.IsFinished && _framesToNextRound == 0)
                TroopDie(troop);
        }
    }

    protected virtual void Fight(fix deltaTime)
    {
        foreach (PvpTroopAI ai in _troopAIList)
            ai.Update(deltaTime);
    }

    /// <summary>Nobody is steered until the next round starts.</summary>
    protected void WaitForNextRound() => _framesToNextRound = WaitFrames;

    protected virtual void EnterNextRound()
    {
    }

    /// <summary>Tells the scripts who meets in a round.</summary>
    protected void TellRoundStart(int round)
    {
        if (MyTroops.Count == 0 || EnemyTroops.Count == 0)
            return;
        if (StageProxy.IsMyPlayerFirst)
            HostLuaBridge.WaveStart(round, MyTroops[0].Id, EnemyTroops[0].Id);
        else
            HostLuaBridge.WaveStart(round, EnemyTroops[0].Id, MyTroops[0].Id);
    }

    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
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

    /// <summary>A side loses with its last troop.</summary>
    public override void TroopDie(TroopData troop)
    {
        bool mine = troop.Camp == Config.BlueCamp;
        List<TroopData> side = mine ? MyTroops : EnemyTroops;
        if (side.Remove(troop) && side.Count == 0)
            GameOver(!mine);
    }

    /// <summary>Ends the battle as lost; a replay is left as well.</summary>
    public void GiveUp()
    {
        if (!IsEnabled)
            return;
        if (LogicFrame.IsReplay)
            HostLuaBridge.QuitDungeon(0);
        if (!GameState.IsFinished)
            GameOver(!StageProxy.IsMyPlayerFirst);
    }
}
