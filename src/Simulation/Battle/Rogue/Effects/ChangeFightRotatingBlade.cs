/*
 * Reads its arguments into one Override and hands it to each blade fight that the base class lets
 * through.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>Only the first of them reaches a blade.</summary>
public sealed class ChangeFightRotatingBlade : ChangeFight<FightRotatingBlade>
{
    private FightRotatingBlade.Override _override;

    private protected override void ReadOverride(EffectArgs values)
    {
        // An empty list is passed on as null rather than as a list without entries.
        int[] buffIds = values.Ints(6);
        _override = new FightRotatingBlade.Override
        {
            DmageIncAdd = values.DecimalOrZero(1),
            RadiusMulAdd = values.DecimalOrZero(2),
            DurationMulAdd = values.DecimalOrZero(3),
            DurationAddWhenKillAdd = values.DecimalOrZero(4),
            EffectIdSet = values.IntOrZero(5),
            BuffIdMatchingAdd = buffIds.Length > 0 ? [.. buffIds] : null,
            DamageIncWhenMatchingBuffAdd = values.DecimalOrZero(7),
        };
    }

    /// <summary>
    /// Assigns only while OverrideData is null, so whichever effect runs first keeps its place.
    /// </summary>
    protected override void Change(FightRotatingBlade fight) => fight.OverrideData ??= _override;
}
