namespace CSCommon.Role.Data;

/// <summary>Monsters and pets: units that cast their skills by themselves.</summary>
public abstract class AnimalData(RoleData.TypeEnum type) : RoleData(type)
{
    /// <summary>The cooldowns left when the unit's AI last stopped, so that it goes on from there; one for each skill.</summary>
    public List<fix>? NextSkillTimeList { get; set; }

    /// <summary>The same for the skills that wait for lost hit points.</summary>
    public List<fix>? NextHpSkillTimeList { get; set; }
}
