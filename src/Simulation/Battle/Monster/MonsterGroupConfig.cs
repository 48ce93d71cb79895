namespace CSCommon.WildMonster.Data;

public class MonsterGroupConfig
{
    public MonsterInfo[]? Leaders { get; set; }
    public fix LeaderPowerFactor { get; set; }
    public int LeaderPropertyScalingId { get; set; }

    public class MonsterInfo
    {
        /// <summary>Serial number of the monster.</summary>
        public int Id;
    }
}
