namespace CSCommon.Fight;

// What several kinds of fights do alike.
public abstract partial class FightBase
{
    private readonly List<SkillData.RandomBuffInfoItem> _randomBuffInfoItemList = [];

    /// <summary>Whether the skill has the numbers that its kind needs; if not, that is logged.</summary>
    protected bool HasParameters(int count)
    {
        if (Skill.Parameter?.Length >= count)
            return true;
        Log.Error($"The skill {Skill.Id} needs {count} parameters for its fight type {Skill.FightType}");
        return false;
    }

    /// <summary>Whether what follows gives the buffs of the skill.</summary>
    protected void DecideBuffs() =>
        Skill.CanAddBuff = Skill.BuffProbability < 1 || _fightProxy.Random.TestProbability(Skill.BuffProbability);

    protected void AddSelfBuffs()
    {
        if (Skill.SelfBuff is not { } buffs)
            return;
        DecideBuffs();
        for (int i = 0; i < buffs.Count; i++)
            _fightCalculator.AddBuff(Attacker, Attacker, Skill, buffs[i]);
    }

    protected void AddRandomSelfBuffs()
    {
        Skill.GetSelfRandomBuffInfoItem(_fightProxy, _randomBuffInfoItemList);
        for (int i = 0; i < _randomBuffInfoItemList.Count; i++)
            _fightCalculator.AddBuff(Attacker, Attacker, Skill, _randomBuffInfoItemList[i]);
    }

    /// <param name="point">Where the attacker looks when the skill aims at a point and there is no target.</param>
    protected void FaceTarget(fix3 point)
    {
        if (Attacker.Target is { } target)
            Attacker.Rotation = FightMath.GetRotation(Attacker.Position, target.Position);
        else if (Skill.CircleTarget)
            Attacker.Rotation = FightMath.GetRotation(Attacker.Position, point);
        else
            return;
        _fightProxy.DispatchEvent(MEventType.SyncRoleRotation, Attacker);
    }

    /// <summary>The buffs that wait for the group's next skill belong to this one, if it is the second since they came.</summary>
    protected void ClaimSkill()
    {
        if (Attacker.Group is { BuffDataList.Count: > 0 } group)
        {
            if (!group.IsUseBuffSkill)
                group.IsUseBuffSkill = true;
            else
                group.UseSkillAttacker ??= Attacker;
        }
        if (Attacker is MonsterData)
            Attacker.DisableSkill = true;
    }

    /// <summary>The buff that a skill takes away at its end.</summary>
    protected void RemoveEndBuff()
    {
        if (Skill.RemoveBuff is { Moment: SkillData.RemoveBuffMomentEnum.FightEnd } removed)
            _buffProxy.RemoveBuff(Attacker, removed.BuffId);
    }

    /// <summary>Gives back the search for targets, and a skill's hold on its attacker.</summary>
    protected void ReleaseSkill()
    {
        Skill.TargetCountDeclineNum = -1;
        if (Skill.IsNormalAttack)
        {
            _fightProxy.TargetSelectorFactory.DropTargetSelector(TargetSelect);
        }
        else
        {
            RemoveUsedBuffs();
            if (Attacker is MonsterData)
                Attacker.DisableSkill = false;
            _fightProxy.TargetSelectorFactory.RecycleTargetSelectors(TargetSelect);
        }
        TargetSelect = null;
    }

    /// <summary>The buffs that belonged to this skill go with it.</summary>
    protected void RemoveUsedBuffs()
    {
        if (Attacker.Group is not { BuffDataList.Count: > 0 } group || group.UseSkillAttacker != Attacker)
            return;
        // Those that come while others go are not waiting any more.
        int count = group.BuffDataList.Count;
        for (int i = 0; i < count && i < group.BuffDataList.Count; i++)
        {
            if (group.BuffDataList[i] is { } buff)
                _buffProxy.RemoveBuff(buff, true);
        }
        group.BuffDataList.Clear();
        group.UseSkillAttacker = null;
        group.IsUseBuffSkill = false;
    }
}
