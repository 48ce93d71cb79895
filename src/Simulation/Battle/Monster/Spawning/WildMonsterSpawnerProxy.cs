/*
 * Turns the rows of a stage into groups that come at once, by the clock or on an event. Start must
 * run first, as it fetches the proxies; then AddMonsterGroup registers the rows, which spawn,
 * become entries in _spawner or wait in _trigger. EnterFrame looks once a second at the entries
 * and the ranges. Clock and events both end in the AddMonsterGroup that takes a row, which also
 * lists the living groups of each sub-group. Clear resets all of this state.
 */
using Protocol;
using SpawnCondition = CSCommon.WildMonster.Data.MonsterGroupConfig.SpawnCondition;

namespace CSCommon.WildMonsterSpawner;

/// <summary>Decides when each monster group of the stage enters the battle.</summary>
public partial class WildMonsterSpawnerProxy(GameFacade facade) : Proxy(facade)
{
    private const int Endless = int.MaxValue;

    /// <summary>Seconds between two looks at the clock and at the troops around.</summary>
    private static readonly fix CheckInterval = fix.One;

    private WildMonsterProxy _wildMonsterProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private StageProxy _stageProxy = null!;

    private readonly ObjectPool<SpawnerInfo> _spawner = new();
    private readonly Dictionary<SpawnCondition, List<MonsterGroupConfig>> _trigger = [];
    private readonly ListPool<MonsterGroupConfig> _listPool = new();
    private readonly Dictionary<int, List<MonsterGroupData>> _subGroupDic = [];
    private readonly ListPool<MonsterGroupData> _subGroupList = new();
    private bool _hasEnterRangeTrigger;
    private fix _elapse;
    private int _killMonsterCount;

    public override void Start()
    {
        _wildMonsterProxy = RetrieveProxy<WildMonsterProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
    }

    public override void Clear()
    {
        _elapse = fix.Zero;
        _hasEnterRangeTrigger = false;
        _trigger.Clear();
        // The dictionaries hold lists from these pools, so both are emptied together.
        _listPool.Reset();
        _spawner.Clear();
        _killMonsterCount = 0;
        _subGroupDic.Clear();
        _subGroupList.Reset();
    }

    /// <summary>Takes the groups of a stage. An unknown id ends the list.</summary>
    public void AddMonsterGroup(int[]? monsterGroupArray)
    {
        foreach (int id in monsterGroupArray ?? [])
        {
            if (_wildMonsterProxy.Manager.GetMonsterGroupConfig(id) is not { } configs)
                return;
            foreach (MonsterGroupConfig config in configs)
                Register(config);
        }
    }

    /// <param name="spawnPoint">Zero for the point that the row chooses.</param>
    public MonsterGroupData? AddMonsterGroup(MonsterGroupConfig config, fix3 spawnPoint)
    {
        MonsterGroupData? group = _wildMonsterProxy.AddMonsterGroup(config, spawnPoint, fix.Zero, fix.Zero);
        if (group == null || config.SubGroup == 0)
            return group;
        if (!_subGroupDic.TryGetValue(config.SubGroup, out List<MonsterGroupData>? groups))
            _subGroupDic.Add(config.SubGroup, groups = _subGroupList.Create());
        // SubGroupDie takes the group out of this list again and ends the sub-group when the list
        // is empty.
        groups.Add(group);
        return group;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        _elapse += deltaTime;
        if (_elapse < CheckInterval)
            return;
        // The rest is carried over, so no time is lost: 1.05 leaves 0.05. A long frame still gets
        // one look, and the next frames make up for it.
        _elapse -= CheckInterval;
        UpdateTimed(CheckInterval);
        TestRange();
    }

