using CSCommon.Crusade.Data;
using Protocol;

namespace CSCommon.Crusade;

/// <summary>The player's troop tries its strength on dummies; the result tells what each hero did.</summary>
public class CrusadeProxy(GameFacade facade) : MonsterHuntProxy<CrusadeData>(facade)
{
    private readonly HeroRecorder _statistics = new();
    private BuffProxy _buffProxy = null!;
    private CrusadeManager? _manager;
    private CsPworldLeaveDPSDummy _leaveReq = new();

    public CrusadeManager Manager => _manager ??= new();
    public override bool KeepsStatistics => false;

    public override void Start()
    {
        base.Start();
        _buffProxy = RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _statistics.Clear();
        _leaveReq = new();
    }

    protected override CrusadeData? FindConfig() => Manager.GetConfig(DungeonId);

    protected override void CreateHunters()
    {
        StageProxy.CreatePlayer(Current!.InitialSoldiers, false, false);
        if (TroopsProxy.Manager.MyTroop is { } troop)
            _statistics.Add(troop);
        _statistics.FillReport(_ => true, _leaveReq.HurtData);
    }

    public override void RoleAddedToGroup(RoleData role)
    {
        if (Current is not { } field)
            return;
        if (role.Group is TroopData)
            _buffProxy.AddBuffToTroop(role, field.Buff);
        else
            _buffProxy.AddBuffToMonster(role, field.MonsterBuff);
    }

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (attacker?.Group is not { IsMine: true })
            return;
        _statistics.TakeDamage(attacker, target, damage);
        AddDamage(damage);
    }

    public override void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
        if (target.Group is { IsMine: true })
            _statistics.TakeHurt(target, damage);
    }

    public override void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
        if (attacker?.Group is { IsMine: true })
            _statistics.TakeHeal(attacker, hp);
    }

    protected override void GameOver(bool isWin)
    {
        _leaveReq.HurtVal = Damage;
        StageProxy.GameOver(_leaveReq);
    }
}
