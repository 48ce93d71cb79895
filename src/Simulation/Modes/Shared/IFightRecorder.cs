namespace CSCommon.Stage;

/// <summary>A battle mode as the statistics see it. What a mode doesn't keep it leaves out.</summary>
public interface IFightRecorder
{
    bool IsEnabled { get; }

    /// <summary>The scripts show what every hero did.</summary>
    bool KeepsStatistics => false;

    /// <summary>The scripts hear of every hero that a troop kills.</summary>
    bool ReportsHeroDeaths => false;

    void TakeDamage(RoleData? attacker, RoleData target, int damage)
    {
    }

    void TakeHurt(RoleData? attacker, RoleData target, int damage)
    {
    }

    void TakeHeal(RoleData? attacker, RoleData target, int hp)
    {
    }
}
