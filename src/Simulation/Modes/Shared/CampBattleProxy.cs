using CSCommon.GroupAdapter.Data;
using CSCommon.SeasonStage.Data;
using CSCommon.Troops.Data;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Stage;

/// <summary>Players and robots in camps that gather a score; the dead come back after a while.</summary>
public abstract class CampBattleProxy<TConfig>(GameFacade facade, string name) : BattleModeProxy<TConfig>(facade, name)
    where TConfig : class, ICampConfig
{
    private readonly List<(uint Id, fix DeathTime)> _deadTroopList = [];

    /// <summary>Up to this grade of the season robots are measured by the players' grades.</summary>
    private int _lowGrades;

    /// <summary>Factor on the standard power.</summary>
    private fix _difficult;

    private BuildingProxy _buildingProxy = null!;

    protected int DungeonId { get; private set; }

    /// <summary>Troops that the local player has defeated.</summary>
    protected int KillCount { get; private set; }

    protected SeasonStageProxy SeasonStageProxy { get; private set; } = null!;
    protected BoxProxy BoxProxy { get; private set; } = null!;

    public override long Power => Current == null ? 0 : Scaled(StandardPower);
    public override int RobotId => Current?.RobotId ?? 0;
    protected override string ReentryText => "请先退出当前关卡， 当前关卡Id: " + Current?.Id;

    protected abstract long StandardPower { get; }

    /// <summary>The standard power of the stage that belongs to a grade; none where the tables lack it.</summary>
    protected abstract long? PowerOfGrade(int grade);

    private long Scaled(long power) => MathUtils.ScalePower(power, _difficult);

    public override void Start()
    {
        base.Start();
        MiscConfig.Get(189, 0, out _lowGrades);
        SeasonStageProxy = RetrieveProxy<SeasonStageProxy>();
        BoxProxy = RetrieveProxy<BoxProxy>();
        _buildingProxy = RetrieveProxy<BuildingProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _deadTroopList.Clear();
        _difficult = fix.Zero;
        DungeonId = KillCount = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        DungeonId = msgBody.Req?.DefId ?? 0;
        _difficult = msgBody.OpenDiffFactor / Properties.Scale;
    }

    protected void CreateCamps()
    {
        StageProxy.CreatePlayer(Current!.InitialSoldiers, true, false);
        StageProxy.CreateRobot(
            Current.RobotId, GetRobotsPower(int.Max(StageProxy.GetRobotCount(Current.RobotCount), 0)), Current.InitialSoldiers);
        StageProxy.CreateTeam(false);
    }

    protected void AddBuildings(int[]? groups)
    {
        if (groups != null)
            _buildingProxy.AddBuildingGroups(groups);
    }

    private List<long>? GetRobotsPower(int count)
    {
        long power = Power;
        fix2[]? offset = Current!.PowerOffset;
        if ((SeasonStageProxy.Grade?.Id ?? 0) > _lowGrades)
        {
            power = StageProxy.GetMinPower(power);
        }
        else if (StageProxy.GetMinAndMaxGradeWhenMultiPlayer(out int lowest, out int highest))
        {
            long? low = PowerOfGrade(lowest);
            long? high = PowerOfGrade(highest);
            if (low != null && high != null)
                return SeasonStageProxy.GetRobotsPower(count, Scaled(low.Value), Scaled(high.Value), offset);
        }
        return SeasonStageProxy.GetRobotsPower(count, power, offset, 0, 0, out _);
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished || !IsEnabled)
            return;
        Fight(deltaTime);
        CheckTroopRevive();
    }

    protected abstract void Fight(fix deltaTime);

    private void CheckTroopRevive()
    {
        for (int i = _deadTroopList.Count - 1; i >= 0; i--)
        {
            (uint id, fix deathTime) = _deadTroopList[i];
            if (StageProxy.Time - deathTime < GetReviveTime(StageProxy.TroopInfos[id].ReviveTimes))
                continue;
            _deadTroopList.RemoveAt(i);
            StageProxy.Revive(id, Current!.InitialSoldiers, StageProxy.RevivePositionEnum.Default, 0);
        }
    }

    private fix GetReviveTime(int times) =>
        Current!.ReviveTime is { Length: > 0 } waits ? waits[times % waits.Length] : fix.Zero;

    protected void WaitForRevival(TroopData troop)
    {
        if (!StageProxy.TroopInfos.TryGetValue(troop.Id, out StageProxy.TroopInfo? info))
            return;
        _deadTroopList.Add((troop.Id, StageProxy.Time));
        HostLuaBridge.ShowReviveInfo(troop.Id, GetReviveTime(info.ReviveTimes));
    }

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        if (IsEnabled && attacker.IsMine)
            KillCount++;
    }

    /// <summary>Of two camps with one score the first to have it ranks before the other.</summary>
    public void AddScore(GroupData attacker, int score)
    {
        if (StageProxy.GetScoreInfo(attacker.Camp) is not { } info)
            return;
        info.Score += score;
        info.Time = StageProxy.Time;
        HostLuaBridge.UpdateCampScore(info.Camp, info.Score);
    }

    public override void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
            troop.FillState(list.Add());
    }
}
