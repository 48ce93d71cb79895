using CSCommon.CitySiege.Data;
using Protocol;

namespace CSCommon.CitySiege;

/// <summary>A team storms a city in the day's weather. It has won when the right boss falls.</summary>
public class CitySiegeProxy(GameFacade facade) : MonsterHuntProxy<CitySiegeData>(facade)
{
    private RoleProxy _roleProxy = null!;
    private BuffProxy _buffProxy = null!;
    private CitySiegeManager? _manager;
    private CitySiegeWeatherData? _weather;
    private CsPworldLeaveTeamBoss _leaveReq = new();
    private int _weatherId;

    public CitySiegeManager Manager => _manager ??= new();

    public override void Start()
    {
        base.Start();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _weather = null;
        _weatherId = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _weatherId = msgBody.Weather;
        _leaveReq = new();
    }

    protected override CitySiegeData? FindConfig()
    {
        _weather = Manager.GetWeatherConfig(_weatherId);
        return Manager.GetCitySiegeConfig(DungeonId);
    }

    protected override void CreateHunters()
    {
        StageProxy.CreatePlayer(Current!.InitialSoldiers, true, false);
        StageProxy.CreateTeam(true);
    }

    protected override void TroopsCreated()
    {
        _leaveReq.BossHPTolal = HpOfBosses();
        base.TroopsCreated();
    }

    private long HpOfBosses()
    {
        long sum = 0;
        foreach (int boss in Current!.BossId ?? [])
            sum += fix.FloorToInt(_roleProxy.Manager.GetRoleBySerialNumber(boss)?.Hp ?? fix.Zero);
        return sum;
    }

    public override void RoleAddedToGroup(RoleData role)
    {
        if (!IsEnabled || _weather == null)
            return;
        if (role.Group is TroopData)
            _buffProxy.AddBuffToTroop(role, _weather.Buff);
        else
            _buffProxy.AddBuffToMonster(role, _weather.EnemyBuff);
    }

    public override void RecruitSoldier(TroopData troop)
    {
        if (IsEnabled && troop.IsMine)
            _leaveReq.SoliderNum++;
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (attacker?.Group is { IsMine: true })
            _leaveReq.Damage += damage;
    }

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
        if (attacker?.Group is { IsMine: true })
            _leaveReq.HpRecovery += hp;
    }

    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (!IsEnabled || GameState.IsFinished)
            return;
        if (monster.Group is MonsterGroupData)
            _leaveReq.BeatNum++;
        if (monster.SerialNumber == Current!.PassBossId)
            GameOver(true);
    }

    protected override void GameOver(bool isWin)
    {
        _leaveReq.IsWin = isWin;
        _leaveReq.BossHP = HpOfBosses();
        StageProxy.GameOver(_leaveReq);
    }
}
