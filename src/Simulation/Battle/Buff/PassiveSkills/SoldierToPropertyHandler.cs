/*
 * Keeps a hero's attribute in step with the number of soldiers of its mercenary's type. Add only
 * registers a skill; SoldierCountChange then recounts and either switches a fixed bonus at a share
 * of the limit or gives a bonus for each soldier. Both ways go through Apply, which records in
 * IsTriggered whether the bonus is in force, so additions and removals reach the property handler
 * strictly in turn.
 */
namespace CSCommon.PassiveSkill;

/// <summary>A hero's attribute that follows the number of its soldiers, step by step or from a share on.</summary>
internal sealed class SoldierToPropertyHandler(ChangePropertyHandler propertyHandler)
{
    private readonly List<HeroPassiveInfo> _passiveList = [];

    public void Add(HeroData hero, PassiveSkillData.SoldierToPropertyInfo? info)
    {
        if (info != null)
            _passiveList.Add(new HeroPassiveInfo(hero, info));
    }

    /// <summary>A soldier of that kind joined the troop or has left it.</summary>
    public void SoldierCountChange(SoldierData soldier)
    {
        for (int i = 0; i < _passiveList.Count; i++)
        {
            HeroPassiveInfo info = _passiveList[i];
            // Only heroes of the same group whose mercenary has this soldier's type are concerned;
            // a hero without a mercenary matches no soldier.
            if (info.Owner.Group != soldier.Group || info.Owner.Mercenary?.SoldierType != soldier.SoldierType
                || soldier.Group is not TroopData troop)
            {
                continue;
            }
            int count = troop.SoldierType.TryGetValue(soldier.SoldierType, out List<RoleData>? soldiers) ? soldiers.Count : 0;
            // At zero there is nothing to give, but a bonus still in force has to go on to be
            // taken back.
            if (count == 0 && !info.IsTriggered)
                continue;
            if (info.PassiveData.IsPercentage)
                ChangePropertyByPercentage(info, count);
            else
                ChangePropertyByValue(info, count);
        }
    }

    public void Remove(HeroData hero)
    {
        int index = _passiveList.FindLastIndex(info => info.Owner == hero);
        if (index < 0)
            return;
        // The bonus is taken back while the entry still exists, because the removal needs its
        // recorder and its amounts.
        if (_passiveList[index].IsTriggered)
            Apply(_passiveList[index], false);
        _passiveList.RemoveAt(index);
    }

    public void Clear() => _passiveList.Clear();

    private void ChangePropertyByPercentage(HeroPassiveInfo info, int count)
    {
        // The cast keeps the fraction, which integer division would lose. With a limit of 20 and a
        // share of 0.5, 10 soldiers reach it and 9 do not. The limit is read anew at each change
        // of the count.
        bool isReached = (fix)count / info.Owner.SoldierUpLimit >= info.PassiveData.Percentage;
        if (isReached != info.IsTriggered)
            Apply(info, isReached);
    }

    private void ChangePropertyByValue(HeroPassiveInfo info, int count)
    {
        // The old bonus goes before Value is overwritten, so the removal passes the amount that
        // was given. At 5 for each soldier, going from 3 to 4 takes back 15 and gives 20.
        if (info.IsTriggered)
            Apply(info, false);
        if (count == 0)
            return;
        info.Properties[0].Value = info.PassiveData.Property.Value * count;
        Apply(info, true);
    }

    private void Apply(HeroPassiveInfo info, bool isAdded)
    {
        info.IsTriggered = isAdded;
        // The entry itself serves as the recorder, so the removal meets the same object as the
        // addition before it.
        propertyHandler.ChangeProperty(isAdded, info.Owner, info.PassiveData.Target, info, info.Properties);
    }

    private sealed class HeroPassiveInfo : PropertiesRecorder
    {
        public readonly HeroData Owner;
        public readonly PassiveSkillData.SoldierToPropertyInfo PassiveData;
        public readonly BuffData.PropertyInfo[] Properties;
        public bool IsTriggered;

        public HeroPassiveInfo(HeroData owner, PassiveSkillData.SoldierToPropertyInfo info)
        {
            Owner = owner;
            PassiveData = info;
            // A copy of its own, because ChangePropertyByValue overwrites Value. Writing into the
            // skill's data would make the next count multiply an already multiplied amount, for
            // every holder of the skill.
            Properties = [new BuffData.PropertyInfo(info.Property.Id, info.Property.Value)];
            StartRecording();
        }
    }
}
