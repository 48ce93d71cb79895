using CSCommon.ClanLeague.Data;
using Protocol;

namespace CSCommon.ClanLeague;

/// <summary>Two members of rival clans, line-up after line-up. Each side is as strong as the energy that its clan has left.</summary>
public class ClanLeagueProxy(GameFacade facade) : RoundBattleProxy<ClanLeagueProxy.LeagueConfig>(facade)
{
    private const int MiscRow = 197;

    private ClanLeagueManager? _manager;
    private CarriedHeroes _heroes = null!;
    private ClanLeaguePropertyData? _atkProperty;
    private ClanLeaguePropertyData? _defProperty;
    private CsPworldLeaveClanWar _csLeave = new();

    public sealed record LeagueConfig(fix Time, int MapId) : IBattleConfig;

    public ClanLeagueManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;

    public override void Start()
    {
        base.Start();
        _heroes = new(RetrieveProxy<SkillProxy>(), healthInThousandths: false);
    }

    public override void Clear()
    {
        base.Clear();
        _heroes.Clear();
        _atkProperty = _defProperty = null;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        _csLeave = new();
        _atkProperty = Manager.GetPropertyConfig(msgBody.ClanWar?.AtkEnergy ?? 0);
        _defProperty = Manager.GetPropertyConfig(msgBody.ClanWar?.DefEnergy ?? 0);
    }

    protected override LeagueConfig FindConfig()
    {
        MiscConfig.Get(MiscRow, 0, out fix time);
        MiscConfig.Get(MiscRow, 1, out int mapId);
        return new(time, mapId);
    }

    protected override void CreateTroops()
    {
        CreateOpponents();
        TakeSides();
    }

    /// <summary>The first participant attacks. Heroes are asked about before the sides are taken.</summary>
    private ClanLeaguePropertyData? PropertyOf(RoleData role) =>
        StageProxy.CsPlayers is [{ } attacker, ..] && role.Group?.OwnerUin == attacker.Uin ? _atkProperty : _defProperty;

    public override void ScaleBaseProperty(RoleData role)
    {
        if (IsEnabled)
            _heroes.Scale(role, PropertyOf(role));
    }

    public override fix ScaleAnger(HeroData hero, fix anger) => IsEnabled && PropertyOf(hero) is { } property ? anger * property.Anger : anger;

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        var round = new CsClanWarRecordRound();
        _csLeave.Rounds.Add(round);
        return (round.HerosAtk, round.HerosDef);
    }

    public override void TroopDie(TroopData troop)
    {
        List<TroopData> winners = EnemyTroops.Contains(troop) ? MyTroops : EnemyTroops;
        _csLeave.Rounds[Round].WinUin = winners is [var winner, ..] ? winner.Id : 0;
        EndRound();
    }

    /// <summary>Nobody has won.</summary>
    public override void TimeUp() => GameOver(0);

    /// <summary>The last round's winner has won the battle.</summary>
    protected override void GameOver(bool isWin) => GameOver(_csLeave.Rounds[Round].WinUin);

    private void GameOver(uint winner)
    {
        _csLeave.WinUin = winner;
        RemoveBuffs(MyTroops);
        RemoveBuffs(EnemyTroops);
        _heroes.FillHeroInfo(MyTroops, _csLeave.AtkHeroInfo);
        _heroes.FillHeroInfo(EnemyTroops, _csLeave.DefHeroInfo);
        StageProxy.GameOver(_csLeave);
    }
}
