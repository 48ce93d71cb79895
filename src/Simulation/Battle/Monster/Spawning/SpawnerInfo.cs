namespace CSCommon.WildMonsterSpawner;

/// <summary>Groups of one row that come by the clock.</summary>
public class SpawnerInfo
{
    public MonsterGroupConfig Config = MonsterGroupConfig.None;

    /// <summary>Seconds until the interval begins to count.</summary>
    public fix Delay;

    public fix Elapse;
    public fix Interval;

    /// <summary>How many groups are still to come.</summary>
    public int Times;

    /// <summary>The group that came last, while it lives.</summary>
    public MonsterGroupData? MonsterGroupData;

    /// <summary>Zero for the point that the row chooses.</summary>
    public fix3 SpawnPoint;

    public void Clear()
    {
        Config = MonsterGroupConfig.None;
        Delay = Elapse = Interval = fix.Zero;
        Times = 0;
        MonsterGroupData = null;
        SpawnPoint = fix3.zero;
    }
}
