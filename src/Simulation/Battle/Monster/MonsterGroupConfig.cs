/*
 * Holds one row of the monster group table, with the group's leaders and its way of attacking;
 * WildMonsterFactory builds it from the row's cells, and the spawner and the group made from it
 * keep it.
 */
namespace CSCommon.WildMonster.Data;

public class MonsterGroupConfig
{
    public MonsterInfo[]? Leaders { get; set; }
    public fix LeaderPowerFactor { get; set; }
    public int LeaderPropertyScalingId { get; set; }

    /// <summary>When the group attacks.</summary>
    public enum AttackModeEnum
    {
        None = 0,
        Active = 1,
        Passive = 2,
        HateAttack = 3,
        Summon = 4,
        Teleport = 5,
        AddBuff = 6,
        ReleaseSkill = 7,
        Spring = 8,
    }

    public AttackModeEnum AttackMode { get; set; }

    public class MonsterInfo
    {
        /// <summary>Serial number of the monster.</summary>
        public int Id;
    }
}
