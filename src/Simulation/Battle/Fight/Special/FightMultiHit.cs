using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>The caster dashes, and changes those whom it reaches.</summary>
// TODO specials
public sealed class FightMultiHit : FightBase
{
    private FightProxy _fightProxy = null!;

    public override fix3 AttackPoint => Attacker.Position;

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator) => _fightProxy = fightProxy;

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Attacker = attacker;
        Skill = skill;
    }

    public override void Update(fix dt) => _fightProxy.FightEnd(this);

    public override void StopFight()
    {
    }
}
