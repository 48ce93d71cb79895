using CSCommon.ArenaTop.Data;
using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using Frame;
using Google.Protobuf.Collections;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.Stage;

/// <summary>All line-ups of the player against all of one opponent, who is a row of robots or another player.</summary>
public abstract class LineupArenaProxy(GameFacade facade, string name) : AutoBattleProxy<DuelPlusProxy.DuelConfig>(facade, name)
{
    private readonly HeroRecorder _statistics = new();
    private int _robotId;

    public int CameraSize => Current?.CameraSize ?? 0;
    public override bool ReportsHeroDeaths => true;

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        _robotId = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _robotId = msgBody.Req?.AidefId ?? 0;

    protected abstract ArenaTopRobotData? FindRobot(int id);

    /// <summary>Both sides of the result's one round; what the records gather later shows there.</summary>
    protected abstract (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound();

    protected override void CreateTroops()
    {
        StageProxy.PutMyPlayerFirst();
        int soldiers = Current!.InitialSoldiers;
        CreateLineups(MyTroops, 0, Config.BlueCamp, soldiers, 0, EastwardRotation);
        if (_robotId == 0)
            CreateLineups(EnemyTroops, 1, Config.RedCamp, soldiers, FirstEnemySpawnPoint, WestwardRotation);
        else if (FindRobot(_robotId) is { } row)
            CreateRobots(new(Presentation.Translate(row.Name), row.Province, row.HeadId), row.RobotId, row.Power, soldiers);

        List<TroopData> troops = TroopsProxy.Manager.Troops;
        for (int i = 0; i < troops.Count; i++)
        {
            if (!troops[i].IsDead)
                _statistics.Add(troops[i], i, troops[i].StandardPower);
        }
        var (self, enemy) = AddRound();
        _statistics.FillProtocol(unit => unit.Group?.Camp == Config.BlueCamp, self, enemy);
    }

    /// <summary>Ends the battle as lost; a replay is left as well.</summary>
    public void GiveUp()
    {
        if (!IsEnabled)
            return;
        if (GameRecorder.Instance.IsReplay)
            HostLuaBridge.QuitDungeon(0);
        if (!GameState.IsFinished)
            GameOver(false);
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage) => _statistics.TakeDamage(attacker, target, damage);

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);
}
