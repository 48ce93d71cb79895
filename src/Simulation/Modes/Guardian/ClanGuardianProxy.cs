/*
 * Runs the defence of a clan's city and gathers its result. MsgPWorldEnterRes opens a new leave
 * message with an entry per player, and CreateTroops sets up the troops and the city and hands the
 * waves to ClanGuardianLogic, which Fight drives. Damage, kills and points go straight into the
 * message during the battle. MonsterGroupDie ends the battle when the city falls or no monsters
 * are left, and GameOver completes the message and sends it. Clear drops the logic, which makes
 * the calls that depend on it do nothing.
 */
using Protocol;

namespace CSCommon.ClanGuardian;

/// <summary>Members of a clan defend its city against waves of monsters. The fallen come back as often as they fall.</summary>
public class ClanGuardianProxy(GameFacade facade) : RevivalBattleProxy<ClanGuardianData>(facade), ICameraSetup
{
    private const int FullFactor = 10000;

    /// <summary>
    /// Entries by player, the same objects as in the Members of the leave message, so a change here
    /// is reported without copying.
    /// </summary>
    private readonly Dictionary<uint, CsPworldLeaveGuardMembers> _statistics = [];
    private WildMonsterProxy _wildMonsterProxy = null!;
    private ClanGuardianManager? _manager;
    private ClanGuardianLogic? _clanGuardianLogic;
    private MonsterGroupData? _mainCity;
    private CsPworldLeaveGuardian _leaveReq = new();

    /// <summary>The server's factor on the row's power, in ten-thousandths.</summary>
    private int _powerFactor;

    private int _maxSoldiers;

    public ClanGuardianManager Manager => _manager ??= new();
    /// <summary>
    /// Multiplies before the whole-number division to keep the fraction of the factor: 12345 *
    /// 15000 / 10000 is 18517. It is 0 until the entry message has set the factor.
    /// </summary>
    public override long Power => (Current?.Power ?? 0) * _powerFactor / FullFactor;

    /// <summary>The city that is guarded.</summary>
    public override GroupData? MainCity => _mainCity;

    public override RoleData? BuffedByProps => _mainCity?.MainLeader;
    public override int MaxSoldiers => _maxSoldiers;
    public override bool ShowsOwnTime => true;
    public override bool ReusesUnits => false;

    public float CameraSize => Current?.CameraSize ?? 0f;
    fix ICameraSetup.FixedCameraSize => CameraSize;

    public override void Start()
    {
        base.Start();
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        MiscConfig.Get(SoldierConverter.CapConfig, 0, out _maxSoldiers);
    }

