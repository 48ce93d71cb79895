namespace CSCommon.Fight;

/// <summary>How a skill picks its target.</summary>
public enum FindTargetModes : byte
{
    RangeTarget,
    RamdomTarget,
    Property,
    HpPersent,
    MostUnits,
    Buffless,
    AngerPercent,
}
