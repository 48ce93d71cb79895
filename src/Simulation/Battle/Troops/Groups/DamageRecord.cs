namespace CSCommon.GroupAdapter.Data;

/// <summary>Damage that an attacker did lately, and when it last hit.</summary>
public readonly record struct DamageRecord(fix Timestamp, fix Damage);
