namespace CSCommon.Buff.Data;

public partial class BuffData
{
    /// <summary>The control states that a buff can impose.</summary>
    public enum StateEnum
    {
        None,
        DisableAttack,
        DisableSkill,
        Stun,
        Fear,
        Invincible,
        Confusion,
        Freeze,
        Disperse,
        Immobility,
        Taunt,
        Immunity,
        ImmunitySpeed,
        ImmunityAttack,
    }

    /// <summary>Whom in a troop a buff or a change of attributes reaches.</summary>
    public enum TargetEnum
    {
        None = 0,
        Troop = 1,
        AllHero = 2,
        AllSoldier = 3,
        InfantrySoldier = 4,
        CavalrySoldier = 5,
        ArcherSoldier = 6,
        SameCountryHero = 7,
        HeroLeadSoldiers = 8,

        /// <summary>The target unit itself.</summary>
        Target = 9,
        InfantryHero = 10,
        CavalryHero = 11,
        ArcherHero = 12,
        WeiHero = 13,
        ShuHero = 14,
        WuHero = 15,
        Qun = 16,
        WarlockSoldier = 17,
        WarlockHero = 18,
        PuppetSoldier = 19,
        PuppetHero = 20,
        LowestHp = 21,
        LowesHpHero = 22,
        RandomRole = 23,
        LowestHp5 = 24,
        LowestHp10 = 25,
        LowestHp15 = 26,
        Random15Roles = 27,
        Random30Roles = 28,

        /// <summary>What the attacker has as its target.</summary>
        TargetSelect = 29,

        /// <summary>This one and the next count only when a unit joins a troop.</summary>
        SoldierType = 100,
        HeroType = 101,

        /// <summary>The target hero and one hero more, both with their soldiers.</summary>
        SquadAndSpecifySquad = 102,
    }

    /// <summary>How far the end of a buff has come.</summary>
    internal enum RemovalEnum
    {
        None,

        /// <summary>The passive effects have heard of it.</summary>
        Told,

        /// <summary>Its effects are being undone.</summary>
        Undoing,
    }

    public enum TagEnum { None, Burn, Freeze }

    /// <summary>What happens when the same buff comes again.</summary>
    public enum OverlapTypeEnum
    {
        /// <summary>There is no second one.</summary>
        None,

        /// <summary>At the cap one of them starts anew.</summary>
        Normal,

        /// <summary>At the cap nothing is added.</summary>
        Single,

        /// <summary>One of them is replaced.</summary>
        Cover,

        /// <summary>All of them start their time anew; at the cap nothing is added.</summary>
        OverlapTimer,
    }

    public enum BuffTypeEnum { None, DotBuff, DeBuff, ShieldBuff, IncBuff, ControlBuff }

    /// <summary>What the amount of a tick is a share of.</summary>
    public enum HpScaleType { Fix, Damage, Hp, LossHp, Burn, Curse }
}
