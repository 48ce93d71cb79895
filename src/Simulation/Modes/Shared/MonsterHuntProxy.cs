using Protocol;

namespace CSCommon.Stage;

/// <summary>Troops of the player against monsters. What counts is the damage until the last has fallen or the time is up.</summary>
public abstract class MonsterHuntProxy<TConfig>(GameFacade facade) : BattleModeProxy<TConfig>(facade)
    where TConfig : class, IHuntConfig
{
    private WildMonsterSpawnerProxy _monsterSpawner = null!;

    public override long Power => Current?.Power ?? 0;
    public override int RobotId => Current?.RobotId ?? 0;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    protected int DungeonId { get; private set; }
    protected long Damage { get; private set; }

    public override void Start()
    {
        base.Start();
        _monsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        DungeonId = 0;
        Damage = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => DungeonId = msgBody.Req?.DefId ?? 0;

    protected override void CreateTroops()
    {
        CreateHunters();
        _monsterSpawner.AddMonsterGroup(Current!.MonsterGroups);
    }

    protected abstract void CreateHunters();

    /// <summary>All line-ups of the player: he steers the first, the others play by themselves.</summary>
    /// <param name="soldiers">Of each hero, by line-up; the list starts again where it ends.</param>
    protected void CreateLineups(int[]? soldiers)
    {
        StageProxy.CreatePlayer(SoldiersOf(0), false, false);
        if (TroopsProxy.Manager.Troops is [var first, ..])
            LineupCreated(first, 0);
        if (StageProxy.CsPlayers is not [var player, ..])
            return;
        for (int i = 1; i < player.Info?.Formation.Count; i++)
            LineupCreated(CreateHelper(player, i, SoldiersOf(i)), i);

        int SoldiersOf(int lineup) => soldiers is { Length: > 0 } ? soldiers[lineup % soldiers.Length] : 0;
    }

    protected virtual void LineupCreated(TroopData troop, int lineup)
    {
    }

    private TroopData CreateHelper(CsPworldPlayer player, int lineup, int soldiers)
    {
        var helper = new CsPworldPlayer(player) { Uin = StageProxy.AllocMemoryId() };
        int points = int.Max(MapProxy.Manager.Current.SpawnPoint?.Length ?? 0, 1);
        fix3 position = StageProxy.SpawnPointAt(lineup % points);
        TroopData troop = StageProxy.CreatePlayer(
            helper, position, StageProxy.FacingCentre(position), Config.BlueCamp, soldiers, lineup, oneHero: false);
        // A player who is away has no troop that waits for him.
        if (!troop.IsAutomatic)
            TroopsProxy.SwitchAutoState(troop);
        return troop;
    }

    protected void AddDamage(int damage)
    {
        Damage += damage;
        HostLuaBridge.UpdateDamage(Damage);
    }

    /// <summary>A player alone watches the next of his line-ups. Whether he watches other players is the scripts' choice.</summary>
    public override void TroopDie(TroopData troop)
    {
        TroopData? next = TroopsProxy.Manager.Troops.Find(static each => each.FightsOn);
        if (next == null)
            GameOver(false);
        else if (troop.IsObserved && StageProxy.CsPlayers is [_])
            TroopsProxy.SetObservedTroop(next);
    }

    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        CsPlayerState state = list.Add();
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
            troop.FillState(state);
    }
}
