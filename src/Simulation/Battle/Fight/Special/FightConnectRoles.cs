using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>Beams between the caster and several enemies.</summary>
// TODO specials
public sealed class FightConnectRoles : FightBase
{
    private FightProxy _fightProxy = null!;

    public IReadOnlyList<RoleLink> RoleLinks => [];
    public Action<RoleLink>? OnRoleLinkCreated { get; set; }
    public Action<RoleLink>? OnRoleLinkDestroyed { get; set; }

    public override void Reset()
    {
        OnRoleLinkCreated = null;
        OnRoleLinkDestroyed = null;
    }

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
