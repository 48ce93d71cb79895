/*
 * Act looks through the touched groups for one whose leader lives and has the item's leader cast
 * the configured skill, once per use. Cast chooses how the skill starts by whether uses remain.
 */
namespace CSCommon.WildMonsterGroupAI;

/// <summary>Casts a skill when somebody touches it.</summary>
public class ReleaseSkillBehaviour(WildMonsterGroupAIProxy proxy) : TrapBehaviour(proxy)
{
    private readonly SkillProxy _skillProxy = proxy.RetrieveProxy<SkillProxy>();
    private int _skillId = 1;

    protected override FightCalculator.DamageType EndDamage => FightCalculator.DamageType.Skill;

    public override void SetParameters(fix[] levelDefParameters)
    {
        base.SetParameters(levelDefParameters);
        // Rounded down; a shorter array keeps the present id.
        if (levelDefParameters.Length > 3)
            _skillId = fix.FloorToInt(levelDefParameters[3]);
    }

    // Once, however many touch it.
    protected override void Act(List<MonsterGroupData> touchedGroups)
    {
        foreach (MonsterGroupData group in touchedGroups)
        {
            if (group.MainLeader is not { IsDead: false } || Owner.MainLeader is not { } item)
                continue;
            // A missing skill is logged for each living group: three of them give three warnings
            // and no cast.
            if (_skillProxy.Manager.GetSkillConfig(_skillId) is not { } skill)
            {
                Log.Warning($"技能ID {_skillId} 不存在");
                continue;
            }
            Cast(item, skill);
            return;
        }
    }

    // The last skill outlives the item: its death waits for the skill's end.
    private void Cast(RoleData item, SkillData skill)
    {
        // Use raises the count before Act runs, so with three uses the third cast already counts
        // as the last.
        if (IsLastUse)
            _fightProxy.StartDeathSkill(item, skill);
        else
            _fightProxy.StartFight(item, skill, false, null);
    }
}
