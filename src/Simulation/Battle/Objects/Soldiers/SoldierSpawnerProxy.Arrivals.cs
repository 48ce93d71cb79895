/*
 * Brings soldiers to a troop that owns them from the moment they appear. AddArrival makes one
 * through the converter, Enlist puts it on _defeatedSoldierList and into the troop, and a
 * BirthTime set by the caller says how long it waits. WaitDefeatedSoldierBorn counts that time
 * down and then sends the soldier to its place in the formation, where MoveToFormationEnd lets it
 * join in. SpawnDefeatedSoldier feeds the same path after a kill: it works out a number and splits
 * it between the attacker and its teammates. HeroTowerSpawnSoldier bypasses the wait.
 */
using System.Numerics;

namespace CSCommon.SoldierSpawner;

// Soldiers that belong to a troop from the start: they appear nearby, wait a moment and walk to their place.
public partial class SoldierSpawnerProxy
{
    private const int TenThousand = 10000;
    /// <summary>
    /// Ends the flight before the soldier's wait does: a BirthTime of 0.8 gives a flight of 0.6.
    /// </summary>
    private const float FlightLead = 0.2f;

    // Single precision converted.
    private static readonly fix2 BirthTimeRange = new(0.8f, 1.3f);

    private static readonly fix PoisonSpawnRadius = fix.Two;

    /// <summary>
    /// Holds an arrival only while its BirthTime runs, whether it came from a defeated troop or
    /// not. It already belongs to its troop by then.
    /// </summary>
    private readonly List<SoldierData> _defeatedSoldierList = [];
    private readonly SortedDictionary<GroupData, fix> _shareWeight = [];
    private fix _returnSpeedFactor;

    /// <summary>The part of a winner's lost power that comes back as soldiers, in ten-thousandths.</summary>
    private int _convertSoldierFactor;

    public SoldierData? SpawnSoldier(TroopData troop, fix3 position, int effectId)
    {
        SoldierData? soldier = AddArrival(troop, position);
        if (soldier == null)
            return null;
        // Only a default: Launch replaces it after this returns, which is in time because the
        // countdown runs later, in WaitDefeatedSoldierBorn.
        soldier.BirthTime = MathUtils.ZeroTwo;
        Enlist(troop, soldier);
        _effectProxy.AddEffect(soldier, effectId);
        return soldier;
    }

    /// <summary>So many soldiers around the troop.</summary>
    public void SpawnSoldier(TroopData troop, int count, int effectId)
    {
        fix radius = troop.PickUpRadius;
        for (int i = 0; i < count; i++)
            SpawnSoldier(troop, GetRandomSpawnPoint(troop.Position, radius), effectId);
    }

    /// <summary>Soldiers around the troop that come flying from a point.</summary>
    public void SpawnSoldierWithLaunchEffect(TroopData? troop, fix3 launchPoint, int count)
    {
        if (troop == null)
            return;
        fix radius = troop.PickUpRadius;
        for (int i = 0; i < count; i++)
            Launch(troop, launchPoint, GetRandomSpawnPoint(troop.Position, radius));
    }

    private void Launch(TroopData troop, fix3 launchPoint, fix3 point)
    {
        SoldierData? soldier = SpawnSoldier(troop, point, 0);
        if (soldier == null)
            return;
        // Has to come before ShowFlight, which takes the length of the flight from BirthTime.
        soldier.BirthTime = DrawBirthTime();
        if (troop.IsObserved)
            ShowFlight(soldier, launchPoint, point);
    }

    private fix DrawBirthTime() => Random.NextFix(BirthTimeRange.x, BirthTimeRange.y);

    /// <summary>A soldier of one of the troop's kinds that faces it; none when the troop has enough.</summary>
    private SoldierData? AddArrival(TroopData troop, fix3 point)
    {
        // Points from the soldier to the troop, so with the troop 5 away straight along z the
        // angle is atan2(5, 0), a quarter turn.
        fix3 way = troop.Position - point;
        SoldierData? soldier = _soldierConverter.Convert(troop, point, fixMath.atan2(way.z, way.x));
        if (soldier != null)
            soldier.Speed = troop.Formation.Speed * _returnSpeedFactor;
        return soldier;
    }

