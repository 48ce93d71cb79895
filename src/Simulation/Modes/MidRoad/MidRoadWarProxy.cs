using CSCommon.MidRoadWar.Data;
using Protocol;

namespace CSCommon.MidRoadWar;

/// <summary>Two camps with a crystal each, along a road with towers. Whose crystal falls, or is the weaker one in the end, has lost.</summary>
public class MidRoadWarProxy(GameFacade facade) : CrystalBattleProxy<MidRoadWarData>(facade)
{
    private WildMonsterProxy _wildMonsterProxy = null!;
    private MidRoadWarManager? _manager;
    private CsPworldType _type;

    /// <summary>The groups of the dragon that came.</summary>
    private int[]? _dragon;

    /// <summary>Towers that the player's own troop has destroyed.</summary>
    private int _destroyTower;

    public MidRoadWarManager Manager => _manager ??= new();
    public override bool LeavesSoldiers => false;

    public override void Start()
    {
        base.Start();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _type = CsPworldType.PworldtypeNone;
        _dragon = null;
        _destroyTower = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _type = msgBody.Req?.Type ?? CsPworldType.PworldtypeNone;
    }

    protected override MidRoadWarData? GetDungeonConfig(int id) => Manager.GetDungeonConfig(id);

    /// <summary>One of the row's dragons, by chance.</summary>
    protected override void MonstersCreated()
    {
        if (Current!.Dragons is not { Length: > 0 } dragons || Manager.GetDragonConfig(dragons[Random.NextInt(0, dragons.Length)]) is not { } dragon)
            return;
        _dragon = dragon.MonsterGroup;
        MonsterSpawner.AddMonsterGroup(_dragon);
        HostLuaBridge.SetDragonId(dragon.Id);
    }

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        base.KillTroop(attacker, target);
        if (IsEnabled)
            AddScore(attacker, 1);
    }

    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (IsEnabled && attacker?.Group is { IsMine: true })
        {
            if (monster.Tag == MonsterData.TagEnum.Tower)
                _destroyTower++;
            if (_dragon != null && monster.Group is MonsterGroupData group && Array.IndexOf(_dragon, group.GroupConfigId) >= 0)
                StageProxy.Statistics.DragonCnt++;
        }
        base.MonsterDie(monster, attacker);
    }

    protected override void CrystalDie(GroupData crystal, GroupData winner) => GameOver(crystal.Camp != MyCamp);

    /// <summary>The stronger crystal wins, also when its camp has no troops left.</summary>
    public override void TimeUp() => GameOver(GetRankFor5Vs5());

    /// <summary>By the crystals that are left; by the scores when there is none, or when the strongest are alike.</summary>
    private int GetRankFor5Vs5()
    {
        RoleData? strongest = null;
        bool isAlike = false;
        foreach (MonsterGroupData group in _wildMonsterProxy.Manager.Groups)
        {
            if (!IsCrystal(group))
                continue;
            RoleData leader = group.MainLeader!;
            if (strongest == null || leader.Hp > strongest.Hp)
            {
                strongest = leader;
                isAlike = false;
            }
            else if (leader.Hp == strongest.Hp)
            {
                isAlike = true;
            }
        }
        if (strongest == null || isAlike)
            return StageProxy.GetRankOfMyTeam();
        return strongest.Group!.Camp == MyCamp ? 1 : 2;
    }

    protected override void GameOver(bool isWin) => GameOver(isWin ? 1 : 2);

    private void GameOver(int rank)
    {
        if (_type == CsPworldType.PworldtypeMidroadWarMatch)
            StageProxy.GameOver(new CsPworldLeaveCentralMatch { Rank = rank, KillNum = KillCount });
        else if (_type == CsPworldType.PworldtypeTournamentMidroadWarMatch)
            StageProxy.GameOver(new CsPworldLeaveCentralMatchOfTournament { Point = rank, Rank = rank, KillNum = KillCount });
        else
            StageProxy.GameOver(new CsPworldCentralizeLeaveReq { Rank = rank, MidroadWar = new() { DestoryTowerNum = _destroyTower } });
    }
}
