/*
 * Runs an automatic battle of line-ups and reports it as one arena round. The enter message sets
 * the opponent and starts the leave message, CreateTroops then builds both sides and enters them
 * in the recorder, and the damage, hurt and heal calls keep the recorder up to date. GameOver adds
 * the result and hands the message to the stage.
 */
using CSCommon.ArenaTop.Data;
using CSCommon.Role.Data;
using CSCommon.SeasonArena.Data;
using CSCommon.Troops.Data;
using Frame;
using Ombrel.Kernal;
using Protocol;

namespace CSCommon.SeasonArena;

/// <summary>All line-ups of the player against all of one opponent, who is a row of robots or another player.</summary>
public class SeasonArenaProxy(GameFacade facade) : AutoBattleProxy<DuelPlusProxy.DuelConfig>(facade, nameof(SeasonArenaProxy))
{
    private readonly HeroRecorder _statistics = new();
    private SeasonArenaManager? _manager;
    private CsPworldLeaveArenaSeason _csArena = new();
    private int _robotId;

    public SeasonArenaManager Manager => _manager ??= new();
    public int CameraSize => Current?.CameraSize ?? 0;
    public override bool ReportsHeroDeaths => true;

    /// <summary>
    /// The leave message is not reset here; the next enter message replaces it.
    /// </summary>
    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        _robotId = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        // Without a request the default one gives robot id 0, which stands for another player as
        // the opponent.
        CsPworldEnterReq request = msgBody.Req ?? new();
        _robotId = request.AidefId;
        _csArena = new() { AiDefId = request.AidefId, UinEnemy = request.UinEnemy };
    }

    protected override DuelPlusProxy.DuelConfig FindConfig() => DuelPlusProxy.CreateConfig(1);

    protected override void CreateTroops()
    {
        // Must come first, because the line-ups below take player 0 as the own side and player 1
        // as the enemy.
        StageProxy.PutMyPlayerFirst();
        int soldiers = Current!.InitialSoldiers;
        CreateLineups(MyTroops, 0, Config.BlueCamp, soldiers, 0, EastwardRotation);
        if (_robotId == 0)
            CreateLineups(EnemyTroops, 1, Config.RedCamp, soldiers, FirstEnemySpawnPoint, WestwardRotation);
        else if (Manager.GetRobotConfig(_robotId) is { } row)
            CreateRobots(new(Presentation.Translate(row.Name), row.Province, row.HeadId), row.RobotId, row.Power, soldiers);

        List<TroopData> troops = TroopsProxy.Manager.Troops;
        for (int i = 0; i < troops.Count; i++)
        {
            // Dead troops are left out but the others keep their place in the list: with the
            // second of three dead, the numbers are 0 and 2.
            if (!troops[i].IsDead)
                _statistics.Add(troops[i], i, troops[i].StandardPower);
        }
        var round = new CsArenaSeasonRound();
        // The blue camp tells the player's own units from the opponent's.
        _statistics.FillProtocol(unit => unit.Group?.Camp == Config.BlueCamp, round.HerosSelf, round.HerosEnemy);
        _csArena.Rounds.Add(round);
    }

    /// <summary>Ends the battle as lost; a replay is left as well.</summary>
    public void GiveUp()
    {
        if (!IsEnabled)
            return;
        if (GameRecorder.Instance.IsReplay)
            HostLuaBridge.QuitDungeon(0);
        // A battle that is already finished must not send its result a second time.
        if (!GameState.IsFinished)
            GameOver(false);
    }

    protected override void GameOver(bool isWin)
    {
        _csArena.IsWin = isWin;
        StageProxy.GameOver(_csArena);
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage) => _statistics.TakeDamage(attacker, target, damage);

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage) => _statistics.TakeHurt(target, damage);

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp) => _statistics.TakeHeal(attacker, hp);
}