    private void Enlist(TroopData troop, SoldierData soldier)
    {
        soldier.IsWaitingBorn = true;
        _defeatedSoldierList.Add(soldier);
        _troopsProxy.RecruitSoldier(troop, soldier);
    }

    private void ShowFlight(SoldierData soldier, fix3 startPoint, fix3 spawnPoint)
    {
        DispatchEvent(MEventType.HideRole, soldier);
        AddRecruitEffect(soldier, startPoint, spawnPoint);
    }

    public void AddRecruitEffect(SoldierData soldier, fix3 startPoint, fix3 spawnPoint)
    {
        MEventType.RecruitParamClass param = MEventType.RecruitParam;
        param.Role = soldier;
        param.IsDefeatedSoldier = true;
        param.StartPoint = (Vector3)startPoint;
        param.Destination = (Vector3)spawnPoint;
        param.Duration = (float)soldier.BirthTime - FlightLead;
        param.Effect = Config.EffectSpawnDefeatedSoldierFly;
        DispatchEvent(MEventType.AddRecruitEffect, param);
    }

    /// <summary>In some stages a soldier found in the poison counts several times. False where it counts once.</summary>
    private bool PickupSoldierTimes(TroopData troop, fix3 point)
    {
        int times = TimesInPoison(point);
        if (times == 0)
            return false;
        for (int i = 0; i < times; i++)
            Launch(troop, point, GetRandomSpawnPoint(point, PoisonSpawnRadius));
        // True even when the troop was full and Launch added nobody, so the caller doesn't convert
        // one more soldier on top.
        return true;
    }

    /// <summary>For how many a free soldier at the point counts.</summary>
    public int PickUpSoldierTimes(fix3 point) => TimesInPoison(point) is var times and not 0 ? times : 1;

    /// <summary>0 where nothing is multiplied.</summary>
    private int TimesInPoison(fix3 point)
    {
        int times = _stageProxy.Mode.StageFeature?.PickUpSoldierTimesInPoison ?? 0;
        return times == 0 || _safeAreaProxy.IsInSafeArea(point, fix.One, false) ? 0 : times;
    }

    private void WaitDefeatedSoldierBorn(fix deltaTime)
    {
        // Backwards, so that RemoveAt doesn't shift an entry that is still to be visited.
        for (int i = _defeatedSoldierList.Count - 1; i >= 0; i--)
        {
            SoldierData soldier = _defeatedSoldierList[i];
            // A soldier whose troop is gone or dead doesn't start its walk; for an observed troop
            // the flight effect has to be taken down too.
            if (soldier.Group is not { IsDead: false } group)
            {
                _defeatedSoldierList.RemoveAt(i);
                if (soldier.Group is { IsObserved: true })
                    DispatchEvent(MEventType.RemoveRecruitEffect, soldier);
                continue;
            }
            soldier.BirthTime -= deltaTime;
            if (soldier.BirthTime > fix.Zero)
                continue;
            _defeatedSoldierList.RemoveAt(i);
            // In an attacking troop the flag stays up until MoveToFormationEnd clears it, at the
            // end of the walk.
            if (!group.IsAttacking)
                soldier.IsWaitingBorn = false;
            _roleProxy.MoveRole(soldier, group.Position + soldier.LocalPosition, MoveToFormationEnd);
        }
    }

    /// <summary>
    /// A walk that succeeded leads back to what the troop is doing; a failed one leads into the
    /// fight, if the troop is attacking and the battle still runs.
    /// </summary>
    private void MoveToFormationEnd(bool success, IMovable movable)
    {
        if (movable is not SoldierData soldier)
            return;
        soldier.IsWaitingBorn = false;
        if (soldier.IsDead)
            return;
        if (success)
            _troopsProxy.SyncTroopBehaviour(soldier);
        else if (soldier.Group is { IsAttacking: true } && !GameState.IsFinished)
            _unitsAIProxy.StartFight(soldier);
    }

    /// <summary>
    /// True during the countdown only. IsWaitingBorn can outlast it, up to the end of the walk.
    /// </summary>
    public bool IsWaitingSpawn(SoldierData soldier) => _defeatedSoldierList.Contains(soldier);

    public void TroopDie(TroopData troop)
    {
        _suckSoldierHandler?.TroopDie(troop);
        for (int i = _defeatedSoldierList.Count - 1; i >= 0; i--)
        {
            if (_defeatedSoldierList[i].Group == troop)
                _defeatedSoldierList.RemoveAt(i);
        }
    }

