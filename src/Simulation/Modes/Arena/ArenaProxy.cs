/*
 * Runs one arena fight around a single message, _csArena. The entry response starts it with the
 * opponent's ids, FindConfig turns the robot id into a robot, CreateTroops sets up both sides and
 * ties the recorder to the message's hero lists, and the first troop death sends it off with the
 * result. The entry response must therefore be handled before FindConfig.
 */
using Protocol;

namespace CSCommon.Arena;

/// <summary>The player's troop against that of a robot or another player.</summary>
public class ArenaProxy(GameFacade facade) : AutoBattleProxy<ArenaData>(facade)
{
    private readonly HeroRecorder _recorder = new();
    private ArenaManager? _manager;
    private ArenaRobotData? _robot;
    private CsPworldLeaveArena _csArena = new();

    public ArenaManager Manager => _manager ??= new();
    public override bool ReportsHeroDeaths => true;

    public override void Clear()
    {
        base.Clear();
        _recorder.Clear();
        _robot = null;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        // Without a request both ids are 0, which means no robot. The new message keeps heroes and
        // result of an earlier fight out of this one.
        CsPworldEnterReq request = msgBody.Req ?? new();
        _csArena = new() { UinEnemy = request.UinEnemy, AiDefId = request.AidefId };
    }

    protected override ArenaData? FindConfig()
    {
        // Id 0 stands for an opponent who is no robot. _robot is also null when the id isn't
        // found, and CreateTroops then adds none.
        _robot = _csArena.AiDefId == 0 ? null : Manager.GetRobotConfig(_csArena.AiDefId);
        return Manager.Config;
    }

    protected override void CreateTroops()
    {
        CreateOpponents();
        if (_robot != null)
        {
            CreateRobot(
                new(_robot.Name, _robot.Province, _robot.HeadId), Config.RedCamp, _robot.RobotId, _robot.Power, 1, SouthwardRotation,
                StageProxy.InitialSoldiers);
        }
        TakeSides();
        // Comes after the robot is made, because only troops in the list by now get recorded.
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
            _recorder.Add(troop);
        // The predicate sorts units into the message's own and enemy lists.
        _recorder.FillProtocol(unit => unit.Group is { IsMine: true }, _csArena.HerosSelf, _csArena.HerosEnemy);
    }

    /// <summary>
    /// Any troop's death ends the fight, and it is won if the player's troop still lives.
    /// </summary>
    public override void TroopDie(TroopData troop) => GameOver(MyTroopLives);

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage) => _recorder.TakeDamage(attacker, target, damage);

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _recorder.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _recorder.TakeHeal(attacker, hp);

    protected override void GameOver(bool isWin)
    {
        _csArena.IsWin = isWin;
        StageProxy.GameOver(_csArena);
    }
}
