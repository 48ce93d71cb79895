using CSCommon.ClanBrawl.Data;
using Protocol;

namespace CSCommon.ClanBrawl;

/// <summary>One round of a brawl between clans. The attacker, who is the local player, goes on to the next with what is left.</summary>
public class ClanBrawlProxy(GameFacade facade) : CarriedBattleProxy(facade)
{
    private ClanBrawlManager? _manager;
    private Gifts? _attacker;
    private ClanBrawlRoundData? _recovery;
    private CsPworldLeaveClanSmash _csLeave = new();
    private int _season;

    public ClanBrawlManager Manager => _manager ??= new();

    protected override string ReentryText => "请先退出当前公会乱斗";
    protected override bool HealthInThousandths => false;
    protected override CsPworldClanSmashPworldState AtkStates => _csLeave.AtkStates ??= new();
    protected override CsPworldClanSmashPworldState DefStates => _csLeave.DefStates ??= new();

    public override void Clear()
    {
        base.Clear();
        _attacker = null;
        _recovery = null;
        _season = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        CsClanSmashEnterRes smash = msgBody.Smash ?? new();
        _attacker = new(Manager.GetPropertyConfig(smash.AtkEnergy), smash.AtkBuffs);
        _recovery = Manager.GetRoundConfig(smash.Rounds + 1);
        _csLeave = new() { AtkStates = smash.States };
        _season = msgBody.NewSeason;
    }

    protected override DuelPlusProxy.DuelConfig FindConfig() => DuelPlusProxy.CreateConfig(_season);

    protected override Gifts? GiftsOf(RoleData role) => IsDefender(role) ? null : _attacker;

    private static bool IsDefender(RoleData role) => role.Group?.Camp == Config.RedCamp;

    /// <summary>Soldiers that come back to a hero between the fights of a brawl.</summary>
    public override int RecoverySoldiers(HeroData hero, int count) => !IsEnabled || IsDefender(hero) || hero.IsDead || _recovery == null
        ? count
        : int.Min(StageProxy.InitialSoldiers, count + _recovery.Soldiers);

    /// <summary>The dead stay dead.</summary>
    public override int RecoveryHp(HeroData hero, int health) => !IsEnabled || health == 0 || IsDefender(hero) || _recovery == null
        ? health
        : health + fix.FloorToInt(hero.MaxHp * _recovery.Hp);

    protected override (RepeatedField<CsArenaRecordHeros> Self, RepeatedField<CsArenaRecordHeros> Enemy) AddRound()
    {
        var round = new CsClanSmashRecordRound();
        _csLeave.Rounds.Add(round);
        return (round.HerosAtk, round.HerosDef);
    }

    protected override RepeatedField<CsPworldClanCityHero>? HeroInfoOf(HeroData hero) => IsDefender(hero) ? null : _csLeave.AtkHeroInfo;

    protected override void FillResult(uint winner)
    {
        _csLeave.WinUin = winner;
        _csLeave.Rounds[0].WinUin = winner;
        Heroes.FillHeroInfo(MyTroops, _csLeave.AtkHeroInfo);
        StageProxy.GameOver(_csLeave);
    }
}
