namespace CSCommon.Scripting;

/// <summary>What a skill button shows of the observed troop.</summary>
public sealed class ObservedHeroSkill
{
    /// <summary>Serial number of the hero.</summary>
    public int HeroId;

    public int SlotIndex;
    public int SkillId;

    /// <summary>Seconds since the last use.</summary>
    public float Cd;

    public float MaxCd;

    /// <summary>Whole points.</summary>
    public int Anger;
}
