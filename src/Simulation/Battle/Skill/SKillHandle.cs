namespace CSCommon.Skill;

/// <summary>Skills that cast themselves whenever their cooldown has run and they find a target.</summary>
public class SKillHandle(Proxy proxy)
{
    /// <summary>Seconds of an attack whose animation has no frame count.</summary>
    public static readonly fix DefaultAtkAnimationDuration = (fix)12 / 8;

    /// <summary>Seconds of one animation frame.</summary>
    public static readonly fix OneFrameDuration = fix.One / 8;

    private readonly ObjectPool<SkillInfo> _skillList = new(() => new SkillInfo());
    private readonly FightProxy _fightProxy = proxy.RetrieveProxy<FightProxy>();
    private readonly SkillProxy _skillProxy = proxy.RetrieveProxy<SkillProxy>();
    private readonly StageProxy _stageProxy = proxy.RetrieveProxy<StageProxy>();

    /// <summary>The skill is ready at once.</summary>
    public void AddSkill(RoleData attacker, SkillData skill)
    {
        SkillInfo info = _skillList.Add();
        info.Attacker = attacker;
        info.Skill = skill;
        GenNextCd(info);
        info.Elapse = info.Cd;
    }

    public void AddNotRepeatSkill(RoleData attacker, SkillData? skill)
    {
        if (skill != null && Find(attacker, skill) == null)
            AddSkill(attacker, skill);
    }

    /// <summary>The last one added goes first. By day only summons age.</summary>
    public void Update(fix dt)
    {
        for (int i = _skillList.Count - 1; i >= 0; i--)
        {
            // A skill that was just cast may have taken others away.
            if (i >= _skillList.Count)
                continue;
            SkillInfo info = _skillList[i];
            if ((!_stageProxy.IsNight && info.Skill.SummonPet == null) || info.Attacker.DisableAttack)
                continue;
            UpdateCd(info);
            info.Elapse += dt;
            if (info.Elapse >= info.Cd && DoSkill(info))
                info.Elapse = fix.Zero;
        }
    }

    /// <param name="slotIndex">-1 for all skills of the unit.</param>
    public void RemoveSkill(RoleData? attacker, int slotIndex)
    {
        if (slotIndex == SkillManager.AllSlots)
        {
            for (int i = _skillList.Count - 1; i >= 0; i--)
            {
                if (_skillList[i].Attacker == attacker)
                    _skillList.Remove(i);
            }
            return;
        }
        for (int i = 0; i < _skillList.Count; i++)
        {
            if (_skillList[i].Attacker != attacker || _skillList[i].Skill.SlotIndex != slotIndex)
                continue;
            _skillList.Remove(i);
            return;
        }
    }

    /// <summary>One that only its troop has.</summary>
    public void RemoveSkill(SkillData skill)
    {
        for (int i = _skillList.Count - 1; i >= 0; i--)
        {
            if (_skillList[i].Skill == skill)
                _skillList.Remove(i);
        }
    }

    /// <summary>The unit has left the battle. Its entries don't serve again: the next unit would keep their attack speed.</summary>
    public void Forget(RoleData attacker)
    {
        for (int i = _skillList.Count - 1; i >= 0; i--)
        {
            if (_skillList[i].Attacker == attacker)
                _skillList.RemoveRange(i, 1);
        }
    }

    public List<SkillData> GetSkills(RoleData roleData)
    {
        List<SkillData> skills = [];
        foreach (SkillInfo info in _skillList)
        {
            if (info.Attacker == roleData)
                skills.Add(info.Skill);
        }
        return skills;
    }

    public void SetSkillElapsed(RoleData attacker, SkillData skillData, fix percent)
    {
        if (Find(attacker, skillData) is { } info)
            info.Elapse = percent * info.Cd;
    }

    public bool IsSkillFullCd(RoleData attacker, SkillData skillData) => Find(attacker, skillData) is { } info && info.Elapse >= info.Cd;

    /// <summary>Skills of heroes take a new attack speed at once, others at their next cast.</summary>
    public void HandleAttackSpeedChange(RoleData role)
    {
        foreach (SkillInfo info in _skillList)
        {
            if (info.Attacker == role && info.Skill.Hero != null)
                GenNextCd(info);
        }
    }

    /// <summary>Used entries keep an attack speed, which must not reach the next battle.</summary>
    public void Clear() => _skillList.Reset();

    private SkillInfo? Find(RoleData attacker, SkillData skill)
    {
        foreach (SkillInfo info in _skillList)
        {
            if (info.Attacker == attacker && info.Skill == skill)
                return info;
        }
        return null;
    }

    private bool DoSkill(SkillInfo info)
    {
        RoleData attacker = info.Attacker;
        SkillData skill = info.Skill;
        if (!_skillProxy.AngerEnough(skill))
            return false;
        // The fight chooses its own target; this one only tells whether there is any.
        ITargetSelector? selector = _fightProxy.TargetSelectorFactory.CreateTargetSelector(skill);
        fix3 point = skill.WeaponInfo != null ? skill.EmissionPosition : attacker.Position;
        bool isFound = selector?.HasTarget(attacker, point) == true;
        _fightProxy.TargetSelectorFactory.DropTargetSelector(selector);
        if (!isFound && skill.NeedTarget)
            return false;
        _fightProxy.StartFight(attacker, skill, false, null);
        _fightProxy.AttackTimesToAnger(attacker, skill);
        GenNextCd(info);
        return true;
    }

    private static void GenNextCd(SkillInfo info)
    {
        fix cd = info.Skill.Cd.x;
        if (info.Skill.Hero is { } hero)
            cd = (cd - hero.Attribute.BaseSkillCdDec) / (fix.One + hero.Attribute.SkillCdDec);
        cd *= fix.One - info.Skill.CdDecMul;
        cd /= fix.One + info.Attacker.Attribute.AttackSpeed;
        info.Cd = cd > fix.Zero ? cd : fix.Zero;
    }

    // The attack's animation must fit into the time from attack to attack.
    private void UpdateCd(SkillInfo info)
    {
        fix speed = info.Attacker.Attribute.AttackSpeed;
        if (speed == info.LastFrameAttackSpeed || info.Skill.AttackAnimation is not { } animations)
            return;
        fix pause = info.Skill.Cd.x;
        if (info.Skill.Cd.x != info.Skill.Cd.y)
            pause = _stageProxy.Random.NextFix(info.Skill.Cd.x, info.Skill.Cd.y);
        fix animation = DurationOf(animations[0]);
        fix total = pause + animation;
        bool isCut = pause < total - total / (fix.One + speed);
        info.Attacker.SpeedFactor = isCut ? info.Cd / animation : fix.One;
        info.LastFrameAttackSpeed = speed;
    }

    private static fix DurationOf(SkillData.AttackAnimationInfo animation)
    {
        fix duration = animation.DurationFrames >= 1
            ? animation.Times * animation.DurationFrames * OneFrameDuration
            : animation.Times * DefaultAtkAnimationDuration;
        return duration / animation.Speed;
    }

    private class SkillInfo
    {
        public RoleData Attacker = null!;
        public SkillData Skill = null!;

        /// <summary>Seconds since the last cast, and until the next.</summary>
        public fix Elapse;

        public fix Cd;

        /// <summary>Stays when the entry is used again.</summary>
        public fix LastFrameAttackSpeed;
    }
}
