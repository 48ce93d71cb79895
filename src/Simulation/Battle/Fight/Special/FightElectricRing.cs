using CSCommon.Role.Data;
using CSCommon.Skill.Data;

namespace CSCommon.Fight;

/// <summary>Rings that grow, and may shrink again.</summary>
// TODO specials
public sealed class FightElectricRing : FightBase
{
    private FightProxy _fightProxy = null!;

    /// <summary>The rings now, in the order in which they were made.</summary>
    public IReadOnlyList<ElectricRing> Rings => [];

    public Override? OverrideData { get; set; }
    public Action<ElectricRing>? OnRingCreated { get; set; }
    public Action<ElectricRing>? OnRingDestroyed { get; set; }

    /// <summary>What rogue-like abilities change before the start.</summary>
    public struct Override
    {
        public bool? CanShrink;
        public int? EffectId;
        public int DepthAdd;
        public fix DamageInc;
        public fix MaxRadiusAdd;
        public int ExtraEmitCountAdd;
        public fix ExtraEmitInterval;
    }

    public override void Reset()
    {
        OverrideData = null;
        OnRingCreated = null;
        OnRingDestroyed = null;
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
