using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>Blades that turn around the caster and strike whoever is near.</summary>
// TODO specials
public sealed class FightRotatingBlade : FightBase
{
    private FightProxy _fightProxy = null!;

    public fix HitInterval { get; set; }
    public fix Radius { get; set; }
    public fix Duration { get; set; }
    public int EffectId { get; set; }
    public Override? OverrideData { get; set; }

    /// <summary>Called once when the blades end.</summary>
    public Action? OnEnded { get; set; }

    /// <summary>What rogue-like abilities change before the start.</summary>
    public struct Override
    {
        public fix DmageIncAdd;
        public fix RadiusMulAdd;
        public fix DurationMulAdd;
        public fix DurationAddWhenKillAdd;
        public int EffectIdSet;
        public List<int>? BuffIdMatchingAdd;
        public fix DamageIncWhenMatchingBuffAdd;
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