    /// <summary>The soldiers of a defeated troop go to those who hurt it.</summary>
    public void SpawnDefeatedSoldier(TroopData attacker, TroopData target)
    {
        if (_stageProxy.NoDrop || !_stageProxy.Mode.LeavesSoldiers || attacker.IsDead)
            return;
        int total = CountDefeatedSoldiers(attacker, target);
        if (attacker.Teammate.Count > 0)
        {
            _propProxy.CalculateShareWeight(attacker, target, _shareWeight);
            // Shares come from the whole, not from what is left, so their order doesn't change
            // them. The attacker keeps the remainder: of 10 with weights 0.25 and 0.35, the
            // teammates get 2 and 3 and the attacker 5.
            int whole = total;
            foreach ((GroupData group, fix weight) in _shareWeight)
            {
                if (group.IsDead || group == attacker || group is not TroopData teammate)
                    continue;
                int share = fixMath.floorToInt(whole * weight);
                if (share == 0)
                    continue;
                total -= share;
                ShareDefeatedSoldier(teammate, target, share);
            }
        }
        ShareDefeatedSoldier(attacker, target, total);
    }

    /// <summary>
    /// Measures the target in soldiers of the attacker's initial power, then looks that worth up in
    /// the curve. With a soldier power of 50, a target that peaked at 1000 is worth 20, plus its
    /// heroes. An initial power of 0 leaves only the heroes.
    /// </summary>
    private int CountDefeatedSoldiers(TroopData attacker, TroopData target)
    {
        int soldierPower = attacker.InitialSoldierPower;
        int heroes = target.MaxHeroCount * (_stageProxy.Grade?.HeroToSoldiers ?? 0);
        int worth = heroes + (soldierPower == 0 ? 0 : (int)(target.HistoryMaxPower / soldierPower));
        int count = AdjustDefeatedSoldierByStageFeature(Manager.ConvertSoldierCount(worth));
        int bonus = attacker.KillBonusTimes >= 2 ? attacker.KillBonusTimes : 1;
        // Multiplied before the division, which would otherwise cut small losses to 0. A loss of
        // 400 at a factor of 2500 gives 100, or 2 soldiers of power 50; the bonuses don't multiply
        // them.
        long lostPower = (attacker.HistoryMaxPower - attacker.Power) * _convertSoldierFactor / TenThousand;
        int lost = soldierPower == 0 ? 0 : (int)(lostPower / soldierPower);
        return count * (attacker.IsMine ? _stageProxy.Mode.SoldierBonus : 1) * bonus + lost;
    }

    /// <summary>
    /// Rounds up, so 5 at 1.5 times becomes 8. A factor of 0 means no change.
    /// </summary>
    private int AdjustDefeatedSoldierByStageFeature(int count) =>
        _stageProxy.Mode.StageFeature is { } feature && feature.DefeatedSoldierTimes != fix.Zero
            ? fixMath.ceilToInt(count * feature.DefeatedSoldierTimes)
            : count;

    private void ShareDefeatedSoldier(TroopData attacker, TroopData target, int count)
    {
        fix radius = attacker.PickUpRadius;
        for (int i = 0; i < count; i++)
        {
            fix3 point = GetRandomSpawnPoint(target.Position, radius);
            SoldierData? soldier = AddArrival(attacker, point);
            if (soldier == null)
                continue;
            soldier.BirthTime = DrawBirthTime();
            Enlist(attacker, soldier);
            if (attacker.IsObserved)
                ShowFlight(soldier, target.Position, point);
            else
                _effectProxy.AddEffect(soldier, Config.EffectSpawnOtherDefeatedSoldier);
        }
    }

    /// <summary>Copies the hero's mercenary; it fights at once.</summary>
    public SoldierData? HeroTowerSpawnSoldier(TroopData troop, HeroData hero, fix3 buildPos)
    {
        if (hero.Mercenary is not { } model)
            return null;
        SoldierData? soldier = _troopsProxy.AddSoldier(
            troop, model.AttributeId, model.SerialNumber, model.Level, buildPos, fix.Zero);
        // Starts the fight directly, without _defeatedSoldierList and its countdown.
        if (soldier != null)
            _unitsAIProxy.StartFight(soldier);
        return soldier;
    }
}
