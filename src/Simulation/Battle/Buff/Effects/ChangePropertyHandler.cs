/*
 * Changes attributes through two routes that both record what they gave. Property lists go through
 * ChangeProperty or ChangeRoleProperty, which keep the amounts in a PropertiesRecorder per unit
 * and attribute; percentage changes go through ChangeRolePropertyPercentage and keep them in the
 * buff. Adding computes an amount and records it, ending reads it back and subtracts it, so the
 * end must get the same recorder or buff as the start. Both routes update the unit's power when
 * the attributes are done.
 */
namespace CSCommon.Buff;

/// <summary>
/// Changes attributes of units and takes the changes back. What is taken back is the recorded amount, whatever the
/// attributes have become meanwhile.
/// </summary>
public class ChangePropertyHandler(Proxy proxy)
{
    /// <summary>
    /// The five numbers are, in order: the attribute to change, the share, the attribute it is
    /// taken from, whose attribute that is (0 for the unit itself, otherwise the giver of the
    /// buff), and whether current or base values count.
    /// </summary>
    private const int PercentageNumbers = 5;
    private const int CurrentAttributes = 1;

    private readonly GroupAdapterProxy _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
    private readonly RoleProxy _roleProxy = proxy.RetrieveProxy<RoleProxy>();
    private readonly SkillProxy _skillProxy = proxy.RetrieveProxy<SkillProxy>();
    private readonly ListPool<RoleData> _listPool = new();

    public void ChangeRoleProperty(bool isAdded, RoleData? role, PropertiesRecorder recorder, BuffData.PropertyInfo?[]? properties)
    {
        if (role is not { HasAttributes: true } || properties == null)
            return;
        foreach (BuffData.PropertyInfo? entry in properties)
        {
            if (entry != null)
                ChangeRoleProperty(isAdded, role, recorder, entry);
        }
        // Once after the whole list, so the power is computed from the finished attributes.
        _roleProxy.UpdatePower(role);
    }

    /// <summary>The buff's change by a share of an attribute, of the unit itself or of the unit that gave the buff.</summary>
    public void ChangeRolePropertyPercentage(RoleData? role, BuffData buff, bool isAdded)
    {
        if (role is not { IsDead: false, HasAttributes: true } || buff.PropertyPercentage is not { Length: PercentageNumbers } numbers)
            return;
        var key = (Properties.Property)numbers[0];
        // The number comes from data and is cast unchecked, so it has to be tested before it
        // serves as a key.
        if (!Properties.IsValid(key))
            return;
        if (isAdded)
            AddPercentage(role, buff, numbers, key);
        else
            TakeBackPercentage(role, buff, key);
        _roleProxy.UpdatePower(role);
    }

    /// <summary>Changes the units of the unit's group that the kind names.</summary>
    public void ChangeProperty(
        bool isAdded, RoleData role, BuffData.TargetEnum target, PropertiesRecorder recorder, BuffData.PropertyInfo?[]? properties)
    {
        if (properties == null)
            return;
        List<RoleData> roles = _listPool.Create();
        // Collected anew on each call, so the units at the end may differ from those at the start;
        // the recorder is therefore read per unit.
        TroopUnits.Add(role, target, roles);
        ChangeProperty(isAdded, roles, recorder, properties);
        _listPool.Release(roles);
        // Or the next time would take this back once more.
        if (!isAdded)
            recorder.Clear();
        if (role.Group is TroopData troop)
            _groupAdapterProxy.UpdateGroupPower(troop, false);
    }

    /// <summary>
    /// Doesn't clear the recorder, unlike the overload for a single unit. Whoever takes a change
    /// back through this one has to clear it.
    /// </summary>
    public void ChangeProperty(bool isAdded, List<RoleData> roles, PropertiesRecorder recorder, BuffData.PropertyInfo?[]? properties)
    {
        for (int i = 0; i < roles.Count; i++)
            ChangeRoleProperty(isAdded, roles[i], recorder, properties);
    }

