/*
 * Pulls free soldiers to a troop until they can be recruited. Suck finds them through the
 * spawner's manager, and SuckRole claims each for the troop and starts it chasing. Update then
 * checks the distance, moves those in reach to RecruitedSoldiers, and hands them to
 * RecruitSoldiers at its next run. Each troop has at most one SuckInfo, which stays while either
 * of its lists has entries. Update has to run in each frame, and TroopDie when the troop dies.
 */
namespace CSCommon.SoldierSpawner;

/// <summary>Draws free soldiers to a troop. Whoever arrives is recruited in the next frame.</summary>
public class SuckSoldierHandler
{
    private const int SpeedConfig = 149;

    private readonly SoldierSpawnerProxy _soldierSpawner;
    private readonly MotionProxy _motionProxy;
    private readonly ObjectPool<SuckInfo> _suckers = new();
    /// <summary>
    /// Reused for each move, so it's cleared before it is filled.
    /// </summary>
    private readonly MotionProxy.MotionParams _motionParams = new();
    private readonly fix _suckSpeed;
    private readonly fix _suckAccSpeed;

    public SuckSoldierHandler(SoldierSpawnerProxy soldierSpawner)
    {
        _soldierSpawner = soldierSpawner;
        _motionProxy = soldierSpawner.RetrieveProxy<MotionProxy>();
        MiscConfig.Get(SpeedConfig, 0, out _suckSpeed);
        MiscConfig.Get(SpeedConfig, 1, out _suckAccSpeed);
    }

    /// <summary>A troop and the soldiers on their way to it.</summary>
    public class SuckInfo
    {
        public TroopData Troop = null!;
        public readonly List<SoldierData> Soldiers = [];

        /// <summary>They have arrived.</summary>
        public readonly List<SoldierData> RecruitedSoldiers = [];
    }

    /// <summary>Draws the soldiers within a radius, at least one and then at most so many.</summary>
    public void Suck(TroopData troop, fix radius, int maxCount)
    {
        if (troop.IsDead)
            return;
        fix3 position = troop.Position;
        // The query takes a square; the loop below cuts it to a circle.
        fix side = radius * fix.Two;
        var area = new RectFix(position.x - radius, position.z - radius, side, side);
        if (_soldierSpawner.Manager.QuerySoldiers(area, null) is not { Count: > 0 } soldiers)
            return;
        // Compares squares and spares a root: with a radius of 5 the limit is 25, so a soldier 3
        // and 4 away just counts.
        fix reach = radius * radius;
        SuckInfo? sucker = null;
        for (int i = soldiers.Count - 1; i >= 0; i--)
        {
            if ((soldiers[i].Position - position).lengthSquared > reach)
                continue;
            SuckRole(sucker ??= FindSucker(troop) ?? CreateSucker(troop), soldiers[i]);
            // Tested after the draw, so a maxCount of 0 still draws one.
            if (--maxCount < 1)
                return;
        }
    }

    /// <summary>Draws the soldiers in the troop's view. Returns for how many they count.</summary>
    public int Suck(TroopData troop, int maxCount)
    {
        if (maxCount == 0 || troop.IsDead)
            return 0;
        RectFix area = troop.Formation.GetViewRect(troop.Position);
        if (_soldierSpawner.Manager.QuerySoldiers(area, null) is not { Count: > 0 } soldiers)
            return 0;
        int sum = 0;
        SuckInfo sucker = FindSucker(troop) ?? CreateSucker(troop);
        foreach (SoldierData soldier in soldiers)
        {
            SuckRole(sucker, soldier);
            // Counts by worth, so the sum can pass maxCount: with 3 for each soldier and a limit
            // of 5, it stops at 6.
            sum += _soldierSpawner.PickUpSoldierTimes(soldier.Position);
            if (sum >= maxCount)
                break;
        }
        return sum;
    }

    private void SuckRole(SuckInfo sucker, SoldierData soldier)
    {
        sucker.Soldiers.Add(soldier);
        // Claims the soldier: QuerySoldiers leaves out those with a Group, so no other troop picks
        // it up on the way.
        soldier.Group = sucker.Troop;
        soldier.Speed = _suckSpeed;
        _motionParams.Clear();
        _motionParams.Source = soldier;
        _motionParams.Pattern = Pattern.Chase;
        _motionParams.Acceleration = _suckAccSpeed;
        _motionParams.Target = sucker.Troop;
        _motionProxy.Move(_motionParams);
        _motionProxy.DispatchEvent(MEventType.MoveRole, _motionParams);
        MEventType.AnimationParam.Role = soldier;
        MEventType.AnimationParam.Name = "idle";
        _motionProxy.DispatchEvent(MEventType.PlayAnimation, MEventType.AnimationParam);
    }

    private SuckInfo? FindSucker(TroopData troop)
    {
        foreach (SuckInfo sucker in _suckers)
        {
            if (sucker.Troop == troop)
                return sucker;
        }
        return null;
    }

    private SuckInfo CreateSucker(TroopData troop)
    {
        // The pool may hand back a used entry, so its lists are emptied.
        SuckInfo sucker = _suckers.Add();
        sucker.Troop = troop;
        sucker.Soldiers.Clear();
        sucker.RecruitedSoldiers.Clear();
        return sucker;
    }

    public void Update()
    {
        for (int i = _suckers.Count - 1; i >= 0; i--)
        {
            SuckInfo sucker = _suckers[i];
            TroopData troop = sucker.Troop;
            // Recruits those found by the last run before looking for new ones, which makes the
            // delay of one frame.
            _soldierSpawner.RecruitSoldiers(troop, sucker.RecruitedSoldiers);
            sucker.RecruitedSoldiers.Clear();
            fix3 position = troop.Position;
            for (int k = sucker.Soldiers.Count - 1; k >= 0; k--)
            {
                SoldierData soldier = sucker.Soldiers[k];
                if (!Data.SoldierSpawnerManager.IsWithinReach(troop, position.x, position.z, soldier.Position))
                    continue;
                sucker.Soldiers.RemoveAt(k);
                sucker.RecruitedSoldiers.Add(soldier);
            }
            // Kept while somebody is in either list; those who have just arrived still need the
            // next run.
            if (sucker.Soldiers.Count == 0 && sucker.RecruitedSoldiers.Count == 0)
                _suckers.Remove(sucker);
        }
    }

    /// <summary>The soldiers on their way to a troop go with it.</summary>
    public void TroopDie(TroopData troop)
    {
        if (FindSucker(troop) is not { } sucker)
            return;
        // Both lists have to go: whoever has arrived but isn't recruited yet is still a free
        // soldier in Manager.
        foreach (SoldierData soldier in sucker.Soldiers)
            _soldierSpawner.RemoveFarmer(soldier);
        foreach (SoldierData soldier in sucker.RecruitedSoldiers)
            _soldierSpawner.RemoveFarmer(soldier);
        sucker.Soldiers.Clear();
        sucker.RecruitedSoldiers.Clear();
        _suckers.Remove(sucker);
    }
}
