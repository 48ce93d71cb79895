/*
 * Runs a camp battle in which living heroes gain anger once a second and dead troops wait for
 * their revival. The enter message stores the battle type, CreateTroops sets up boxes, poison,
 * camps and buildings, and Fight counts the time and hands out the anger. Kills add to the score,
 * and at the end GameOver picks the leave message by the stored type.
 */
using CSCommon.UltraRapidFire.Data;
using Protocol;

namespace CSCommon.UltraRapidFire;

/// <summary>Everybody gains anger all the time, and nobody stays dead: only the time ends the battle.</summary>
public class UltraRapidFireProxy(GameFacade facade) : CampBattleProxy<UltraRapidFireData>(facade)
{
    private SafeAreaProxy _safeAreaProxy = null!;
    private SkillProxy _skillProxy = null!;
    /// <summary>
    /// Read once in Start from the misc table and added for every troop killed.
    /// </summary>
    private int _scorePerHead;
    private UltraRapidFireManager? _manager;

    /// <summary>Towards the next second.</summary>
    private fix _elapse;

    private CsPworldType _type;

    public UltraRapidFireManager Manager => _manager ??= new();
    protected override long StandardPower => Current!.Power;

    public override void Start()
    {
        base.Start();
        MiscConfig.Get(143, 0, out _scorePerHead);
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
    }

    public override void Clear()
    {
        base.Clear();
        _elapse = fix.Zero;
        // Forgets the type, so that an earlier match cannot decide the next leave message.
        _type = CsPworldType.PworldtypeNone;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _type = msgBody.Req?.Type ?? CsPworldType.PworldtypeNone;
    }

    protected override UltraRapidFireData? FindConfig() => Manager.GetConfig(DungeonId);

    /// <summary>
    /// A grade is looked up as if it were a battle id; without a row the result is null.
    /// </summary>
    protected override long? PowerOfGrade(int grade) => Manager.GetConfig(grade)?.Power;

    protected override void CreateTroops()
    {
        BoxProxy.SetSpawner(Current!.BoxSpawnerId);
        _safeAreaProxy.SetPoisonInfo(Current.Poison);
        CreateCamps();
        AddBuildings(Current.BuildingGroups);
    }

    protected override void Fight(fix deltaTime)
    {
        _elapse += deltaTime;
        if (_elapse < fix.One)
            return;
        // Subtracts a second instead of setting zero, so the rest is kept: 0.9 and a step of 0.3
        // make 1.2, which gives anger once and leaves 0.2. A step longer than a second still gives
        // it once per call, and the remainder counts in the next.
        _elapse -= fix.One;
        foreach (TroopData troop in TroopsProxy.Manager.Troops)
        {
            if (!troop.IsDead)
                RecoveryAnger(troop);
        }
    }

    private void RecoveryAnger(TroopData troop)
    {
        foreach (HeroData hero in troop.Heroes)
        {
            // Dead heroes and those that need no anger are passed over.
            if (!hero.IsDead && hero.NeedAnger)
                _skillProxy.AddAnger(hero, Current!.AngerRecovery, false);
        }
    }

    public override void KillTroop(TroopData attacker, TroopData target)
    {
        base.KillTroop(attacker, target);
        if (!IsEnabled)
            return;
        // The score goes to the attacker's troop, on top of what the base class does for a kill.
        AddScore(attacker, _scorePerHead);
        ShowGold(attacker, target);
    }

    /// <summary>
    /// A death only starts the wait for revival and does not check whether a side has won.
    /// </summary>
    public override void TroopDie(TroopData troop) => WaitForRevival(troop);

    protected override void GameOver(bool isWin)
    {
        // The rank is sent in all three cases and isWin in none. A match adds the kills, and a
        // tournament match also sends them as points, so 7 kills give 7 points.
        int rank = StageProxy.GetRankOfMyTeam();
        if (_type == CsPworldType.PworldtypeUrfMatch)
            StageProxy.GameOver(new CsPworldLeaveCentralMatch { Rank = rank, KillNum = KillCount });
        else if (_type == CsPworldType.PworldtypeTournamentUrfMatch)
            StageProxy.GameOver(new CsPworldLeaveCentralMatchOfTournament { Rank = rank, KillNum = KillCount, Point = KillCount });
        else
            StageProxy.GameOver(new CsPworldCentralizeLeaveReq { Rank = rank });
    }
}
