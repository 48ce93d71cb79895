namespace CSCommon.Fight;

/// <summary>Rings that the caster sends out, and those that start where a ring has killed.</summary>
public sealed class FightElectricRing : FightBase
{
    // In the order in which they were made.
    private readonly ObjectPool<ElectricRing> _rings = new(() => new ElectricRing());
    private readonly List<ElectricRing> _ringsBuffer = [];
    private int _extraEmittedCount;
    private fix _emitCd;

    public IReadOnlyList<ElectricRing> Rings => _rings.Content;

    /// <summary>How many generations of rings may follow from deaths.</summary>
    public int MaxAllowedDepth { get; set; }

    public fix MaxRadius { get; set; }
    public fix RadiusAddPerSec { get; set; }

    /// <summary>Width of the band that hits, inwards from the radius.</summary>
    public fix Thickness { get; set; }

    public bool CanShrink { get; set; }
    public int EffectId { get; set; }

    /// <summary>More rings of the caster, and the seconds between them; 0 for none.</summary>
    public int ExtraEmitCount { get; set; }

    public fix ExtraEmitInterval { get; set; }
    public Override? OverrideData { get; set; }
    public Action<ElectricRing>? OnRingCreated { get; set; }

    /// <summary>A ring serves again once its end was told.</summary>
    public Action<ElectricRing>? OnRingDestroyed { get; set; }

    public override fix3 AttackPoint => Attacker.Position;

    internal GroupAdapterProxy Groups { get; private set; } = null!;

    /// <summary>Whom the ring now at work has found.</summary>
    internal ObjectPool<FightCalculator.NearestRole> Found { get; } = new(() => new FightCalculator.NearestRole());

    public override void Reset()
    {
        _rings.Clear();
        _ringsBuffer.Clear();
        Found.Clear();
        _extraEmittedCount = 0;
        _emitCd = fix.Zero;
        MaxAllowedDepth = 0;
        MaxRadius = fix.Zero;
        RadiusAddPerSec = fix.Zero;
        Thickness = fix.Zero;
        CanShrink = false;
        EffectId = 0;
        ExtraEmitCount = 0;
        ExtraEmitInterval = fix.Zero;
        OverrideData = null;
        OnRingCreated = null;
        OnRingDestroyed = null;
    }

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        Groups = fightProxy.RetrieveProxy<GroupAdapterProxy>();
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Attacker = attacker;
        Skill = skill;
        if (!HasParameters(4))
        {
            _fightProxy.FightEnd(this);
            return;
        }
        if (attacker is HeroData)
            _fightCalculator.PrepareFightDamage(attacker, skill, this, false);
        fix[] parameters = skill.Parameter!;
        MaxRadius = skill.Distance;
        RadiusAddPerSec = parameters[0];
        Thickness = parameters[1];
        CanShrink = fix.FloorToInt(parameters[2]) == 1;
        EffectId = fix.FloorToInt(parameters[3]);
        ExtraEmitCount = fix.FloorToInt(CollectionUtils.Get(parameters, 4));
        ExtraEmitInterval = CollectionUtils.Get(parameters, 5);
        MaxAllowedDepth = 0;
        if (OverrideData is { } changes)
            Apply(changes);
        CreateElectricRing(attacker.Position, true, attacker, 0);
    }

    public override void Update(fix dt)
    {
        ExtraEmit(dt);
        UpdateRings(dt);
        if (_rings.Count == 0)
            _fightProxy.FightEnd(this);
    }

    /// <summary>The rings stop with the fight; nobody is told.</summary>
    public override void StopFight()
    {
    }

    internal void OnHitTarget(ElectricRing ring, RoleData target)
    {
        DecideBuffs();
        Attacker.Target = target;
        _fightCalculator.HitSingleTarget(this, Attacker, Skill, target, ring.Center);
        if (target.IsDead && MaxAllowedDepth >= ring.Depth + 1)
            CreateElectricRing(target.Position, false, target, ring.Depth + 1);
    }

    private void Apply(Override changes)
    {
        CanShrink = changes.CanShrink ?? CanShrink;
        EffectId = changes.EffectId ?? EffectId;
        MaxAllowedDepth += changes.DepthAdd;
        IncDamage += changes.DamageInc;
        MaxRadius += changes.MaxRadiusAdd;
        ExtraEmitCount += changes.ExtraEmitCountAdd;
        ExtraEmitInterval += changes.ExtraEmitInterval;
    }

    private void CreateElectricRing(fix3 center, bool isFollowing, RoleData attachTo, int depth)
    {
        ElectricRing ring = _rings.Add();
        ring.Begin(this, center, isFollowing, attachTo, depth);
        OnRingCreated?.Invoke(ring);
    }

    private void ExtraEmit(fix dt)
    {
        if (_extraEmittedCount >= ExtraEmitCount || ExtraEmitInterval == fix.Zero)
            return;
        _emitCd += dt;
        if (_emitCd < ExtraEmitInterval)
            return;
        _emitCd -= ExtraEmitInterval;
        _extraEmittedCount++;
        CreateElectricRing(Attacker.Position, true, Attacker, 0);
    }

    // Rings that start now first grow in the next frame.
    private void UpdateRings(fix dt)
    {
        _ringsBuffer.AddRange(_rings.Content);
        for (int i = 0; i < _ringsBuffer.Count; i++)
        {
            ElectricRing ring = _ringsBuffer[i];
            if (ring.Update(dt))
                continue;
            _rings.Remove(ring);
            OnRingDestroyed?.Invoke(ring);
        }
        _ringsBuffer.Clear();
    }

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

        /// <summary>Both together. Nobody forbids a ring to shrink that another lets shrink.</summary>
        public readonly Override Merge(Override other) => new()
        {
            CanShrink = other.CanShrink == true ? true : CanShrink,
            EffectId = other.EffectId ?? EffectId,
            DepthAdd = DepthAdd + other.DepthAdd,
            DamageInc = DamageInc + other.DamageInc,
            MaxRadiusAdd = MaxRadiusAdd + other.MaxRadiusAdd,
            ExtraEmitCountAdd = ExtraEmitCountAdd + other.ExtraEmitCountAdd,
            ExtraEmitInterval = ExtraEmitInterval + other.ExtraEmitInterval,
        };
    }
}
