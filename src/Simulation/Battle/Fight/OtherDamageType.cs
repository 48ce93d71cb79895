namespace CSCommon.Fight;

/// <summary>Special kinds of damage.</summary>
public enum OtherDamageType { None, Burn, Curse, AverageDamage, HealAsDamage }
