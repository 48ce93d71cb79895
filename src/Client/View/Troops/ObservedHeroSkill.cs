namespace ClientOnly.Groups;

/// <summary>A hero's skill as the scripts show it.</summary>
public sealed class ObservedHeroSkill
{
    public int HeroId { get; set; }
    public int SlotIndex { get; set; }
    public int SkillId { get; set; }

    /// <summary>Seconds since it was used, of <see cref="MaxCd"/>.</summary>
    public float Cd { get; set; }
    public float MaxCd { get; set; }
    public int Anger { get; set; }
}
