using Protocol;

namespace CSCommon.Stage;

/// <summary>Players against each other, filled up with robots as strong as the stage and the players' grades say.</summary>
public abstract class CampBattleProxy<TConfig>(GameFacade facade) : RevivalBattleProxy<TConfig>(facade)
    where TConfig : class, ICampConfig
{
    /// <summary>Up to this grade of the season robots are measured by the players' grades.</summary>
    private int _lowGrades;

    /// <summary>Factor on the standard power.</summary>
    private fix _difficult;

    /// <summary>Troops that the local player has defeated.</summary>
    protected int KillCount { get; private set; }

    protected SeasonStageProxy SeasonStageProxy { get; private set; } = null!;

    public override long Power => Current == null ? 0 : Scaled(StandardPower);

    protected abstract long StandardPower { get; }

    /// <summary>The standard power of the stage that belongs to a grade; none where the tables lack it.</summary>
    protected abstract long? PowerOfGrade(int grade);

    private long Scaled(long power) => MathUtils.ScalePower(power, _difficult);

    public override void Start()
    {
        base.Start();
        MiscConfig.Get(189, 0, out _lowGrades);
        SeasonStageProxy = RetrieveProxy<SeasonStageProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _difficult = fix.Zero;
        KillCount = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _difficult = msgBody.OpenDiffFactor / Properties.Scale;
    }

    protected void CreateCamps()
    {
        StageProxy.CreatePlayer(Current!.InitialSoldiers, true, false);
        StageProxy.CreateRobot(
            Current.RobotId, GetRobotsPower(int.Max(StageProxy.GetRobotCount(Current.RobotCount), 0)), Current.InitialSoldiers);
        StageProxy.CreateTeam(false);
    }

    private List<long>? GetRobotsPower(int count)
    {
        long power = Power;
        fix2[]? offset = Current!.PowerOffset;
        if ((StageProxy.Grade?.Id ?? 0) > _lowGrades)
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

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        if (IsEnabled && attacker.IsMine)
            KillCount++;
    }
}
