/*
 * Gives the slots of _values names, so that callers need not index by key. An accessor casts its
 * enum key to an index and reads or writes that slot as it is, without clamping or scaling. The
 * indexer, TryGetValue, Copy and Add work on the same slots, so a write through one way is seen
 * through the others at once. Percentages are fractions here: 0.25 means 25 percent. Properties
 * without a setter can still be changed by key.
 */
namespace CSCommon.Role.Data;

public partial class Properties
{
    /// <summary>
    /// The setter expects the stored form, not the wire form: if the table flags this key as a
    /// percentage, Copy turns 1500 from the server into 0.15 here.
    /// </summary>
    public fix IncDamage { get => _values[(int)Property.IncDamage]; set => _values[(int)Property.IncDamage] = value; }
    public fix DecDamage { get => _values[(int)Property.DecDamage]; set => _values[(int)Property.DecDamage] = value; }
    public fix SkillRange { get => _values[(int)Property.SkillRange]; set => _values[(int)Property.SkillRange] = value; }
    /// <summary>
    /// The attack interval is divided by 1 + value, so 0.25 shortens 2 seconds to 1.6. At -1 the
    /// divisor would be zero.
    /// </summary>
    public fix AttackSpeed { get => _values[(int)Property.AttackSpeed]; set => _values[(int)Property.AttackSpeed] = value; }
    /// <summary>
    /// Read-only by name, like the bonuses against Shu, Wu, Qun and the four troop types below.
    /// Their values arrive through the indexer, Copy or Add.
    /// </summary>
    public fix IncDamageToWei => _values[(int)Property.IncDamageToWei];
    public fix IncDamageToShu => _values[(int)Property.IncDamageToShu];
    /// <summary>
    /// Counts for normal hits; skill hits have SkillCriticalChances. CommonCriticalChange is added
    /// to either: 0.2 here and 0.05 there make 0.25, apart from what the target's AntiCritical
    /// takes off.
    /// </summary>
    public fix CriticalChange { get => _values[(int)Property.CriticalChange]; set => _values[(int)Property.CriticalChange] = value; }
    public fix CriticalDamage { get => _values[(int)Property.CriticalDamage]; set => _values[(int)Property.CriticalDamage] = value; }
    public fix IncDamageToWu => _values[(int)Property.IncDamageToWu];
    public fix IncDamageToQun => _values[(int)Property.IncDamageToQun];
    public fix IncDamageToInfantry => _values[(int)Property.IncDamageToInfantry];
    public fix IncDamageToCavalry => _values[(int)Property.IncDamageToCavalry];
    /// <summary>
    /// Belongs to the unit being hit: raising it lowers the chances of its attackers, not its own.
    /// </summary>
    public fix AntiCritical { get => _values[(int)Property.AntiCritical]; set => _values[(int)Property.AntiCritical] = value; }
    public fix HitRate { get => _values[(int)Property.HitRate]; set => _values[(int)Property.HitRate] = value; }
    public fix Evasion { get => _values[(int)Property.Evasion]; set => _values[(int)Property.Evasion] = value; }
    public fix ArmorPiercing { get => _values[(int)Property.ArmorPiercing]; set => _values[(int)Property.ArmorPiercing] = value; }
    /// <summary>
    /// Covers skill heals and heal-over-time buffs, while EnhanceHeal covers regeneration. The
    /// slots are separate, so a general healing bonus has to be written to both.
    /// </summary>
    public fix EnhanceSkillHeal { get => _values[(int)Property.EnhanceSkillHeal]; set => _values[(int)Property.EnhanceSkillHeal] = value; }
    public fix EnhanceHeal { get => _values[(int)Property.EnhanceHeal]; set => _values[(int)Property.EnhanceHeal] = value; }
    public fix IncDamageToArcher => _values[(int)Property.IncDamageToArcher];
    public fix AntiControl { get => _values[(int)Property.AntiControl]; set => _values[(int)Property.AntiControl] = value; }
    public fix VampireChance { get => _values[(int)Property.VampireChance]; set => _values[(int)Property.VampireChance] = value; }
    /// <summary>
    /// A factor on the damage dealt: 0.1 gives back 20 hit points for 200 damage.
    /// </summary>
    public fix VampireValue { get => _values[(int)Property.VampireValue]; set => _values[(int)Property.VampireValue] = value; }
    /// <summary>
    /// Counts per burn layer on the target: 0.05 with three layers makes 0.15, as long as three is
    /// within the cap.
    /// </summary>
    public fix BurnBuffsIncDamage { get => _values[(int)Property.BurnBuffsIncDamage]; set => _values[(int)Property.BurnBuffsIncDamage] = value; }
    public fix ReverseDamage { get => _values[(int)Property.ReverseDamage]; set => _values[(int)Property.ReverseDamage] = value; }
    public fix ReverseDamageChances { get => _values[(int)Property.ReverseDamageChances]; set => _values[(int)Property.ReverseDamageChances] = value; }
    public fix DoubleHit { get => _values[(int)Property.DoubleHit]; set => _values[(int)Property.DoubleHit] = value; }
    public fix DoubleHitChances { get => _values[(int)Property.DoubleHitChances]; set => _values[(int)Property.DoubleHitChances] = value; }
    public fix SkillCriticalChances { get => _values[(int)Property.SkillCriticalChances]; set => _values[(int)Property.SkillCriticalChances] = value; }
    public fix SkillCriticalDamage { get => _values[(int)Property.SkillCriticalDamage]; set => _values[(int)Property.SkillCriticalDamage] = value; }
    public fix AttackIncDamage { get => _values[(int)Property.AttackIncDamage]; set => _values[(int)Property.AttackIncDamage] = value; }
    public fix AttackDecDamage { get => _values[(int)Property.AttackDecDamage]; set => _values[(int)Property.AttackDecDamage] = value; }
    public fix SkillIncDamage { get => _values[(int)Property.SkillIncDamage]; set => _values[(int)Property.SkillIncDamage] = value; }
    public fix SkillDecDamage { get => _values[(int)Property.SkillDecDamage]; set => _values[(int)Property.SkillDecDamage] = value; }
    public fix BaseSkillCdDec { get => _values[(int)Property.BaseSkillCdDec]; set => _values[(int)Property.BaseSkillCdDec] = value; }
    public fix SkillCdDec { get => _values[(int)Property.SkillCdDec]; set => _values[(int)Property.SkillCdDec] = value; }
    /// <summary>
    /// Burn and curse buffs also have BurnBuffContinueTimer and CurseBuffContinueTimer, so their
    /// length depends on more than this slot.
    /// </summary>
    public fix AddDotBuffTimes { get => _values[(int)Property.AddDotBuffTimes]; set => _values[(int)Property.AddDotBuffTimes] = value; }
    public fix AddDeBuffTimes { get => _values[(int)Property.AddDeBuffTimes]; set => _values[(int)Property.AddDeBuffTimes] = value; }
    public fix AddShieldBuffTimes { get => _values[(int)Property.AddShieldBuffTimes]; set => _values[(int)Property.AddShieldBuffTimes] = value; }
    /// <summary>
    /// Property and key differ in name: this is slot 42, AddIncBuffTimes, which concerns beneficial
    /// buffs. A search for the property's name does not lead to the key.
    /// </summary>
    public fix AddBuffTimes { get => _values[(int)Property.AddIncBuffTimes]; set => _values[(int)Property.AddIncBuffTimes] = value; }
    public fix AddControlBuffTimes { get => _values[(int)Property.AddControlBuffTimes]; set => _values[(int)Property.AddControlBuffTimes] = value; }
    public fix AddOtherBuffTimes { get => _values[(int)Property.AddOtherBuffTimes]; set => _values[(int)Property.AddOtherBuffTimes] = value; }
    /// <summary>
    /// Read from the unit that grants the shield, whereas ObtainShield is read from the one that
    /// receives it.
    /// </summary>
    public fix ExertShield { get => _values[(int)Property.ExertShield]; set => _values[(int)Property.ExertShield] = value; }
    public fix ObtainShield { get => _values[(int)Property.ObtainShield]; set => _values[(int)Property.ObtainShield] = value; }
    /// <summary>
    /// An absolute amount. A buff entry for MaxHpPercentage (1) ends up here, since Convert shifts
    /// the key by 46 to 47. With 1000 in slot 1, an entry of 0.1 adds 100.
    /// </summary>
    public fix MaxHp { get => _values[(int)Property.MaxHp]; set => _values[(int)Property.MaxHp] = value; }
    /// <summary>
    /// Also absolute: entries for DamagePercentage (2) are shifted to this slot, 48.
    /// </summary>
    public fix Damage { get => _values[(int)Property.Damage]; set => _values[(int)Property.Damage] = value; }
    /// <summary>
    /// Entries for ArmorPercentage (3) are shifted to this slot, 49, as an amount.
    /// </summary>
    public fix Armor { get => _values[(int)Property.Armor]; set => _values[(int)Property.Armor] = value; }
    public fix BurnIncDamage { get => _values[(int)Property.BurnIncDamage]; set => _values[(int)Property.BurnIncDamage] = value; }
    public fix BurnDecDamage { get => _values[(int)Property.BurnDecDamage]; set => _values[(int)Property.BurnDecDamage] = value; }
    public fix CurseIncDamage { get => _values[(int)Property.CurseIncDamage]; set => _values[(int)Property.CurseIncDamage] = value; }
    public fix CurseDecDamage { get => _values[(int)Property.CurseDecDamage]; set => _values[(int)Property.CurseDecDamage] = value; }
    public fix SkillReverseDamageFactor { get => _values[(int)Property.SkillReverseDamageFactor]; set => _values[(int)Property.SkillReverseDamageFactor] = value; }
    public fix IncDamageToWarlock => _values[(int)Property.IncDamageToWarlock];
    public fix ReverseDamageFactor { get => _values[(int)Property.ReverseDamageFactor]; set => _values[(int)Property.ReverseDamageFactor] = value; }
    public fix ReverseDamageAdd { get => _values[(int)Property.ReverseDamageAdd]; set => _values[(int)Property.ReverseDamageAdd] = value; }
    /// <summary>
    /// IncDamageToBoss forwards to this property, so adding 0.1 here raises that one by 0.1 too.
    /// </summary>
    public fix IncDamageToHero { get => _values[(int)Property.IncDamageToHero]; set => _values[(int)Property.IncDamageToHero] = value; }
    /// <summary>
    /// Held by the target and used when the attacker burns. BeBurnIncDamage is the mirror case:
    /// held by the attacker and used when the target burns.
    /// </summary>
    public fix BeBurnDecDamage { get => _values[(int)Property.BeBurnDecDamage]; set => _values[(int)Property.BeBurnDecDamage] = value; }
    public fix BeBurnIncDamage { get => _values[(int)Property.BeBurnIncDamage]; set => _values[(int)Property.BeBurnIncDamage] = value; }
    public fix CommonCriticalChange { get => _values[(int)Property.CommonCriticalChange]; set => _values[(int)Property.CommonCriticalChange] = value; }
    public fix BurnBuffContinueTimer { get => _values[(int)Property.BurnBuffContinueTimer]; set => _values[(int)Property.BurnBuffContinueTimer] = value; }
    public fix CurseBuffContinueTimer { get => _values[(int)Property.CurseBuffContinueTimer]; set => _values[(int)Property.CurseBuffContinueTimer] = value; }
    public fix CureInc { get => _values[(int)Property.CureInc]; set => _values[(int)Property.CureInc] = value; }
    public fix BeCureInc { get => _values[(int)Property.BeCureInc]; set => _values[(int)Property.BeCureInc] = value; }
    public fix CommonCriticalDamage { get => _values[(int)Property.CommonCriticalDamage]; set => _values[(int)Property.CommonCriticalDamage] = value; }
    public fix AngerInc { get => _values[(int)Property.AngerInc]; set => _values[(int)Property.AngerInc] = value; }
    /// <summary>
    /// Works against the attacker's DoubleHitChances, not against the damage in DoubleHit.
    /// </summary>
    public fix DoubleHitDec { get => _values[(int)Property.DoubleHitDec]; set => _values[(int)Property.DoubleHitDec] = value; }
    /// <summary>
    /// Offsets the attacker's ArmorPiercing with a floor at 0: piercing of 0.3 against 0.4 here
    /// ends at 0, not at -0.1.
    /// </summary>
    public fix ArmorPiercingDec { get => _values[(int)Property.ArmorPiercingDec]; set => _values[(int)Property.ArmorPiercingDec] = value; }
    public fix SpecialDecDamageA { get => _values[(int)Property.SpecialDecDamageA]; set => _values[(int)Property.SpecialDecDamageA] = value; }
    public fix ControlledIncDamage { get => _values[(int)Property.ControlledIncDamage]; set => _values[(int)Property.ControlledIncDamage] = value; }
    /// <summary>
    /// Kept apart from FinalDecDamage because it changes as the hero loses soldiers; writing it
    /// leaves the other reduction untouched.
    /// </summary>
    public fix FinalDecDamageB { get => _values[(int)Property.FinalDecDamageB]; set => _values[(int)Property.FinalDecDamageB] = value; }
    /// <summary>
    /// Concerns the duration of control buffs received, unlike ControlledIncDamage, which concerns
    /// damage to a controlled target.
    /// </summary>
    public fix ControlledDec { get => _values[(int)Property.ControlledDec]; set => _values[(int)Property.ControlledDec] = value; }
    public fix DecDamageFromSoldier { get => _values[(int)Property.DecDamageFromSoldier]; set => _values[(int)Property.DecDamageFromSoldier] = value; }
    public fix DecDamageFromHero { get => _values[(int)Property.DecDamageFromHero]; set => _values[(int)Property.DecDamageFromHero] = value; }
    public fix DecCriticalHurt { get => _values[(int)Property.DecCriticalHurt]; set => _values[(int)Property.DecCriticalHurt] = value; }
    /// <summary>
    /// Stored beside BeCureInc rather than as a negative value of it, so a change to one does not
    /// show in the other.
    /// </summary>
    public fix BeCureDec { get => _values[(int)Property.BeCureDec]; set => _values[(int)Property.BeCureDec] = value; }
    public fix FinalIncDamage { get => _values[(int)Property.FinalIncDamage]; set => _values[(int)Property.FinalIncDamage] = value; }
    public fix FinalDecDamage { get => _values[(int)Property.FinalDecDamage]; set => _values[(int)Property.FinalDecDamage] = value; }
    /// <summary>
    /// The reductions by the attacker's side and troop type have no setters either; write them by
    /// key.
    /// </summary>
    public fix DecDamageFromWei => _values[(int)Property.DecDamageFromWei];
    public fix DecDamageFromShu => _values[(int)Property.DecDamageFromShu];
    public fix DecDamageFromWu => _values[(int)Property.DecDamageFromWu];
    public fix DecDamageFromQun => _values[(int)Property.DecDamageFromQun];
    public fix DecDamageFromInfantry => _values[(int)Property.DecDamageFromInfantry];
    public fix DecDamageFromCavalry => _values[(int)Property.DecDamageFromCavalry];
    public fix DecDamageFromArcher => _values[(int)Property.DecDamageFromArcher];
    public fix DecDamageFromWarlock => _values[(int)Property.DecDamageFromWarlock];
    /// <summary>
    /// An amount per regeneration step. The fraction of the maximum is RecoverAngerPersent, which
    /// has no property here and is read by key. At a maximum of 100, 2 here stands for 2 anger and
    /// 0.01 there for 1.
    /// </summary>
    public fix RecoverAnger { get => _values[(int)Property.RecoverAnger]; set => _values[(int)Property.RecoverAnger] = value; }
    public fix DecDamageFromChase => _values[(int)Property.DecDamageFromChase];

    /// <summary>The bonus against bosses is the one against heroes: both names stand for one value.</summary>
    public fix IncDamageToBoss { get => IncDamageToHero; set => IncDamageToHero = value; }
}
