namespace CSCommon.Fight;

/// <summary>The attack numbers that a fight or a bullet carries to its hits, fixed when it starts.</summary>
public abstract class FightDamage
{
    public CareerData? AttackerCareer { get; set; }

    /// <summary>Damage of a hit before anything of the target counts.</summary>
    public fix Damage { get; set; }

    public fix IncDamage { get; set; }

    /// <summary>Critical chance that passive effects add.</summary>
    public fix CriticalChange { get; set; }

    public fix CriticalDamage { get; set; }

    /// <summary>Change of the target's armour.</summary>
    public fix TargetArmor { get; set; }

    public void Copy(FightDamage other)
    {
        AttackerCareer = other.AttackerCareer;
        Damage = other.Damage;
        CopyOther(other);
    }

    /// <summary>Takes over all but the career and the damage.</summary>
    public void CopyOther(FightDamage other)
    {
        IncDamage = other.IncDamage;
        CriticalChange = other.CriticalChange;
        CriticalDamage = other.CriticalDamage;
        TargetArmor = other.TargetArmor;
    }

    public void SetDamage(fix damage) => Damage = damage;

    public void ResetDamage()
    {
        AttackerCareer = null;
        Damage = fix.Zero;
        IncDamage = fix.Zero;
        CriticalChange = fix.Zero;
        CriticalDamage = fix.Zero;
        TargetArmor = fix.Zero;
    }
}