    private void Register(MonsterGroupConfig config)
    {
        // Rows short of numbers stop here, which is why later code can index Params by condition.
        if (config.SpawnInfo is not { } info || !HasParameters(config, info))
            return;
        fix[] p = info.Params ?? [];
        switch (info.Condition)
        {
            case SpawnCondition.EnterStage:
                AddMonsterGroup(config, fix3.zero);
                break;
            // A second number other than zero repeats: the first group comes at the next look, and
            // another p[0] seconds after the last has died.
            case SpawnCondition.Interval when p[1] != fix.Zero:
                AddTimed(config, fix.Zero, Endless, p[0], p[0]);
                break;
            case SpawnCondition.Interval:
                // Elapse starts at zero, so with 30 as p[0] the only group comes at the thirtieth
                // look.
                AddTimed(config, fix.Zero, 1, p[0], fix.Zero);
                break;
            case SpawnCondition.IntervalWithTimes:
                AddTimed(config, p[0], fix.FloorToInt(p[1]), p[2], p[2]);
                break;
            case SpawnCondition.Revive:
                AddTimed(config, p[0], Endless, p[1], p[1]);
                break;
            case SpawnCondition.PlayerOrTime:
                // Whichever comes first, p[1] seconds or p[0] troops left alive, cancels the
                // other.
                AddTimed(config, fix.Zero, 1, p[1], fix.Zero);
                Await(config, info.Condition);
                break;
            default:
                _hasEnterRangeTrigger |= info.Condition == SpawnCondition.EnterRange;
                Await(config, info.Condition);
                break;
        }
    }

    private static bool HasParameters(MonsterGroupConfig config, MonsterGroupConfig.SpawnTypeInfo info)
    {
        int count = info.Params?.Length ?? 0;
        bool isEnough = info.Condition switch
        {
            SpawnCondition.KillTroop or SpawnCondition.EnterRange or SpawnCondition.KillMonsterCount => count >= 1,
            SpawnCondition.Interval or SpawnCondition.Revive or SpawnCondition.PlayerOrTime => count >= 2,
            SpawnCondition.IntervalWithTimes => count >= 3,
            SpawnCondition.SubGroupDie => count >= 4,
            SpawnCondition.KillSpecificMonster => count >= 1,
            _ => true,
        };
        if (!isEnough)
            Log.Error($"MonsterGroup: the condition {info.Condition} of {config.Id} has too few numbers, the group never comes");
        return isEnough;
    }

    private SpawnerInfo AddTimed(MonsterGroupConfig config, fix delay, int times, fix interval, fix elapse)
    {
        SpawnerInfo timed = _spawner.Add();
        timed.Clear();
        timed.Config = config;
        timed.Delay = delay;
        timed.Times = times;
        timed.Interval = interval;
        timed.Elapse = elapse;
        return timed;
    }

    // The last to come goes first.
    private void UpdateTimed(fix dt)
    {
        for (int i = _spawner.Count - 1; i >= 0; i--)
        {
            SpawnerInfo timed = _spawner[i];
            SpawnCondition condition = timed.Config.SpawnInfo!.Condition;
            // A Revive entry stands still while its group lives; MonsterGroupDie sets it going
            // again.
            if (condition == SpawnCondition.Revive && timed.MonsterGroupData != null)
                continue;
            timed.Delay -= dt;
            if (timed.Delay > fix.Zero)
                continue;
            // With Delay 5, Interval 10 and Elapse 10, the fifth look brings the delay to zero and
            // Elapse to 11, so the group comes then.
            timed.Elapse += dt;
            // Interval also waits for its group to die; IntervalWithTimes does not, so its groups
            // can live side by side.
            if ((condition == SpawnCondition.Interval && timed.MonsterGroupData != null) || timed.Elapse < timed.Interval)
                continue;
            timed.Elapse -= timed.Interval;
            // A turn is spent even if no group comes of it. Only the latest group is linked below,
            // so the death of an older one does not touch the entry.
            timed.Times--;
            timed.MonsterGroupData = AddMonsterGroup(timed.Config, timed.SpawnPoint);
            if (timed.Times >= 1)
                continue;
            // Once removed, the entry no longer counts in HasSubGroupInSpawner, so the death of
            // its last group can end the sub-group.
            _spawner.Remove(timed);
            if (condition == SpawnCondition.PlayerOrTime)
                Withdraw(timed.Config, condition);
        }
    }
}
