using CSCommon.Buff.Data;
using CSCommon.PassiveSkill.Data;

namespace CSCommon.PassiveSkill;

/// <summary>Attributes that a buff changes only while its owner's health is low.</summary>
internal sealed class HpChangePropertyHandler(ChangePropertyHandler propertyHandler)
{
    private readonly List<RolePassiveInfo> _passiveList = [];

    public void Add(BuffData buff)
    {
        if (buff.HpChangeProperty != null && buff.OwnerRole != null)
            _passiveList.Add(new RolePassiveInfo(buff, buff.OwnerRole, buff.HpChangeProperty));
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
            bool isLow = role.Hp / role.MaxHp <= info.PassiveData.CheckValue;
            if (isLow != info.IsTriggered)
                Apply(info, isLow);
        }
    }

    public void Remove(BuffData buff)
    {
        int index = _passiveList.FindLastIndex(info => info.Buff == buff);
        if (index < 0)
            return;
        if (_passiveList[index].IsTriggered)
            Apply(_passiveList[index], false);
        _passiveList.RemoveAt(index);
    }

    public void Clear() => _passiveList.Clear();

    private void Apply(RolePassiveInfo info, bool isAdded)
    {
        info.IsTriggered = isAdded;
        propertyHandler.ChangeProperty(isAdded, info.Owner, BuffData.TargetEnum.Target, info, info.Properties);
    }

    private sealed class RolePassiveInfo : PropertiesRecorder
    {
        public readonly BuffData Buff;
        public readonly RoleData Owner;
        public readonly PassiveSkillData.HpChangePropertyInfo PassiveData;
        public readonly BuffData.PropertyInfo[] Properties;
        public bool IsTriggered;

        public RolePassiveInfo(BuffData buff, RoleData owner, PassiveSkillData.HpChangePropertyInfo info)
        {
            Buff = buff;
            Owner = owner;
            PassiveData = info;
            Properties = [info.Property];
            StartRecording();
        }
    }
}
