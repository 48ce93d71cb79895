/*
 * Turns the passive skills of a troop into effects and final attributes. AddPassiveSkill comes
 * first: it has the manager record the skills and then applies what changes the troop, its heroes
 * and the impacts. EnableHeroPassiveProperties and AddPassiveProperties afterwards read the
 * properties gathered there, so a skill added later is missing from the attributes they have set.
 * Start has to run before all of this, and EnterFrame steps the handlers until the game is
 * finished.
 */
using Protocol;

namespace CSCommon.PassiveSkill;

/// <summary>Applies the passive skills of a troop, and with them gives every hero and soldier its attributes and full health.</summary>
public partial class PassiveSkillProxy(GameFacade facade) : Proxy(facade)
{
    private PassiveSkillManager? _manager;
    private RoleProxy _roleProxy = null!;
    private PassiveImpactProxy _passiveImpact = null!;
    private StageProxy _stageProxy = null!;

    /// <summary>
    /// Created on first use, so the manager can be reached before Start has run.
    /// </summary>
    public PassiveSkillManager Manager => _manager ??= new PassiveSkillManager();

    public override void Start()
    {
        _roleProxy = RetrieveProxy<RoleProxy>();
        _passiveImpact = RetrieveProxy<PassiveImpactProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        // Comes last because the handlers are built with the impact proxy fetched above.
        StartHandlers();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (!GameState.IsFinished)
            StepHandlers(deltaTime);
    }

    public override void Clear()
    {
        ClearHandlers();
        Manager.Clear();
    }

    /// <summary>Applies the skills of a hero, of its mercenary or of a beast to the troop.</summary>
    public void AddPassiveSkill(TroopData troop, RoleData role, IReadOnlyList<int>? passiveSkillIds)
    {
        // The list is the manager's own buffer. Nothing called in the loop below may come back to
        // Manager.AddPassiveSkill, or the list would be refilled while it is being read.
        List<PassiveSkillData>? skills = Manager.AddPassiveSkill(troop, role, passiveSkillIds);
        for (int i = 0; skills != null && i < skills.Count; i++)
        {
            PassiveSkillData skill = skills[i];
            troop.ExpGain += skill.ExpGain;
            if (skill.Speed != fix.Zero)
                troop.ChangeBaseSpeed(skill.Speed);
            // The skills of a mercenary or a beast still change the troop's experience and speed
            // and add impacts, but the handlers and the hero's own values are left alone.
            if (role is HeroData hero)
                AddHeroSkill(troop, hero, skill);
            _passiveImpact.Manager.AddPassiveImpact(troop, role, skill.Impacts, null, null);
        }
    }

    /// <summary>Gives the troop's heroes their attributes, and the health they come with or all of it. Who comes is alive.</summary>
    public void EnableHeroPassiveProperties(TroopData troop, IReadOnlyDictionary<int, int>? healthOfHeroes)
    {
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            HeroData hero = troop.Heroes[i];
            AddBaseAttribute(hero);
            // Flat values go in before percentages, so that these scale the sum: a base of 100
            // with 20 flat and 10 percent gives 132. The mode's damage bonus follows afterwards
            // and is not scaled.
            ChangeRoleProperties(hero, Manager.GetPassiveProperties(troop, hero, false));
            ChangeRolePropertyPercentage(hero, Manager.GetPassiveProperties(troop, hero, true));
            hero.Attribute.IncDamage += _stageProxy.Mode.IncDamage;
            // Set after the attributes, so that MaxHp is read once they are in place. Health is
            // looked up by serial number; a hero missing from the dictionary starts full, and one
            // whose recovered health comes to 0 starts with 1.
            hero.Hp = healthOfHeroes != null && healthOfHeroes.TryGetValue(hero.SerialNumber, out int health)
                ? int.Max(_stageProxy.Mode.RecoveryHp(hero, health), 1)
                : hero.MaxHp;
            _roleProxy.UpdatePower(hero);
        }
    }

    /// <summary>Gives a soldier its attributes and full health. Once for each soldier: they are added.</summary>
    public void AddPassiveProperties(TroopData troop, SoldierData soldier)
    {
        // A soldier without attributes is left wholly as it is, its health included.
        if (!soldier.HasAttributes)
            return;
        AddBaseAttribute(soldier);
        ChangeRoleProperties(soldier, Manager.GetPassiveProperties(troop, soldier, false));
        ChangeRolePropertyPercentage(soldier, Manager.GetPassiveProperties(troop, soldier, true));
        soldier.Attribute.IncDamage += _stageProxy.Mode.IncDamage;
        SoldierData? mercenary = troop.GetMercenary(soldier.SoldierType);
        if (mercenary != null)
        {
            // The mercenary's property factor replaces the soldier's, while its skill factor is
            // added to what the soldier already has.
            soldier.PropertyPowerFactor = mercenary.PropertyPowerFactor;
            soldier.SkillPowerFactor += mercenary.SkillPowerFactor;
        }
        soldier.Hp = soldier.MaxHp;
    }

    /// <summary>
    /// Drops only what is stored under the troop; entries stored under a hero go through
    /// RemoveHero.
    /// </summary>
    public void RemoveTroop(TroopData troop)
    {
        Manager.RemoveEnhancedSoldierAttack(troop);
        Manager.RemovePassiveSkill(troop);
    }

    /// <summary>Damage reduction by the number of heroes in the group.</summary>
    public fix GetHeroToDecDamage(RoleData target) => Manager.GetHeroToDecDamage(target);

    private void AddBaseAttribute(RoleData role)
    {
        // Scaling has to come before the addition, so that the role's attributes receive the
        // scaled base.
        _stageProxy.Mode.ScaleBaseProperty(role);
        role.Attribute.Add(role.BaseAttribute);
    }

    private static void ChangeRoleProperties(RoleData role, Properties? properties)
    {
        if (properties == null)
            return;
        foreach ((Properties.Property key, fix value) in properties)
        {
            if (value == fix.Zero)
                continue;
            (Properties.Property target, fix amount) = role.Attribute.Convert(key, value);
            // Convert may name another property and another amount than the entry, so the result
            // goes to target and not to key.
            role.Attribute[target] += amount;
        }
    }

    private static void ChangeRolePropertyPercentage(RoleData role, Properties? properties)
    {
        if (properties == null)
            return;
        foreach ((Properties.Property key, fix value) in properties)
        {
            // Multiplies what is there under the entry's own key, without Convert: 0.1 turns 200
            // into 220. A property still at zero stays zero, which is another reason for the flat
            // values to come first.
            if (value != fix.Zero)
                role.Attribute[key] *= fix.One + value;
        }
    }
}
