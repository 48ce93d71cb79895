using CSCommon.TowerDungeon.Data;
using Protocol;

namespace CSCommon.TowerDungeon;

/// <summary>A climb in rounds: each puts a fresh line-up of the player against the next robot.</summary>
public class TowerDungeonProxy(GameFacade facade) : AutoBattleProxy<TowerDungeonData>(facade)
{
    private int _dungeonId;
    private TowerDungeonManager? _manager;
    private CsPworldLeaveTower _csTower = new();
    private int _winRound;
    private int _round;
    private int _maxRound;
    private fix _waveTime;

    public TowerDungeonManager Manager => _manager ??= new();
    public override bool ReportsHeroDeaths => true;
    public override bool ShowsOwnTime => true;
    public override long Power => Current == null ? 0 : RobotPower;
    protected override string ReentryText => "请先退出当前副本， 当前副本Id: " + Current?.Id;

    private long RobotPower => Current!.Power is { Length: > 0 } powers ? powers[_round % powers.Length] : 0;

    public override void Clear()
    {
        base.Clear();
        _winRound = _round = _maxRound = 0;
        _waveTime = fix.Zero;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _dungeonId = msgBody.Req?.DefId ?? 0;
        _csTower = new();
    }

    protected override TowerDungeonData? FindConfig() => Manager.GetDungeonConfig(_dungeonId);

    protected override fix TimeLimit(TowerDungeonData config) => config.Time * config.RobotId.Length;

    protected override void CreateTroops()
    {
        _waveTime = Current!.Time;
        _maxRound = Current.RobotId.Length;
        StageProxy.CreatePlayer(StageProxy.InitialSoldiers, false, false);
        TakeSides(TroopsProxy.Manager.Troops.FirstOrDefault());
    }

    private void TakeSides(TroopData? mine)
    {
        MyTroops.Clear();
        EnemyTroops.Clear();
        if (mine != null)
            MyTroops.Add(mine);
        if (Current!.RobotId is not { Length: > 0 } robots)
            return;
        TroopData? robot = CreateRobot(
            StageProxy.AllocRobotName(), Config.RedCamp, robots[_round % robots.Length], RobotPower, 1, fix.Pi + fix.PiOver2,
            StageProxy.InitialSoldiers);
        if (robot != null)
            EnemyTroops.Add(robot);
    }

    protected override void TroopsCreated()
    {
        TellRoundStart(_round);
        base.TroopsCreated();
    }

    protected override void Fight(fix deltaTime)
    {
        base.Fight(deltaTime);
        _waveTime -= deltaTime;
        HostLuaBridge.UpdateStageTime(fix.FloorToInt(_waveTime));
        if (_waveTime <= fix.Zero)
            WaveEnd(CampaignProxy.WaveResultEnum.TimeOut);
    }

    protected override void EnterNextRound()
    {
        _waveTime = Current!.Time;
        _round++;
        TroopsProxy.RemoveAllAliveTroops();
        TakeSides(CreateLineup(0, _round));
        EnableAi();
        TellRoundStart(_round);
    }

    public override void TroopDie(TroopData troop) =>
        WaveEnd(MyTroopLives ? CampaignProxy.WaveResultEnum.Win : CampaignProxy.WaveResultEnum.Lose);

    public void WaveEnd(CampaignProxy.WaveResultEnum result)
    {
        HostLuaBridge.WaveEnd(_round, (int)result);
        if (result == CampaignProxy.WaveResultEnum.Win && ++_winRound < _maxRound)
        {
            WaitForNextRound();
            return;
        }
        GameOver(_winRound >= _maxRound);
    }

    public override void TimeUp() => GameOver(_winRound >= _maxRound);

    protected override void GameOver(bool isWin)
    {
        _csTower.Star = isWin ? 1 : 0;
        StageProxy.GameOver(_csTower);
    }
}
