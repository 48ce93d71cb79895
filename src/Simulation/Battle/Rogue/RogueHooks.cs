namespace CSCommon.Rogue;

/// <summary>Where the rogue-like abilities listen to the battle.</summary>
public class RogueHooks
{
    public Action<RoleData>? OnRoleAddedToMap { get; set; }

    public Action? OnDayToNight { get; set; }

    /// <summary>Before the views hear of a round of tower defence.</summary>
    public Action<MEventType.TowerDefenceEnterRoundClass>? OnTowerDefenceEnterRound { get; set; }

    public Action<RoleData, SkillData>? OnAddSkill { get; set; }

    /// <summary>Before it is known whether the skill can be used.</summary>
    public Action<SkillData>? OnUseSkill { get; set; }

    public Action<MEventType.BeforeFightStartClass>? OnBeforeFightStart { get; set; }
    public Action<MEventType.BeforeFightStartClass>? OnAfterPrepareDamage { get; set; }

    /// <summary>Changes the damage that a buff of the unit is about to deal.</summary>
    public Func<RoleData, BuffData, fix, fix>? OnBuffDealDamage { get; set; }

    /// <summary>Before the unit's new passive effect is registered.</summary>
    public Action<RoleData, PassiveImpactData>? OnPassiveImpactDataCreated { get; set; }

    /// <summary>Before a passive effect lets the unit cast.</summary>
    public Action<RoleData, SkillData>? OnPassiveUseSkill { get; set; }

    /// <summary>Before the bullet's passive effects and its damage are set up.</summary>
    public Action<BulletBase>? OnAfterInitSkillBullet { get; set; }

    public Action<BulletBase>? OnAddSkillBullet { get; set; }
}
