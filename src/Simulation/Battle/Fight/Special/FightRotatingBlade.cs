namespace CSCommon.Fight;

/// <summary>Blades that turn around the caster and strike whoever is near, again and again.</summary>
public sealed class FightRotatingBlade : FightBase
{
    private const int Everybody = 999;

    private readonly ObjectPool<FightCalculator.NearestRole> _queryList = new(() => new FightCalculator.NearestRole());

    // In the order in which they came into reach.
    private readonly List<RoleData> _targetsInRange = [];

    // By number. Never emptied, so that other casters' blades know them, too: who has left once is dropped in every frame, and
    // so is in reach in every other frame only. Every client's blades remember alike.
    private readonly HashSet<int> _leaveRoles = [];
    private readonly List<RoleData> _enterRoles = [];

    private GroupAdapterProxy _groupAdapterProxy = null!;
    private fix _hitCd;
    private fix _elapsed;

    /// <summary>Seconds from round to round.</summary>
    public fix HitInterval { get; set; }

    public fix Radius { get; set; }

    /// <summary>Seconds that the blades turn, and what each kill adds to them.</summary>
    public fix Duration { get; set; }

    public fix DurationAddWhenKill { get; set; }
    public int EffectId { get; set; }

    /// <summary>Damage that each buff of these ids on a target adds.</summary>
    public fix DamageIncWhenMatchingBuff { get; set; }

    public List<int> BuffIdMatching { get; } = [];
    public Override? OverrideData { get; set; }

    /// <summary>Called once when the blades end.</summary>
    public Action? OnEnded { get; set; }

    public override fix3 AttackPoint => Attacker.Position;

    public override void Reset()
    {
        DamageIncWhenMatchingBuff = fix.Zero;
        Radius = fix.Zero;
        Duration = fix.Zero;
        DurationAddWhenKill = fix.Zero;
        EffectId = 0;
        BuffIdMatching.Clear();
        OnEnded = null;
        OverrideData = null;
        _hitCd = fix.Zero;
        _elapsed = fix.Zero;
    }

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _groupAdapterProxy = fightProxy.RetrieveProxy<GroupAdapterProxy>();
    }

    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        Attacker = attacker;
        Skill = skill;
        if (!HasParameters(2))
        {
            _fightProxy.FightEnd(this);
            return;
        }
        if (attacker is HeroData)
            _fightCalculator.PrepareFightDamage(attacker, skill, this, false);
        Radius = skill.Radius;
        EffectId = skill.AttackEffect is [var effect, ..] ? effect : 0;
        Duration = skill.Parameter![0];
        HitInterval = skill.Parameter[1];
        if (OverrideData is { } changes)
            Apply(changes);
        AddSelfBuffs();
    }

    public override void Update(fix dt)
    {
        FindTargets();
        _hitCd -= dt;
        if (_hitCd <= fix.Zero)
        {
            _hitCd += HitInterval;
            HitTargets();
        }
        _elapsed += dt;
        if (_elapsed < Duration)
            return;
        _fightProxy.FightEnd(this);
        Action? ended = OnEnded;
        OnEnded = null;
        ended?.Invoke();
    }

    /// <summary>Only time ends the blades.</summary>
    public override void StopFight()
    {
    }

    private void Apply(Override changes)
    {
        IncDamage += changes.DmageIncAdd;
        Radius *= fix.One + changes.RadiusMulAdd;
        Duration *= fix.One + changes.DurationMulAdd;
        DurationAddWhenKill += changes.DurationAddWhenKillAdd;
        if (changes.EffectIdSet != 0)
            EffectId = changes.EffectIdSet;
        if (changes.BuffIdMatchingAdd != null)
            BuffIdMatching.AddRange(changes.BuffIdMatchingAdd);
        DamageIncWhenMatchingBuff += changes.DamageIncWhenMatchingBuffAdd;
    }

    private void FindTargets()
    {
        _queryList.Clear();
        if (Attacker.Group is { } group)
        {
            _groupAdapterProxy.FindNearestUnits(
                false, group, Everybody, Attacker.Position, Radius, _queryList, null, Skill, null, true, FindAllType.None);
        }
        _enterRoles.Clear();
        for (int i = 0; i < _queryList.Count; i++)
        {
            if (!IsInRange(_queryList[i].Role.ReusedNumber))
                _enterRoles.Add(_queryList[i].Role);
        }
        int kept = 0;
        for (int i = 0; i < _targetsInRange.Count; i++)
        {
            int number = _targetsInRange[i].ReusedNumber;
            if (Find(number) is not { } found)
                _leaveRoles.Add(number);
            else if (!_leaveRoles.Contains(number))
                _targetsInRange[kept++] = found;
        }
        _targetsInRange.RemoveRange(kept, _targetsInRange.Count - kept);
        _targetsInRange.AddRange(_enterRoles);
    }

    private bool IsInRange(int number)
    {
        for (int i = 0; i < _targetsInRange.Count; i++)
        {
            if (_targetsInRange[i].ReusedNumber == number)
                return true;
        }
        return false;
    }

    // Another unit than before may have the number by now.
    private RoleData? Find(int number)
    {
        for (int i = 0; i < _queryList.Count; i++)
        {
            if (_queryList[i].Role.ReusedNumber == number)
                return _queryList[i].Role;
        }
        return null;
    }

    // What the last target of a round adds stays for the next round.
    private void HitTargets()
    {
        fix increase = IncDamage;
        for (int i = 0; i < _targetsInRange.Count; i++)
        {
            RoleData target = _targetsInRange[i];
            IncDamage = increase + CountMatchingBuffs(target) * DamageIncWhenMatchingBuff;
            Attacker.Target = target;
            _fightCalculator.HitRole(this, Attacker, Skill, target.Position, fix.Zero, null);
            if (target.IsDead)
                Duration += DurationAddWhenKill;
        }
    }

    private int CountMatchingBuffs(RoleData target)
    {
        if (BuffIdMatching.Count == 0 || _buffProxy.Manager.GetBuff(target.Id) is not { } buffs)
            return 0;
        int count = 0;
        for (int i = 0; i < buffs.Count; i++)
        {
            if (RogueUtils.MatchId(BuffIdMatching, buffs[i].Id))
                count++;
        }
        return count;
    }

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

        public void Merge(Override other)
        {
            DmageIncAdd += other.DmageIncAdd;
            RadiusMulAdd += other.RadiusMulAdd;
            DurationMulAdd += other.DurationMulAdd;
            DurationAddWhenKillAdd += other.DurationAddWhenKillAdd;
            if (other.EffectIdSet != 0)
                EffectIdSet = other.EffectIdSet;
            if (other.BuffIdMatchingAdd != null)
                BuffIdMatchingAdd = Join(BuffIdMatchingAdd, other.BuffIdMatchingAdd);
            DamageIncWhenMatchingBuffAdd += other.DamageIncWhenMatchingBuffAdd;
        }

        // A new list: copies of this record share the old one.
        private static List<int> Join(List<int>? ids, List<int> others)
        {
            if (ids == null)
                return [.. others];
            var joined = new List<int>(ids.Count + others.Count);
            foreach (int id in ids)
                AddOnce(joined, id);
            foreach (int id in others)
                AddOnce(joined, id);
            return joined;
        }

        private static void AddOnce(List<int> ids, int id)
        {
            if (!ids.Contains(id))
                ids.Add(id);
        }
    }
}
