/*
 * Reads its arguments into one Override and puts it on each ring that the base class lets through.
 */
namespace CSCommon.Rogue.Effects;

/// <summary>Several of them add up on a ring.</summary>
public sealed class ChangeFightElectricRing : ChangeFight<FightElectricRing>
{
    private FightElectricRing.Override _override;

    private protected override void ReadOverride(EffectArgs values)
    {
        // 0 becomes null and leaves the matter open, 1 lets the ring shrink, and other numbers
        // forbid it.
        int shrink = values.IntOrZero(2);
        int effectId = values.IntOrZero(3);
        _override = new FightElectricRing.Override
        {
            DamageInc = values.DecimalOrZero(1),
            CanShrink = shrink == 0 ? null : shrink == 1,
            EffectId = effectId == 0 ? null : effectId,
            DepthAdd = values.IntOrZero(4),
            MaxRadiusAdd = values.ExactOrZero(5),
            ExtraEmitCountAdd = values.IntOrZero(6),
            ExtraEmitInterval = values.DecimalOrZero(7),
        };
    }

    /// <summary>
    /// The first effect finds no OverrideData and sets its own; later ones merge theirs into it.
    /// </summary>
    protected override void Change(FightElectricRing fight) => fight.OverrideData = fight.OverrideData?.Merge(_override) ?? _override;
}
