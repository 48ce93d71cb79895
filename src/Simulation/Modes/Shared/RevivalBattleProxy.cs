using Protocol;

namespace CSCommon.Stage;

/// <summary>Troops in camps that gather a score; the dead come back after a while.</summary>
public abstract partial class RevivalBattleProxy<TConfig>(GameFacade facade) : BattleModeProxy<TConfig>(facade)
    where TConfig : class, IRevivalConfig
{
    private readonly List<(uint Id, fix DeathTime)> _deadTroopList = [];
    private BuildingProxy _buildingProxy = null!;

    protected int DungeonId { get; private set; }
    protected BoxProxy BoxProxy { get; private set; } = null!;
    protected WildMonsterSpawnerProxy MonsterSpawner { get; private set; } = null!;

    public override int RobotId => Current?.RobotId ?? 0;
    protected override string ReentryText => "请先退出当前关卡， 当前关卡Id: " + Current?.Id;

    protected int? MyCamp => TroopsProxy.Manager.MyTroop?.Camp;

    public override void Start()
    {
        base.Start();
        BoxProxy = RetrieveProxy<BoxProxy>();
        MonsterSpawner = RetrieveProxy<WildMonsterSpawnerProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _deadTroopList.Clear();
        DungeonId = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => DungeonId = msgBody.Req?.DefId ?? 0;

    protected void AddBuildings(int[]? groups)
    {
        if (groups != null)
            _buildingProxy.AddBuildingGroups(groups);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || !IsEnabled)
            return;
        Fight(deltaTime);
        CheckTroopRevive();
    }

    protected virtual void Fight(fix deltaTime)
    {
    }

    private void CheckTroopRevive()
    {
        for (int i = _deadTroopList.Count - 1; i >= 0; i--)
        {
            (uint id, fix deathTime) = _deadTroopList[i];
            int revivals = StageProxy.TroopInfos[id].ReviveTimes;
            if (StageProxy.Time - deathTime < Current!.ReviveTime[revivals])
                continue;
            _deadTroopList.RemoveAt(i);
            Revive(id, revivals);
        }
    }

    /// <param name="revivals">Those that the troop has had before.</param>
    protected virtual void Revive(uint id, int revivals) =>
        StageProxy.Revive(id, Current!.InitialSoldiers, StageProxy.RevivePositionEnum.Default, 0);

    /// <returns>False for a troop that is out for good.</returns>
    protected bool WaitForRevival(TroopData troop)
    {
        if (!StageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info) || info.ReviveTimes >= Current!.ReviveTimes)
            return false;
        _deadTroopList.Add((troop.Id, StageProxy.Time));
        HostLuaBridge.ShowReviveInfo(troop.Id, Current.ReviveTime[info.ReviveTimes]);
        return true;
    }

    /// <summary>Alive, or allowed to come back.</summary>
    private bool IsInPlay(uint id, StageProxy.TroopInfo info) =>
        info.ReviveTimes < Current!.ReviveTimes || TroopsProxy.Manager.GetTroopData(id) is { IsDead: false };

    protected bool IsInPlay(int camp)
    {
        foreach ((uint id, StageProxy.TroopInfo info) in StageProxy.TroopInfos)
        {
            if (info.Camp == camp && IsInPlay(id, info))
                return true;
        }
        return false;
    }

    /// <summary>At most one camp is in play.</summary>
    protected bool LeftOneTeam()
    {
        int? first = null;
        foreach ((uint id, StageProxy.TroopInfo info) in StageProxy.TroopInfos)
        {
            if (info.Camp == first || !IsInPlay(id, info))
                continue;
            if (first != null)
                return false;
            first = info.Camp;
        }
        return true;
    }

    /// <summary>Of two camps with one score the first to have it ranks before the other.</summary>
    public virtual void AddScore(GroupData attacker, int score)
    {
        if (StageProxy.GetScoreInfo(attacker.Camp) is not { } info)
            return;
        info.Score += score;
        info.Time = StageProxy.Time;
        HostLuaBridge.UpdateCampScore(info.Camp, info.Score);
    }

    /// <summary>The player sees what the troop he watches has won.</summary>
    protected void ShowGold(TroopData attacker, TroopData target)
    {
        if (!attacker.IsObserved)
            return;
        MEventType.GoldCoinParam.Group = attacker;
        MEventType.GoldCoinParam.Center = target.Position.ToFloatVec();
        DispatchEvent(MEventType.AddGoldCoin, MEventType.GoldCoinParam);
    }
}