    private void ChangeRoleProperty(bool isAdded, RoleData role, PropertiesRecorder recorder, BuffData.PropertyInfo entry)
    {
        Properties.Property key;
        fix amount;
        if (isAdded)
        {
            (key, amount) = role.BaseAttribute.Convert(entry);
            // The amount is worked out from the base attributes on adding and never again. Later
            // changes of the base don't alter what is taken back.
            recorder.RecordRoleProperty(role.Id, key, amount);
        }
        else
        {
            key = Properties.Convert(entry.Id);
            recorder.ReadRoleProperty(role.Id, key, out fix recorded);
            amount = -recorded;
        }

        role.Attribute[key] += amount;
        // A higher maximum brings the same amount of health: 80 of 100 with 50 more becomes 130 of
        // 150.
        if (key == Properties.Property.MaxHp && isAdded)
            role.Hp += amount;
        else if (key == Properties.Property.SkillRange)
            _roleProxy.DispatchEvent(MEventType.UpdateSkillRange, role);
        else if (key == Properties.Property.AttackSpeed && isAdded)
            _skillProxy.HandleAttackSpeedChange(role);
    }

    private void AddPercentage(RoleData role, BuffData buff, int[] numbers, Properties.Property key)
    {
        RoleData? source = numbers[3] == 0 ? role : _roleProxy.Manager.GetRole(buff.SourceRole);
        // A giver that can't be found any more leaves the unit unchanged, and nothing is recorded.
        if (source is not { HasAttributes: true })
            return;
        // Computed before anything is written, because the source may be this very unit and its
        // attributes would then already contain the change.
        fix amount = AmountOf(source, buff, numbers, key);
        fix before = role.Attribute[key];
        if (key == Properties.Property.MaxHp)
        {
            // Also read before the maximum grows. For a unit that is its own source, 50 of 100
            // health with 40 more gains 40 * 0.5 = 20 and stands at 70 of 140. A maximum of zero
            // falls back to the base value, as the next step divides by it.
            fix whole = (before == fix.Zero ? source.BaseAttribute : source.Attribute)[key];
            role.Attribute[key] += amount;
            role.Hp += amount * (role.Hp / whole);
            TellHp(role);
        }
        else
        {
            role.Attribute[key] = before + amount;
        }
        buff.RecordRoleProperty(role.Id, key, amount);
    }

    private static fix AmountOf(RoleData source, BuffData buff, int[] numbers, Properties.Property key)
    {
        fix share = numbers[1] / Properties.Scale;
        int sourceKey = numbers[2];
        // Lost health isn't an attribute that can be looked up, so it is handled first. A share of
        // 0.2 with 400 of 1000 health left gives 120.
        if (sourceKey == (int)Properties.OtherProperty.LossHp)
            return share * (source.MaxHp - source.Hp);
        // An unknown id is logged and yields zero, which is recorded like any other amount.
        if (sourceKey > Properties.Count)
        {
            Log.Error("ChangeRolePropertyPercentage 未知的类型id:" + sourceKey + " buffId：" + buff.Id);
            return fix.Zero;
        }
        Properties attributes = numbers[4] == CurrentAttributes ? source.Attribute : source.BaseAttribute;
        // Zero or less stands for the attribute being changed, so a buff can raise it by a share
        // of itself.
        return attributes[sourceKey <= 0 ? key : (Properties.Property)sourceKey] * share;
    }

    // The share of health stays when the maximum shrinks.
    private void TakeBackPercentage(RoleData role, BuffData buff, Properties.Property key)
    {
        buff.ReadRoleProperty(role.Id, key, out fix recorded);
        if (key == Properties.Property.MaxHp)
        {
            // Taken before the maximum shrinks. From 70 of 140 with 40 recorded, the share is 0.5,
            // health falls by 20 and the unit stands at 50 of 100.
            fix share = role.Hp / role.Attribute[key];
            role.Hp += -recorded * share;
            role.Attribute[key] += -recorded;
            TellHp(role);
        }
        else
        {
            role.Attribute[key] += -recorded;
        }
    }

    private void TellHp(RoleData role)
    {
        // Other units change their health without an event.
        if (role.IsHero || role is MonsterData { ShowHp: true })
            _roleProxy.DispatchEvent(MEventType.UpdateHp, role);
    }
}