    public override void Clear()
    {
        base.Clear();
        _statistics.Clear();
        _clanGuardianLogic = null;
        _mainCity = null;
        _powerFactor = 0;
    }

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
        base.MsgPWorldEnterRes(msgBody);
        _leaveReq = new() { WarNum = msgBody.ClanGuard?.WarNum ?? 0 };
        // Without clan data the row's power is used unchanged.
        _powerFactor = msgBody.ClanGuard?.Factor ?? FullFactor;
        _statistics.Clear();
        foreach (CsPworldPlayer player in msgBody.Players)
        {
            var member = new CsPworldLeaveGuardMembers
            {
                Name = player.Info?.Name ?? "",
                HeadUrl = player.Info?.DressData?.HeadUrl ?? "",
                Head = player.Info?.DressData?.Head ?? 0,
            };
            _leaveReq.Members.Add(member);
            // MonsterDie looks members up by the Id of the killer's group, so that has to equal
            // this Uin for a kill to be credited.
            _statistics[player.Uin] = member;
        }
    }

    /// <summary>A city without waves or without ways can't be attacked.</summary>
    protected override ClanGuardianData? FindConfig() =>
        Manager.GetDungeonConfig(DungeonId) is { } city && Manager.GetWaveConfig(city.WaveGroup) != null
        && Manager.GetWayPointConfig(city.WayPointId) != null
            ? city
            : null;

    protected override void CreateTroops()
    {
        ClanGuardianData city = Current!;
        BoxProxy.SetSpawner(city.BoxSpawnerId);
        StageProxy.CreatePlayer(city.InitialSoldiers, false, false);
        StageProxy.CreateTeam(true);
        MonsterSpawner.AddMonsterGroup(city.MainCity);
        // The first group in the list is taken as the city, so this has to happen before a wave
        // adds groups. Without one no logic is made, and Fight does nothing.
        if (_wildMonsterProxy.Manager.Groups is not [var mainCity, ..])
        {
            Log.Error($"The main city of {city.Id} isn't there from the start");
            return;
        }
        _mainCity = mainCity;
        // FindConfig accepts only a city whose waves and ways were found, which is why neither is
        // tested for null here. The constructor starts the first wave, so it comes last.
        _clanGuardianLogic = new(this, mainCity, Manager.GetWaveConfig(city.WaveGroup)!, Manager.GetWayPointConfig(city.WayPointId)!);
    }

    protected override void Fight(fix deltaTime) => _clanGuardianLogic?.Update(deltaTime);

    public override void TroopDie(TroopData troop) => WaitForRevival(troop);

    public override void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
        // Only damage by the player's own troop is reported, unlike the war points, which other
        // killers add to as well.
        if (attacker?.Group is { IsMine: true })
            _leaveReq.Damage += damage;
    }

    /// <summary>Points are for those who kill: what dies at the city is worth nothing.</summary>
    public override void MonsterDie(MonsterData monster, RoleData? attacker)
    {
        if (!IsEnabled || attacker?.Group is not { } killer || monster.Group is not MonsterGroupData group)
            return;
        // The group's score is given for each monster, not once per group: five monsters of a
        // group with score 10 bring 50.
        _leaveReq.WarPoint += group.Score;
        if (_statistics.TryGetValue(killer.Id, out CsPworldLeaveGuardMembers? member))
        {
            member.Kill++;
            member.Point += group.Score;
        }
        if (killer.IsMine)
            CountOwnKill(monster, group.Score);
        HostLuaBridge.UpdateTroopScore(killer.Id, group.Score);
        HostLuaBridge.KillMonster(killer.Id, monster.SerialNumber);
        if (IsMainCity(monster))
            DispatchEvent(MEventType.MoveCameraToCrystal, monster);
    }

    private void CountOwnKill(MonsterData monster, int score)
    {
        _leaveReq.Point += score;
        // Bosses are left out of this Kill but not out of the member's own Kill, which counts them
        // too.
        if (monster.Category != MonsterData.MonsterEnum.Boss)
        {
            _leaveReq.Kill++;
            return;
        }
        _leaveReq.KillBossCnt++;
        // Each kind of boss is listed once, while the counter takes each kill: boss 7 killed twice
        // gives a KillBossCnt of 2 and a single 7 in the list.
        if (!_leaveReq.KillBoss.Contains(monster.SerialNumber))
            _leaveReq.KillBoss.Add(monster.SerialNumber);
    }

    public override void MonsterGroupDie(RoleData? attacker, MonsterData last)
    {
        if (!IsEnabled || _clanGuardianLogic is not { } logic || last.Group is not { } group)
            return;
        // Taken off its way first, so that a dead group isn't moved any further.
        logic.RemoveGroup(group);
        // Both endings pass false, since GameOver doesn't read it; the city's remaining health in
        // the message tells them apart.
        if (group == _mainCity || logic.IsAllMonsterDead)
            GameOver(false);
    }

    /// <summary>May come again when the last monsters take the city with them: the result then says so.</summary>
    protected override void GameOver(bool isWin)
    {
        // Holds back further waves after the end. A second call writes Wave and RemainHp anew into
        // the same message and sends it again.
        _clanGuardianLogic?.PauseTime(fix.MaxValue);
        _leaveReq.Wave = _clanGuardianLogic?.PassWave ?? 0;
        // Health in ten-thousandths, rounded down: 250 of 1000 gives 2500. A city without a leader
        // gives 0.
        _leaveReq.RemainHp = _mainCity?.MainLeader is { } leader ? fix.FloorToInt(leader.Hp / leader.MaxHp * 10000) : 0;
        StageProxy.GameOver(_leaveReq);
    }

    public override bool IsMainCity(RoleData role) => IsEnabled && _mainCity != null && role == _mainCity.MainLeader;

    /// <summary>The monster group that a troop should fight.</summary>
    public GroupData? FindNearestMonster(TroopData troop) => IsEnabled ? _clanGuardianLogic?.FindNearestMonster(troop) : null;

    public override bool FindTarget(TroopData troop, out GroupData? target)
    {
        target = FindNearestMonster(troop);
        // The target may be set although the answer is false, namely when it is beyond the troop's
        // chase radius.
        return target != null && !troop.IsFarAwayTarget(target, troop.ChaseRadius);
    }

    public override bool FindGoal(TroopData troop, out GroupData? goal)
    {
        // Takes the same monster as FindTarget but without the limit of the chase radius. The
        // answer is true even if there is no monster, and goal is then null.
        goal = FindNearestMonster(troop);
        return true;
    }

    public override void PickUpProp(GroupData group, DropData drop)
    {
        // A pause of zero means that the drop has none. One drop may both hold the waves and kill
        // the monsters, the latter in the name of the group that picked it up.
        if (drop.PauseTime != fix.Zero)
            PauseTime(drop.PauseTime);
        if (drop.KillAllMonster)
            KillAllMonster(group);
    }

    /// <summary>Holds the waves.</summary>
    public void PauseTime(fix pauseTime)
    {
        if (IsEnabled)
            _clanGuardianLogic?.PauseTime(pauseTime);
    }

    public void KillAllMonster(GroupData attacker)
    {
        if (IsEnabled)
            _clanGuardianLogic?.KillAllMonster(attacker);
    }
}
