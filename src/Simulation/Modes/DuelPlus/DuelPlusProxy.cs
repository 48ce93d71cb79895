using Protocol;

namespace CSCommon.DuelPlus;

/// <summary>Two participants with all their line-ups at once.</summary>
public class DuelPlusProxy(GameFacade facade) : AutoBattleProxy<DuelPlusProxy.DuelConfig>(facade)
{
    private const int SeasonMiscRow = 252;
    private const int MiscRow = 253;

    private FightProxy _fightProxy = null!;
    private CsPworldLeaveDuel _csDuel = new();

    public sealed record DuelConfig(fix Time, int MapId, int InitialSoldiers, int CameraSize) : IBattleConfig;

    public int CameraSize => Current?.CameraSize ?? 0;

    /// <summary>The setting that battles of several troops a side share; seasons have their own.</summary>
    public static DuelConfig CreateConfig(int season)
    {
        int row = season == 0 ? MiscRow : SeasonMiscRow;
        MiscConfig.Get(row, 0, out fix time);
        MiscConfig.Get(row, 1, out int mapId);
        MiscConfig.Get(row, 2, out int initialSoldiers);
        MiscConfig.Get(row, 3, out int cameraSize);
        return new(time, mapId, initialSoldiers, cameraSize);
    }

    public static bool IsAllDie(List<TroopData> troops)
    {
        foreach (TroopData troop in troops)
        {
            if (!troop.IsDead)
                return false;
        }
        return true;
    }

    public override void Start()
    {
        base.Start();
        _fightProxy = RetrieveProxy<FightProxy>();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _csDuel = new();

    protected override DuelConfig FindConfig() => CreateConfig(1);

    protected override void CreateTroops()
    {
        OrderParticipants();
        int soldiers = Current!.InitialSoldiers;
        CreateLineups(MyTroops, 0, Config.BlueCamp, soldiers, 0, NorthwardRotation);
        CreateLineups(EnemyTroops, 1, Config.RedCamp, soldiers, FirstEnemySpawnPoint, SouthwardRotation);
        _fightProxy.Recorder.AddLocalRecorder();
    }

    /// <summary>The fallen stay on their side's list here: the result's state is that of the last line-up.</summary>
    public override void TroopDie(TroopData troop)
    {
        bool mine = troop.Camp == Config.BlueCamp;
        if (IsAllDie(mine ? MyTroops : EnemyTroops))
            GameOver(!mine);
    }

    /// <summary>Nobody wins by the clock.</summary>
    public override void TimeUp() => GameOver(!StageProxy.IsMyPlayerFirst);

    /// <summary>Each of two people is told his own result.</summary>
    protected override void GameOver(bool isWin)
    {
        _csDuel.IsWin = isWin == StageProxy.IsMyPlayerFirst;
        StageProxy.GameOver(_csDuel);
    }
}
