/*
 * Keeps one pooled entry per added skill and has Update write each skill's start point, and its
 * rotation either to the skill or to its Emission. Update picks one of three ways: StartAtOwner
 * without a weapon record, StartAtWeapon for a real weapon, otherwise the owner's position plus a
 * local offset. UpdatePosition works those offsets out when such a skill is added, and a removal
 * does not lay them out again. LookAtTarget only stores the target, which the next Update turns
 * into a direction.
 */
namespace CSCommon.Emission;

/// <summary>
/// Keeps the point where each skill starts: the owner itself, a point of the fan around the owner, or a weapon that turns
/// to its target.
/// </summary>
public class EmissionHandle
{
    private readonly ObjectPool<EmissonInfo> _emissionList = new(() => new EmissonInfo());

    public void AddEmission(RoleData attacker, SkillData skill)
    {
        EmissonInfo info = _emissionList.Add();
        info.Attacker = attacker;
        info.Skill = skill;
        // An entry taken from the pool may still carry the target of its previous use.
        info.Target = null;
        if (skill.WeaponInfo is { IsWeapon: false })
            UpdatePosition(attacker);
        // Gives the new skill its start point at once instead of at the next frame. The elapsed
        // time plays no part in Update, so zero does no harm to the other entries.
        Update(fix.Zero);
    }

    /// <param name="slotIndex">-1 for all of the owner's.</param>
    public void RemoveEmission(RoleData? attacker, int slotIndex)
    {
        if (slotIndex == SkillManager.AllSlots)
        {
            // Goes from the end, so that a removal cannot make the loop skip an entry it has yet
            // to check.
            for (int i = _emissionList.Count - 1; i >= 0; i--)
            {
                if (_emissionList[i].Attacker == attacker)
                    _emissionList.Remove(i);
            }
            return;
        }
        // Takes out the first match only and returns at once, so going forwards is fine here.
        for (int i = 0; i < _emissionList.Count; i++)
        {
            if (_emissionList[i].Attacker != attacker || _emissionList[i].Skill.SlotIndex != slotIndex)
                continue;
            _emissionList.Remove(i);
            return;
        }
    }

    public void RemoveEmission(SkillData skill)
    {
        for (int i = _emissionList.Count - 1; i >= 0; i--)
        {
            if (_emissionList[i].Skill == skill)
                _emissionList.Remove(i);
        }
    }

    /// <summary>
    /// Does nothing when the pair was never added. Only StartAtWeapon reads the target.
    /// </summary>
    public void LookAtTarget(RoleData attacker, SkillData skill, RoleData? target)
    {
        foreach (EmissonInfo info in _emissionList)
        {
            if (info.Attacker != attacker || info.Skill != skill)
                continue;
            info.Target = target;
            return;
        }
    }

    public void Update(fix deltaTime)
    {
        for (int i = 0; i < _emissionList.Count; i++)
        {
            EmissonInfo info = _emissionList[i];
            if (info.Skill.WeaponInfo is not { } weapon)
                StartAtOwner(info.Attacker, info.Skill);
            else if (weapon.IsWeapon)
                StartAtWeapon(info, weapon);
            else
                Set(info.Skill, info.Skill.EmissionLocalPosition + info.Attacker.Position, fix.Zero);
        }
    }

    public void Clear() => _emissionList.Clear();

    // With bullets, their emission carries the direction.
    private static void StartAtOwner(RoleData owner, SkillData skill)
    {
        if (skill.Emission is not { } emission)
        {
            Set(skill, owner.Position, owner.Rotation);
            return;
        }
        // The first shoot point's x and y become world x and z. The offset is not turned with the
        // owner; only the emission's rotation follows.
        emission.Position = emission.ShootPoint is [var offset, ..]
            ? owner.Position + new fix3(offset.x, fix.Zero, offset.y)
            : owner.Position;
        emission.Rotation = owner.Rotation;
        skill.EmissionPosition = emission.Position;
    }

    private static void StartAtWeapon(EmissonInfo info, SkillData.MountWeaponInfo weapon)
    {
        RoleData owner = info.Attacker;
        // Without a living target the weapon goes to the side the owner faces: left if the cosine
        // of its rotation is negative, otherwise right.
        fix3 direction = info.Target is { IsDead: false } target
            ? (target.Position - owner.Position).normalized
            : fix.Cos(owner.Rotation) < fix.Zero ? fix3.left : fix3.right;
        fix3 point = owner.Position + direction * weapon.Radius;
        // A weapon that does not rotate still moves round the owner with the direction, but keeps
        // rotation zero.
        fix rotation = weapon.IsWeaponRotate ? fix.Atan2(direction.z, direction.x) : fix.Zero;
        if (info.Skill.Emission is not { } emission)
        {
            Set(info.Skill, point, rotation);
            return;
        }
        emission.Position = point;
        emission.Rotation = rotation;
        info.Skill.EmissionPosition = point;
    }

    private static void Set(SkillData skill, fix3 point, fix rotation)
    {
        skill.EmissionPosition = point;
        skill.EmissionRotation = rotation;
    }

    /// <summary>Lays the owner's points out as a fan around the side of smaller z. The one in its very middle goes to the other side.</summary>
    private void UpdatePosition(RoleData owner)
    {
        int count = 0;
        fix first = fix.Zero;
        fix sum = fix.Zero;
        foreach (EmissonInfo info in _emissionList)
        {
            if (info.Attacker != owner || info.Skill.WeaponInfo is not { } weapon)
                continue;
            if (count++ == 0)
                first = weapon.Angle;
            sum += weapon.Angle;
        }
        // Starts one step early, because the loop adds each angle before using it. Three weapons
        // of 10 start at -10 - 20 / 2 = -20 and land on -10, 0 and 10; two start at -15 and land
        // on -5 and 5; a single one lands on 0, the middle.
        fix angle = -first;
        if (count >= 2)
            angle -= (sum - first) / 2;
        foreach (EmissonInfo info in _emissionList)
        {
            if (info.Attacker != owner || info.Skill.WeaponInfo is not { } weapon)
                continue;
            angle += weapon.Angle;
            fix2 point = fixMath.rotate(new fix2(fix.Zero, angle == fix.Zero ? weapon.Radius : -weapon.Radius), angle);
            SkillWith(owner, weapon).EmissionLocalPosition = new fix3(point.x, fix.Zero, point.y);
        }
    }

    // Copies of one skill share the record of their weapon: the first of them gets the point.
    private SkillData SkillWith(RoleData owner, SkillData.MountWeaponInfo weapon)
    {
        // Needs no bound: the weapon passed in was read from an entry of this owner, so the search
        // ends there at the latest.
        int i = 0;
        while (_emissionList[i].Attacker != owner || _emissionList[i].Skill.WeaponInfo != weapon)
            i++;
        return _emissionList[i].Skill;
    }

    private class EmissonInfo
    {
        public RoleData Attacker = null!;
        public SkillData Skill = null!;

        /// <summary>What a weapon aims at.</summary>
        public RoleData? Target;
    }
}
