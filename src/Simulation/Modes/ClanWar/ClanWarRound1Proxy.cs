using CSCommon.ClanWarRound1.Data;
using Protocol;

namespace CSCommon.ClanWarRound1;

/// <summary>The first round of a clan war: the last clan on the ground wins.</summary>
public class ClanWarRound1Proxy(GameFacade facade) : ClanWarProxy<ClanWarRound1Data>(facade)
{
    private BuffProxy _buffProxy = null!;
    private ClanWarRound1Manager? _manager;
    private CsPworldClanCity _csLeaveReq = new();
    private bool _isCrossServer;
    private bool _isResultSaved;
    private int _maxSoldiers;

    public ClanWarRound1Manager Manager => _manager ??= new();

    /// <summary>Each life of a troop has a line-up of its own.</summary>
    public bool IsCrossServer => IsEnabled && _isCrossServer;

    public override int MaxSoldiers => _maxSoldiers;

    public override int LineupOf(CsPworldPlayer player) => IsCrossServer ? player.Info?.ReviveTimes ?? 0 : 0;

    public override void Start()
    {
        base.Start();
        _buffProxy = RetrieveProxy<BuffProxy>();
        MiscConfig.Get(SoldierConverter.CapConfig, 1, out _maxSoldiers);
        RegisterMessage(
            CsClanCityPworldInfo.Descriptor, CsMsgType.MsgClanCityPworldInfo,
            message => MsgClanCityPworldInfo((CsClanCityPworldInfo)message));
    }

    public override void Clear()
    {
        base.Clear();
        _isCrossServer = _isResultSaved = false;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _isCrossServer = msgBody.ClanCity?.IsBigWorld ?? false;
        _csLeaveReq = new();
    }

    /// <summary>The server ends the war for everybody; the result is what there is of it.</summary>
    public void MsgClanCityPworldInfo(CsClanCityPworldInfo message)
    {
        if (IsEnabled && message.Op == CsClanCityPworldOp.ClanPworldBroadcastEnd)
            GameOver(false);
    }

    protected override ClanWarRound1Data? FindConfig() => Manager.GetConfig(DungeonId);

    /// <summary>Without an enemy there is nothing to fight for.</summary>
    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (frame.Index == 0 && IsEnabled && !GameState.IsFinished && OnlyOneClan())
            TimeUp();
        else
            base.EnterFrame(deltaTime, frame);
    }

    private bool OnlyOneClan()
    {
        List<TroopData> troops = TroopsProxy.Manager.Troops;
        foreach (TroopData troop in troops)
        {
            if (troop.Camp != troops[0].Camp)
                return false;
        }
        return true;
    }

    protected override void Revive(uint id, int revivals) => StageProxy.Revive(
        id, Current!.InitialSoldiers, StageProxy.RevivePositionEnum.BesideTeammate, _isCrossServer ? revivals + 1 : 0);

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        if (!IsEnabled)
            return;
        base.KillTroop(attacker, target);
        AddBuff(attacker);
        if (attacker.IsMine)
            _csLeaveReq.Kill.Add(target.Id);
        ShowGold(attacker, target);
    }

    private void AddBuff(TroopData attacker)
    {
        foreach (SkillData.BuffInfo buff in Current!.BuffInfo ?? [])
        {
            _buffProxy.AddBuff(attacker.MainLeader, attacker.MainLeader, buff.Target, buff.BuffId, buff.Level, 0);
            HostLuaBridge.AddBuff(attacker.Id, buff.BuffId, buff.Level);
        }
    }

    /// <summary>The player's result is settled when his clan is out, though others fight on.</summary>
    protected override void TroopIsOut(TroopData troop)
    {
        if (troop.Camp == MyCamp)
        {
            if (IsInPlay(troop.Camp))
                return;
            SetBattleResult();
        }
        if (LeftOneTeam())
            TimeUp();
    }

    public override void TimeUp()
    {
        SetBattleResult();
        base.TimeUp();
    }

    private void SetBattleResult()
    {
        if (_isResultSaved)
            return;
        _isResultSaved = true;
        TroopData? mine = TroopsProxy.Manager.MyTroop;
        _csLeaveReq.Rank = mine is { IsDead: false } ? 1 : StageProxy.TotalPlayer - DeadPlayerCount + 1;
        if (StageProxy.TroopInfos.TryGetValue(mine?.Id ?? 0, out StageProxy.TroopInfo? info))
            _csLeaveReq.ReviveTimes = info.ReviveTimes;
        foreach (HeroData hero in mine?.Heroes ?? [])
        {
            _csLeaveReq.HeroInfo.Add(new CsPworldClanCityHero
            {
                HeroId = hero.SerialNumber,
                HeroHp = fix.FloorToInt(hero.Hp),
                SoldierNum = CarriedHeroes.CountSoldiers(mine!, hero) ?? 0,
            });
        }
    }

    protected override void GameOver(bool isWin) => StageProxy.GameOver(_csLeaveReq);
}
