/*
 * Keeps a record for each buff that has such an attribute and switches it on or off as the owner's
 * health crosses a limit. Add only stores the record; the first check comes with the next
 * RoleHpChanged. IsTriggered remembers whether the attribute is applied, so that Remove takes back
 * only what was given.
 */
namespace CSCommon.PassiveSkill;

/// <summary>Attributes that a buff changes only while its owner's health is low.</summary>
internal sealed class HpChangePropertyHandler(ChangePropertyHandler propertyHandler)
{
    private readonly ObjectPool<RolePassiveInfo> _passiveList = new();

    public void Add(BuffData buff)
    {
        if (buff.HpChangeProperty != null && buff.OwnerRole != null)
            _passiveList.Add().Init(buff, buff.OwnerRole, buff.HpChangeProperty);
    }

    public void RoleHpChanged(RoleData role)
    {
        if (role.IsDead)
            return;
        for (int i = 0; i < _passiveList.Count; i++)
        {
            RolePassiveInfo info = _passiveList[i];
            if (info.Owner != role)
                continue;
            // The limit itself counts as low: with 0.3 and a maximum of 1000, 300 is low and 301
            // is not.
            bool isLow = role.Hp / role.MaxHp <= info.PassiveData.CheckValue;
            // Acts only on a crossing, or each further hit would add the attribute again.
            if (isLow != info.IsTriggered)
                Apply(info, isLow);
        }
    }

    public void Remove(BuffData buff)
    {
        for (int i = _passiveList.Count - 1; i >= 0; i--)
        {
            RolePassiveInfo info = _passiveList[i];
            if (info.Buff != buff)
                continue;
            if (info.IsTriggered)
                Apply(info, false);
            _passiveList.Remove(info);
            return;
        }
    }

    /// <summary>
    /// Drops the records without taking applied attributes back.
    /// </summary>
    public void Clear() => _passiveList.Reset();

    private void Apply(RolePassiveInfo info, bool isAdded)
    {
        // Set first, so the state is already right should the change lead back into RoleHpChanged.
        info.IsTriggered = isAdded;
        propertyHandler.ChangeProperty(isAdded, info.Owner, BuffData.TargetEnum.Target, info, info.Properties);
    }

    private sealed class RolePassiveInfo : PropertiesRecorder
    {
        public RolePassiveInfo() => StartRecording();

        public BuffData Buff { get; private set; } = null!;
        public RoleData Owner { get; private set; } = null!;
        public PassiveSkillData.HpChangePropertyInfo PassiveData { get; private set; } = null!;
        public BuffData.PropertyInfo[] Properties { get; } = new BuffData.PropertyInfo[1];
        public bool IsTriggered { get; set; }

        public void Init(BuffData buff, RoleData owner, PassiveSkillData.HpChangePropertyInfo info)
        {
            // The object may have served another buff, so its recorded values must go before
            // reuse.
            Clear();
            Buff = buff;
            Owner = owner;
            PassiveData = info;
            Properties[0] = info.Property;
            IsTriggered = false;
        }
    }
}
