namespace CSCommon.TroopsAI.Data;

/// <summary>
/// A temper of robots: how likely a troop takes each decision. A chance is a base value times factors that depend on how
/// things stand.
/// </summary>
public partial class TroopAIData
{
    public const int Columns = 53;

    public TroopAIData(RowCells cells)
    {
        var row = new Reader(cells);
        Id = row.Int();
        Comprehensive = row.Int();
        Threat = new(row, hasPoison: false);
        Counter = new(row);
        Select = new(row, hasPoison: true);
        Switch = new(row, hasPoison: false);
        Flee = new(row, hasPoison: false);
        StopChasing = new(row, hasPoison: true);
        ExitPoison = new(row);
        AssembleConverge = new(row);
        AssembleFight = new(row);
        AssembleSupport = new(row);
        Idle = new(row);
    }

    public int Id { get; }

    /// <summary>The scale by which the troop weighs a fight as a whole.</summary>
    public int Comprehensive { get; }

    /// <summary>To stand about instead of picking things up.</summary>
    public ProbabilityIdle Idle { get; }

    /// <summary>To run from an enemy nearby.</summary>
    public Probability Threat { get; }

    /// <summary>To strike back at an attacker.</summary>
    public ProbabilityCounter Counter { get; }

    /// <summary>To go for the nearest enemy.</summary>
    public Probability Select { get; }

    /// <summary>To leave a target for another.</summary>
    public Probability Switch { get; }

    /// <summary>To run from the target.</summary>
    public Probability Flee { get; }

    public Probability StopChasing { get; }
    public ProbabilityPoison ExitPoison { get; }

    /// <summary>To gather around the captain.</summary>
    public ProbabilityAssembleConverge AssembleConverge { get; }

    /// <summary>To join a teammate's fight.</summary>
    public ProbabilityAssembleFight AssembleFight { get; }

    /// <summary>To help a teammate who is attacked.</summary>
    public ProbabilityAssembleSupport AssembleSupport { get; }

    // The order of the products is part of the result.
    public static fix GetProbability(
        Probability block, fix powerRatio, int skillCount, fix stageTime, fix comprehensive, bool isPlayer, bool isTroop, bool isInPoison)
    {
        fix chance = block.Base;
        if (isPlayer)
            chance *= block.Player;
        chance *= GetZone(block.Power, powerRatio, isTroop);
        chance *= GetZone(block.Skill, skillCount, isTroop);
        chance *= GetZone(block.StageTime, stageTime, isTroop);
        chance *= GetZone(block.Comprehensive, comprehensive, isTroop);
        if (isInPoison && block.TargetInPoison != null)
            chance *= GetZone(block.TargetInPoison, stageTime, isTroop);
        return chance;
    }

    public static fix GetProbability(ProbabilityIdle block, fix stageTime) =>
        block.Base == fix.Zero ? fix.Zero : block.Base * GetZone(block.StageTime, stageTime, true);

    public static fix GetProbability(
        ProbabilityCounter block, fix powerRatio, fix invertPowerRatio, fix stageTime, fix comprehensive, bool isPlayer, bool isTroop)
    {
        fix chance = block.Base;
        if (isPlayer)
            chance *= block.Player;
        chance *= GetZone(block.Power, powerRatio, isTroop);
        if (invertPowerRatio != fix.Zero)
            chance *= GetZone(block.InvertPower, invertPowerRatio, isTroop);
        chance *= GetZone(block.StageTime, stageTime, isTroop);
        return chance * GetZone(block.Comprehensive, comprehensive, isTroop);
    }

    public static fix GetProbability(ProbabilityPoison block, fix powerRatio, fix poisonTime, fix stageTime) =>
        block.Base * GetZone(block.PoisonTime, poisonTime, true) * GetZone(block.StageTime, stageTime, true)
        * GetZone(block.Power, powerRatio, true);

    public static fix GetProbability(ProbabilityAssembleConverge block, fix distance) =>
        block.Base * GetZone(block.Distance, distance, true);

    public static fix GetProbability(ProbabilityAssembleFight block, fix powerRatio) =>
        block.Base * GetZone(block.Power, powerRatio, true);

    public static fix GetProbability(ProbabilityAssembleSupport block, fix distance, fix powerRatio) =>
        block.Base * GetZone(block.Distance, distance, true) * GetZone(block.Power, powerRatio, true);

    /// <summary>The factor of the first range that holds the value, else of the last one.</summary>
    public static fix GetZone(Zone[]? zones, fix value, bool isTroop)
    {
        if (zones is not { Length: > 0 })
            return fix.One;
        Zone found = zones[^1];
        for (int i = 0; i < zones.Length; i++)
        {
            if (zones[i].Min > value || value >= zones[i].Max)
                continue;
            found = zones[i];
            break;
        }
        return isTroop ? found.ValueForTroop : found.ValueForMonster;
    }

    public static fix GetZone(ZoneSkill[]? zones, int count, bool isTroop)
    {
        if (zones is not { Length: > 0 })
            return fix.One;
        ZoneSkill found = zones[^1];
        for (int i = 0; i < zones.Length; i++)
        {
            if (zones[i].Count != count)
                continue;
            found = zones[i];
            break;
        }
        return isTroop ? found.ValueForTroop : found.ValueForMonster;
    }
}
