/*
 * Turns the state of a battle into yes or no. Each test gathers its inputs, has
 * TroopAIData.GetProbability compute a chance from them and compares it with a random number.
 * Early refusals draw nothing, and the tests that end in IsWorthIt also skip the draw for a small
 * chance. The number and order of draws decide what later draws return, so moving a check across a
 * draw changes the rest of the battle.
 */
namespace CSCommon.TroopsAI;

// Whether a troop takes a decision. Draws are part of the battle: some tests draw only for a chance worth it, others always.
public partial class TroopsAIProxy
{
    /// <summary>How much the last third of a damaged crystal's missing hit points draws attacks.</summary>
    private static readonly fix CrystalWeight = 3;

    public bool TestProbability(
        TroopData troop, int comprehensiveId, TroopAIData.Probability probability, GroupData target, bool isAttackBehaviour)
    {
        // Refused before the power ratio is taken and before a draw.
        if (target.Power == 0)
            return false;
        Weigh(troop, target, comprehensiveId, out fix comprehensive, out bool isTroop, out bool isPlayer);
        // The share of lost hit points divided by the weight: a crystal at 600 of 900 adds a third
        // of a third, about 0.11, and one at zero adds a third. The floor at zero keeps hit points
        // above the recorded maximum from lowering the chance.
        fix bonus = !isTroop && isAttackBehaviour && _stageProxy.Mode.IsCrystal(target)
            ? fixMath.max(target.HistoryMaxHp - target.Hp, fix.Zero) / target.HistoryMaxHp / CrystalWeight
            : fix.Zero;
        // Asks about the place where the target stands, not the troop.
        bool isInPoison = !_safeAreaProxy.IsInSafeArea(target.Position, MathUtils.ZeroZeroOne, false);
        fix chance = TroopAIData.GetProbability(
            probability, MathUtils.PowerRatio(troop.Power, target.Power), _skillProxy.GetNoCdSkillCount(troop), _stageProxy.NormalizedTime,
            comprehensive, isPlayer, isTroop, isInPoison) + bonus;
        // Applies to attacks on whatever is not a troop and comes on top of the crystal's bonus.
        if (isAttackBehaviour && !isTroop && _stageProxy.Mode.StageFeature is { } feature && feature.AttackMonsterProbability > fix.Zero)
            chance += feature.AttackMonsterProbability;
        return IsWorthIt(chance);
    }

    public bool TestProbability(TroopAIData.ProbabilityIdle probability) =>
        IsWorthIt(TroopAIData.GetProbability(probability, _stageProxy.NormalizedTime));

    /// <param name="target">The attacker to strike back at.</param>
    public bool TestProbability(TroopData troop, int comprehensiveId, TroopAIData.ProbabilityCounter counter, GroupData target)
    {
        if (troop.Power == 0 || target.Power == 0)
            return false;
        Weigh(troop, target, comprehensiveId, out fix comprehensive, out bool isTroop, out bool isPlayer);
        // Compares the attacker with the target the troop has now; without one the ratio is zero.
        fix invertPowerRatio = troop.Target is { } current ? MathUtils.PowerRatio(target.Power, current.Power) : fix.Zero;
        return Draw(TroopAIData.GetProbability(
            counter, MathUtils.PowerRatio(troop.Power, target.Power), invertPowerRatio, _stageProxy.NormalizedTime, comprehensive,
            isPlayer, isTroop));
    }

    public bool TestProbability(TroopData troop, TroopAIData.ProbabilityPoison exitPoison, GroupData? target)
    {
        // A missing or powerless target only sets the ratio to zero; the draw still takes place.
        fix powerRatio = target is { Power: > 0 } ? MathUtils.PowerRatio(troop.Power, target.Power) : fix.Zero;
        return Draw(TroopAIData.GetProbability(exitPoison, powerRatio, troop.PoisonTime, _stageProxy.NormalizedTime));
    }

    /// <summary>
    /// A captain, or a troop whose captain is missing or dead, is refused without a draw.
    /// </summary>
    public bool TestProbability(TroopData troop, TroopAIData.ProbabilityAssembleConverge assembleConverge) =>
        troop is { IsCaptain: false, Captain: { IsDead: false } captain }
        && Draw(TroopAIData.GetProbability(assembleConverge, Gap(troop, captain)));

    /// <summary>One draw for each living teammate until one passes.</summary>
    public bool TestProbabilityFight(TroopData troop, TroopAIData.ProbabilityAssembleFight assembleFight, TroopData? teammateTarget)
    {
        if (teammateTarget is not { IsDead: false })
            return false;
        for (int i = 0; i < troop.Teammate.Count; i++)
        {
            TroopData teammate = troop.Teammate[i];
            // The draw has to stay last in this condition, so that dead or powerless teammates use
            // up no random number. With the first of three dead, the second failing and the third
            // passing, two numbers are drawn.
            if (!teammate.IsDead && teammate.Power != 0
                && Draw(TroopAIData.GetProbability(assembleFight, MathUtils.PowerRatio(teammateTarget.Power, teammate.Power))))
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>One draw for each living teammate until one passes.</summary>
    public bool TestProbabilitySupport(TroopData troop, TroopAIData.ProbabilityAssembleSupport assembleSupport, TroopData attacker)
    {
        for (int i = 0; i < troop.Teammate.Count; i++)
        {
            TroopData teammate = troop.Teammate[i];
            if (teammate.IsDead || teammate.Power == 0)
                continue;
            // Weighs the attacker against the teammate in need, not against the troop that would
            // help.
            fix powerRatio = MathUtils.PowerRatio(attacker.Power, teammate.Power);
            if (Draw(TroopAIData.GetProbability(assembleSupport, Gap(troop, teammate), powerRatio)))
                return true;
        }
        return false;
    }

    // What is no troop has monster values and no score.
    private void Weigh(
        TroopData troop, GroupData target, int comprehensiveId, out fix comprehensive, out bool isTroop, out bool isPlayer)
    {
        var other = target as TroopData;
        isTroop = other != null;
        isPlayer = other is { IsControlByAI: false };
        comprehensive = other == null
            ? fix.One
            : Manager.GetComprehensiveProbability(troop, other, comprehensiveId, _behaviours.Count);
    }

    /// <summary>
    /// The distance between the edges of the two pick-up circles, zero when they overlap: 10 apart
    /// with radii 3 and 4 leaves 3, and 5 apart leaves 0.
    /// </summary>
    private static fix Gap(TroopData troop, TroopData other) =>
        fixMath.max((other.Position - troop.Position).length - troop.PickUpRadius - other.PickUpRadius, fix.Zero);

    /// <summary>
    /// The comparison comes first, so a chance below the limit costs no random number.
    /// </summary>
    private bool IsWorthIt(fix chance) => chance >= MathUtils.ZeroOne && Draw(chance);

    private bool Draw(fix chance) => Random.Random01() < chance;
}
