namespace CSCommon.WildMonster.Data;

public partial class MonsterGroupConfig
{
    /// <summary>What a group does about others.</summary>
    public enum AttackModeEnum
    {
        None = 0,

        /// <summary>Attacks whoever comes near.</summary>
        Active = 1,

        /// <summary>Strikes back.</summary>
        Passive = 2,

        /// <summary>Part of a wave that marches on the main city.</summary>
        HateAttack = 3,

        /// <summary>Guards who summoned it.</summary>
        Summon = 4,

        Teleport = 5,
        AddBuff = 6,
        ReleaseSkill = 7,
        Spring = 8,
    }

    /// <summary>Where a group goes when nobody disturbs it.</summary>
    public enum ActionTypeEnum
    {
        None = 0,
        Patrol = 1,
        RandomInSafeArea = 2,
        RandomInMap = 3,
        WayPoint = 4,
    }

    /// <summary>When a group appears. The numbers that follow the condition are named with each.</summary>
    public enum SpawnCondition
    {
        EnterStage = 0,

        /// <summary>Seconds; whether again, each time after the group before is gone.</summary>
        Interval = 1,

        /// <summary>How many troops a troop has killed.</summary>
        KillTroop = 2,

        /// <summary>The monster; whether again; then how often, seconds between, seconds before.</summary>
        KillSpecificMonster = 3,

        /// <summary>Distance beyond a troop's attack radius.</summary>
        EnterRange = 4,

        /// <summary>Dead monsters; whether again.</summary>
        KillMonsterCount = 5,

        /// <summary>Seconds before; how often; seconds between.</summary>
        IntervalWithTimes = 6,

        /// <summary>Seconds before the first; seconds from a group's end to the next.</summary>
        Revive = 7,

        /// <summary>The sub-group; seconds before; how often; seconds between.</summary>
        SubGroupDie = 8,

        /// <summary>Troops that are left; the latest time.</summary>
        PlayerOrTime = 9,
    }

    /// <param name="Id">Serial number of the monster.</param>
    /// <param name="Rotation">Radians.</param>
    /// <param name="LocalPosition">Place in the group.</param>
    public sealed record MonsterInfo(int Id, fix Rotation, fix3 LocalPosition);

    public sealed class SpawnTypeInfo
    {
        public SpawnCondition Condition { get; private init; }

        public fix[]? Params { get; private init; }

        internal static SpawnTypeInfo? Of(fix[]? numbers) => numbers is not { Length: > 0 } ? null : new()
        {
            Condition = (SpawnCondition)fix.FloorToInt(numbers[0]),
            Params = numbers.Length > 1 ? numbers[1..] : null,
        };
    }
}
