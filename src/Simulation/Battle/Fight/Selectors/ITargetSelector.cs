namespace CSCommon.Fight;

/// <summary>Picks the target of a skill.</summary>
public interface ITargetSelector
{
    fix IgnoreRadius { get; set; }

    /// <summary>Seeks allies, the attacker among them, instead of enemies.</summary>
    bool FindSameFaction { get; set; }

    /// <summary>Units that the search skips.</summary>
    HashSet<RoleData> Excludes { get; }

    /// <summary>How many attackers may have one target; 0 for any number.</summary>
    fix HateCount { get; set; }

    void Clear();

    /// <param name="radius">0 for the selector's own.</param>
    RoleData? FindTarget(RoleData attacker, fix3 attackPos, fix radius);

    /// <summary>Whether there is any target, which is sooner known than the best one.</summary>
    bool HasTarget(RoleData attacker, fix3 attackPos);
}
