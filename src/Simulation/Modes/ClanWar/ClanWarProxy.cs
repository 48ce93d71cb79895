using Protocol;

namespace CSCommon.Stage;

/// <summary>A round of a clan war: clans against each other on a ground that shrinks the faster the more troops are out for good.</summary>
public abstract class ClanWarProxy<TConfig>(GameFacade facade) : RevivalBattleProxy<TConfig>(facade)
    where TConfig : ClanWarData
{
    /// <summary>The tuning values of both rounds.</summary>
    protected const int ScoreMisc = 184;

    private const int KillScore = 3;

    private SafeAreaProxy _safeAreaProxy = null!;
    private int _scorePerTroop;

    /// <summary>The mean of the troops' powers.</summary>
    private long _power;

    public override long Power => _power;
    public override bool KeepsStatistics => false;

    /// <summary>Troops of all camps that are out for good: the safe area, which is the same for everybody, goes by them.</summary>
    protected int DeadPlayerCount { get; private set; }

    /// <summary>Their share.</summary>
    public fix NormalizedTime => (fix)DeadPlayerCount / StageProxy.TotalPlayer;

    public override fix SafeAreaProgress => NormalizedTime;

    public override void Start()
    {
        base.Start();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _power = 0;
        DeadPlayerCount = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        MiscConfig.Get(ScoreMisc, KillScore, out _scorePerTroop);
    }

    protected override void CreateTroops()
    {
        BoxProxy.SetSpawner(Current!.BoxSpawnerId);
        _safeAreaProxy.SetPoisonInfo(Current.Poison);
        StageProxy.CreatePlayer(Current.InitialSoldiers, true, false);
        List<TroopData> troops = TroopsProxy.Manager.Troops;
        foreach (TroopData troop in troops)
        {
            _power += troop.Power;
            TakeUsedRevivals(troop);
        }
        _power = troops.Count == 0 ? 0 : _power / troops.Count;
        StageProxy.CreateAsymmetricTeam();
        MonsterSpawner.AddMonsterGroup(Current.WildMonsterGroup);
        AddBuildings(Current.BuildingGroups);
    }

    /// <summary>A war goes on after a player has left it.</summary>
    private void TakeUsedRevivals(TroopData troop)
    {
        if (!StageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info))
            return;
        info.ReviveTimes = info.PlayerData?.Info?.ReviveTimes ?? 0;
        HostLuaBridge.UpdateReviveTimes(troop.Id, info.ReviveTimes);
    }

    public override void AddScore(GroupData attacker, int score)
    {
        if (StageProxy.TroopInfos.TryGetValue(attacker.Id, out StageProxy.TroopInfo? info))
        {
            info.Score += score;
            HostLuaBridge.UpdateTroopScore(attacker.Id, info.Score);
        }
        base.AddScore(attacker, score);
    }

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        if (IsEnabled)
            AddScore(attacker, _scorePerTroop);
    }

    public override void TroopDie(TroopData troop)
    {
        if (WaitForRevival(troop))
            return;
        DeadPlayerCount++;
        TroopIsOut(troop);
    }

    protected abstract void TroopIsOut(TroopData troop);
}
