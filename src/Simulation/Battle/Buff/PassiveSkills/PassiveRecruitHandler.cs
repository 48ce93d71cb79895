/*
 * Recruits soldiers in two steps. When an entry's timer fires, RecruitSoldier picks the landing
 * points, starts a flight effect for each and notes how long the flight takes; SpawnSoldier then
 * counts that time and creates the soldier on arrival. A repeating entry stays until RemoveRecruit
 * or Clear, while a single one is dropped by Update once it has fired and its last soldier has
 * landed.
 */
namespace CSCommon.PassiveSkill;

/// <summary>Soldiers that a hero recruits; each flies to a point around the troop.</summary>
internal sealed class PassiveRecruitHandler
{
    private const int MiscRow = 2;
    private const int FlySpeedIndex = 3;

    private readonly ObjectPool<RecruitInfo> _recruitList = new();
    private readonly SoldierSpawnerProxy _soldierSpawner;
    /// <summary>
    /// Used for both the effect and the delay, so that the soldier appears as the effect arrives;
    /// it is a divisor and must not be zero.
    /// </summary>
    private readonly fix _flySpeed;

    public PassiveRecruitHandler(SoldierSpawnerProxy soldierSpawner)
    {
        _soldierSpawner = soldierSpawner;
        MiscConfig.Get(MiscRow, FlySpeedIndex, out _flySpeed);
    }

    public void AddRecruitInfo(HeroData hero, PassiveSkillData.RecruitInfo? recruit)
    {
        if (recruit == null)
            return;
        // Entries come from a pool and may hold the state of an earlier recruit, so every field is
        // set again here.
        RecruitInfo info = _recruitList.Add();
        info.Hero = hero;
        info.Recruit = recruit;
        info.SpawnList.Clear();
        info.Elapse = fix.Zero;
        info.IsTriggered = false;
    }

    public void Update(fix deltaTime)
    {
        for (int i = _recruitList.Count - 1; i >= 0; i--)
        {
            RecruitInfo info = _recruitList[i];
            // Runs before the timer, so soldiers recruited in this pass start counting down in the
            // next one.
            SpawnSoldier(info, deltaTime);
            if (info.Recruit.Repeat || !info.IsTriggered)
            {
                if (!PassiveTimer.Step(ref info.Elapse, deltaTime, info.Recruit.Interval))
                    continue;
                info.IsTriggered = true;
                RecruitSoldier(info);
            }
            else if (info.SpawnList.Count == 0)
            {
                _recruitList.Remove(i);
            }
        }
    }

    /// <summary>Soldiers still in flight are gone as well.</summary>
    public void RemoveRecruit(HeroData hero)
    {
        for (int i = _recruitList.Count - 1; i >= 0; i--)
        {
            if (_recruitList[i].Hero != hero)
                continue;
            _recruitList.Remove(i);
            _soldierSpawner.DispatchEvent(MEventType.RemoveRecruitEffect, hero);
        }
    }

    public void Clear() => _recruitList.Reset();

    private void SpawnSoldier(RecruitInfo info, fix deltaTime)
    {
        for (int i = info.SpawnList.Count - 1; i >= 0; i--)
        {
            SpawnInfo spawn = info.SpawnList[i];
            spawn.Elapse += deltaTime;
            // SpawnInfo is a struct, so the changed copy has to be written back or the time would
            // be lost.
            info.SpawnList[i] = spawn;
            if (spawn.Elapse < spawn.Delay)
                continue;
            info.SpawnList.RemoveAt(i);
            // The group is looked up on landing, not at recruitment; if the hero is in no troop by
            // then, the soldier is dropped.
            if (info.Hero.Group is TroopData troop)
                _soldierSpawner.SpawnSoldier(troop, spawn.SpawnPoint, info.Recruit.SoldierEffect);
        }
    }

    private void RecruitSoldier(RecruitInfo info)
    {
        if (info.Hero.Group is not TroopData troop)
            return;
        for (int i = 0; i < info.Recruit.Count; i++)
        {
            fix3 point = _soldierSpawner.GetRandomSpawnPoint(troop.Position, troop.PickUpRadius);
            fix distance = (point - info.Hero.Position).length;
            // The delay is the flight time from the hero: a distance of 10 at a speed of 4 gives
            // 2.5.
            info.SpawnList.Add(new SpawnInfo(point, distance / _flySpeed));
            AddRecruitEffect(info, point);
        }
    }

    private void AddRecruitEffect(RecruitInfo info, fix3 point)
    {
        // This parameter object is shared between events, so each field used here is set anew for
        // every soldier.
        MEventType.RecruitParamClass param = MEventType.RecruitParam;
        param.IsDefeatedSoldier = false;
        param.Role = info.Hero;
        param.StartPoint = info.Hero.Position.ToFloatVec();
        param.Destination = point.ToFloatVec();
        param.Speed = _flySpeed;
        param.Effect = info.Recruit.FlyEffect != 0 ? info.Recruit.FlyEffect : Config.EffectSpawnDefeatedSoldierFly;
        _soldierSpawner.DispatchEvent(MEventType.AddRecruitEffect, param);
    }

    private sealed class RecruitInfo
    {
        public HeroData Hero = null!;
        public PassiveSkillData.RecruitInfo Recruit = null!;
        public readonly List<SpawnInfo> SpawnList = [];
        public fix Elapse;
        public bool IsTriggered;
    }

    private struct SpawnInfo(fix3 spawnPoint, fix delay)
    {
        public readonly fix3 SpawnPoint = spawnPoint;
        public readonly fix Delay = delay;
        public fix Elapse = fix.Zero;
    }
}
