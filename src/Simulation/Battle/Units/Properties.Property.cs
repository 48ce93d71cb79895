namespace CSCommon.Role.Data;

public partial class Properties
{
    /// <summary>The attributes of a unit. Servers, tables and buffs name them by these numbers.</summary>
    public enum Property
    {
        None = 0,
        Begin = 1,
        End = 91,
        MaxHpPercentage = 1,
        DamagePercentage = 2,
        ArmorPercentage = 3,
        IncDamage = 4,
        DecDamage = 5,
        SkillRange = 6, // reach of the hero's skills
        AttackSpeed = 7, // divides the attack interval by 1 + value
        IncDamageToWei = 8,
        IncDamageToShu = 9,
        CriticalChange = 10, // critical chance of normal hits
        CriticalDamage = 11,
        IncDamageToWu = 12,
        IncDamageToQun = 13,
        IncDamageToInfantry = 14,
        IncDamageToCavalry = 15,
        AntiCritical = 16, // lowers the attacker's normal and skill critical chance
        HitRate = 17, // hit chance bonus
        Evasion = 18,
        ArmorPiercing = 19,
        EnhanceSkillHeal = 20, // increase of skill heals and of heal-over-time buffs
        EnhanceHeal = 21, // share added to regeneration
        IncDamageToArcher = 22,
        AntiControl = 23, // resistance to control buffs
        VampireChance = 24,
        VampireValue = 25, // life steal: the attacker regains damage times value
        BurnBuffsIncDamage = 26, // attacker's damage increase per burn layer on the target, layers capped
        ReverseDamage = 27,
        ReverseDamageChances = 28,
        DoubleHit = 29, // double-hit damage of normal attacks
        DoubleHitChances = 30,
        SkillCriticalChances = 31, // critical chance of skill hits
        SkillCriticalDamage = 32,
        AttackIncDamage = 33,
        AttackDecDamage = 34,
        SkillIncDamage = 35,
        SkillDecDamage = 36,
        BaseSkillCdDec = 37,
        SkillCdDec = 38,
        AddDotBuffTimes = 39, // lengthens the damage-over-time buffs (burn, curse) that the unit applies
        AddDeBuffTimes = 40, // lengthens the debuffs that the unit applies
        AddShieldBuffTimes = 41, // lengthens the shield buffs that the unit applies
        AddIncBuffTimes = 42, // lengthens the beneficial buffs that the unit applies
        AddControlBuffTimes = 43, // lengthens the control buffs that the unit applies
        AddOtherBuffTimes = 44, // lengthens the other buffs that the unit applies
        ExertShield = 45, // increases the shields that the unit grants
        ObtainShield = 46, // increases the shields that the unit receives
        MaxHp = 47,
        Damage = 48,
        Armor = 49,
        BurnIncDamage = 50,
        BurnDecDamage = 51,
        CurseIncDamage = 52,
        CurseDecDamage = 53,
        SkillReverseDamageFactor = 54, // damage reflected from skill hits
        IncDamageToWarlock = 55,
        ReverseDamageFactor = 56, // damage reflected from hits
        ReverseDamageAdd = 57,
        IncDamageToHero = 58,
        BeBurnDecDamage = 59, // target's damage reduction against a burning attacker
        BeBurnIncDamage = 60, // attacker's damage increase against a burning target
        CommonCriticalChange = 61, // critical chance added to every hit
        BurnBuffContinueTimer = 62, // extra duration of the burn buffs that the unit applies
        CurseBuffContinueTimer = 63, // extra duration of the curse buffs that the unit applies
        CureInc = 64,
        BeCureInc = 65,
        CommonCriticalDamage = 66, // critical damage bonus added to every hit
        AngerInc = 67, // increase of anger gains of a hero
        DoubleHitDec = 68, // lowers the attacker's double-hit chance
        ArmorPiercingDec = 69, // lowers the attacker's armour piercing, not below 0
        SpecialDecDamageA = 70,
        ControlledIncDamage = 71, // attacker's damage increase against a target under a control buff
        FinalDecDamageB = 72, // a second final reduction, changed as the hero loses soldiers
        ControlledDec = 73, // shortens the control buffs that the unit receives
        DecDamageFromSoldier = 74,
        DecDamageFromHero = 75,
        DecCriticalHurt = 76, // reduction of critical damage taken
        BeCureDec = 77,
        FinalIncDamage = 78,
        FinalDecDamage = 79,
        DecDamageFromWei = 80,
        DecDamageFromShu = 81,
        DecDamageFromWu = 82,
        DecDamageFromQun = 83,
        DecDamageFromInfantry = 84,
        DecDamageFromCavalry = 85,
        DecDamageFromArcher = 86,
        DecDamageFromWarlock = 87,
        RecoverAnger = 88, // anger regained per regeneration step
        RecoverAngerPersent = 89, // anger regained per step as a fraction of the maximum
        DecDamageFromChase = 90, // target's damage reduction against chase damage
        IncDamageToBoss = 91,
    }

    /// <summary>Things that buffs name like attributes although they are none.</summary>
    public enum OtherProperty
    {
        /// <summary>Hit points that the unit has lost.</summary>
        LossHp = 200,
    }
}
