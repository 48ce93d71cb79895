using CSCommon.ClanWarRound2.Data;
using Protocol;

namespace CSCommon.ClanWarRound2;

/// <summary>The second round of a clan war: it is fought for the crystals, and ends with the first that falls. The scores are the scripts' matter.</summary>
public class ClanWarRound2Proxy(GameFacade facade) : ClanWarProxy<ClanWarRound2Data>(facade)
{
    private ClanWarRound2Manager? _manager;

    /// <summary>The share of a crystal's hit points that a troop has to take for each award.</summary>
    private fix _wear;

    private int _scoreForWear;
    private int _scoreForCrystal;

    public ClanWarRound2Manager Manager => _manager ??= new();
    protected override int[]? Crystals => Current?.Crystal;

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        MiscConfig.Get(ScoreMisc, 0, out _wear);
        MiscConfig.Get(ScoreMisc, 1, out _scoreForWear);
        MiscConfig.Get(ScoreMisc, 2, out _scoreForCrystal);
    }

    protected override ClanWarRound2Data? FindConfig() => Manager.GetConfig(DungeonId);

    protected override void Revive(uint id, int revivals) =>
        StageProxy.Revive(id, Current!.InitialSoldiers, StageProxy.RevivePositionEnum.Random, 0);

    /// <summary>One award a hit at most. What is over counts towards the next.</summary>
    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        if (attacker?.Group is not { } group || target.Group is not { } crystal || !IsCrystal(crystal)
            || !StageProxy.TroopInfos.TryGetValue(group.Id, out StageProxy.TroopInfo? info))
        {
            return;
        }
        info.Damage += damage;
        if (info.Damage / target.MaxHp < _wear)
            return;
        info.Damage -= fix.FloorToInt(target.MaxHp * _wear);
        AddScore(group, _scoreForWear);
    }

    protected override void CrystalDie(GroupData crystal, GroupData winner)
    {
        AddScore(winner, _scoreForCrystal);
        GameOver(true);
    }

    protected override void TroopIsOut(TroopData troop)
    {
        if (troop.Camp == MyCamp && !IsInPlay(troop.Camp))
            GameOver(false);
    }

    protected override void GameOver(bool isWin) => StageProxy.GameOver(new CsPworldClanCity());
}
