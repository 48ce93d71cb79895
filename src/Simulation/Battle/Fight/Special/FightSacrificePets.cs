using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>Summoned pets die for their master.</summary>
// TODO specials
public sealed class FightSacrificePets : FightBase
{
    private FightProxy _fightProxy = null!;

    public IReadOnlyList<PetLink> PetLinks => [];
    public Action<PetLink>? OnPetLinkCreated { get; set; }
    public Action<PetLink>? OnPetLinkDestroyed { get; set; }

    public class PetLink
    {
        public RoleData Pet { get; init; } = null!;
        public fix SacrificeProgress { get; private set; }
        public int EffectId { get; init; }
        public int EffectId2 { get; init; }
        public fix AnimationDuration { get; init; }
        public fix3 StartPoint { get; private set; }
        public fix3 EndPoint => Pet.Position;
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
