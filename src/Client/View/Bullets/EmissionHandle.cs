namespace ClientOnly.Emission;

/// <summary>Shows the weapon or mount of each skill that has one, where the battle has the skill's emission point.</summary>
public sealed class EmissionHandle(Mediator skillMediator)
{
    private const string AttackAnimation = "attack";

    // In the order in which the skills came.
    private readonly List<EmissionView> _emissionList = [];
    private readonly RoleMediator? _roleMediator = skillMediator.RetrieveMediator<RoleMediator>();

    public void AddEmission(RoleData roleData, SkillData skillData)
    {
        if (skillData.WeaponInfo is not { } weapon || (weapon.OnlyShowOnPlayer && roleData is HeroData { BelongSlotId: not 0 }))
            return;
        if (_roleMediator?.GetRole(roleData.Id) is { } role)
            _emissionList.Add(new EmissionView(role.Transform, roleData, skillData, weapon));
    }

    /// <param name="slotIndex">-1 for all of the unit's.</param>
    public void RemoveEmission(RoleData attacker, int slotIndex)
    {
        for (int i = 0; i < _emissionList.Count; i++)
        {
            EmissionView view = _emissionList[i];
            if (view.Owner != attacker || (slotIndex != SkillManager.AllSlots && view.Skill.SlotIndex != slotIndex))
                continue;
            view.Destroy();
            _emissionList.RemoveAt(i--);
            if (slotIndex != SkillManager.AllSlots)
                return;
        }
    }

    public void OnEmitBullet(RoleData? owner, SkillData? skillData)
    {
        foreach (EmissionView view in _emissionList)
        {
            if (view.Owner != owner || view.Skill != skillData)
                continue;
            view.PlayAnimation(AttackAnimation);
            return;
        }
    }

    public void OnSyncScale(RoleData? target, fix scale)
    {
        foreach (EmissionView view in _emissionList)
        {
            if (view.Owner == target)
                view.ChangeScale = scale;
        }
    }

    public void Update(float elapsed)
    {
        for (int i = 0; i < _emissionList.Count; i++)
            _emissionList[i].Update();
    }

    public void Clear()
    {
        foreach (EmissionView view in _emissionList)
            view.Destroy();
        _emissionList.Clear();
    }
}
