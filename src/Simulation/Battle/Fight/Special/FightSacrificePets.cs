namespace CSCommon.Fight;

/// <summary>The pets that the caster has summoned are bound to it for a while, then die for it.</summary>
public sealed class FightSacrificePets : FightBase
{
    private readonly ObjectPool<PetLink> _petLinks = new(() => new PetLink());
    private readonly List<PetLink> _petLinksBuffer = [];
    private readonly List<RoleData> _petsToSacrifice = [];
    private WildMonsterProxy _wildMonsterProxy = null!;
    private fix _sacrificeTimer;
    private fix _sacrificeDuration;
    private bool _sacrificeApplied;

    public IReadOnlyList<PetLink> PetLinks => _petLinks.Content;

    /// <summary>A link serves again once its end was told.</summary>
    public Action<PetLink>? OnPetLinkCreated { get; set; }

    public Action<PetLink>? OnPetLinkDestroyed { get; set; }

    public override fix3 AttackPoint => Attacker.Position;

    public override void Init(FightProxy fightProxy, FightCalculator fightCalculator)
    {
        base.Init(fightProxy, fightCalculator);
        _wildMonsterProxy = fightProxy.RetrieveProxy<WildMonsterProxy>();
    }

    /// <summary>Without its three numbers the skill binds nobody and ends by itself.</summary>
    public override void Start(RoleData attacker, SkillData skill, bool isDoubleHit)
    {
        _petLinks.Clear();
        _petsToSacrifice.Clear();
        _sacrificeTimer = fix.Zero;
        _sacrificeApplied = false;
        Attacker = attacker;
        Skill = skill;
        if (skill.Parameter is not { Length: >= 3 } parameters)
            return;
        _sacrificeDuration = parameters[2];
        FindPets();
        for (int i = 0; i < _petsToSacrifice.Count; i++)
        {
            PetLink link = _petLinks.Add();
            link.Begin(this, _petsToSacrifice[i], parameters);
            OnPetLinkCreated?.Invoke(link);
        }
    }

    public override void Update(fix dt)
    {
        UpdateLinks(dt);
        _sacrificeTimer += dt;
        if (!_sacrificeApplied && _sacrificeTimer >= _sacrificeDuration)
        {
            Sacrifice();
            _sacrificeApplied = true;
        }
        if (_petLinks.Count == 0 && _sacrificeApplied)
            _fightProxy.FightEnd(this);
    }

    /// <summary>The pets live on.</summary>
    public override void StopFight()
    {
        for (int i = 0; i < _petLinks.Count; i++)
            OnPetLinkDestroyed?.Invoke(_petLinks[i]);
        _petLinks.Clear();
    }

    private void FindPets()
    {
        List<WildMonster.Data.MonsterGroupData> groups = _wildMonsterProxy.Manager.Groups;
        for (int i = 0; i < groups.Count; i++)
        {
            if (groups[i].MainLeader is { IsSummoned: true, IsDead: false } leader && leader.SummonerId == Attacker.Id)
                _petsToSacrifice.Add(leader);
        }
    }

    private void UpdateLinks(fix dt)
    {
        _petLinksBuffer.AddRange(_petLinks.Content);
        for (int i = 0; i < _petLinksBuffer.Count; i++)
        {
            PetLink link = _petLinksBuffer[i];
            if (!link.Advance(dt))
                continue;
            _petLinks.Remove(link);
            OnPetLinkDestroyed?.Invoke(link);
        }
        _petLinksBuffer.Clear();
    }

    // A pet that died meanwhile still strengthens the caster.
    private void Sacrifice()
    {
        List<SkillData.BuffInfo>? buffs = Skill.SelfBuff;
        for (int i = 0; i < buffs?.Count; i++)
        {
            for (int k = 0; k < _petsToSacrifice.Count; k++)
                _buffProxy.AddBuff(Attacker, Attacker, buffs[i].Target, buffs[i].BuffId, buffs[i].Level, 0);
        }
        for (int i = 0; i < _petsToSacrifice.Count; i++)
        {
            if (_petsToSacrifice[i] is not { IsDead: false, Group: { } group })
                continue;
            Kill(group.Leaders);
            Kill(group.Followers);
        }
    }

    // One death may bring others.
    private void Kill(List<RoleData> roles)
    {
        for (int i = roles.Count - 1; i >= 0; i--)
        {
            if (i < roles.Count && roles[i] is not MonsterData { Category: MonsterData.MonsterEnum.Boss })
            {
                _fightCalculator.TakeDamage(
                    roles[i], fix.MaxValue, null, FightCalculator.DamageType.Skill, true, true, OtherDamageType.None, 0, null, false);
            }
        }
    }

    /// <summary>The bond between a pet and its master.</summary>
    public class PetLink
    {
        private FightSacrificePets _host = null!;
        private bool _isDone;

        public RoleData Pet { get; private set; } = null!;

        /// <summary>From 0 to 1.</summary>
        public fix SacrificeProgress { get; private set; }

        public int EffectId { get; private set; }
        public int EffectId2 { get; private set; }
        public fix AnimationDuration { get; private set; }
        public fix3 StartPoint => _host.Attacker.Position;
        public fix3 EndPoint => Pet.Position;

        internal void Begin(FightSacrificePets host, RoleData pet, fix[] parameters)
        {
            _host = host;
            _isDone = false;
            Pet = pet;
            SacrificeProgress = fix.Zero;
            EffectId = fix.FloorToInt(parameters[0]);
            EffectId2 = fix.FloorToInt(parameters[1]);
            AnimationDuration = parameters[2];
        }

        /// <returns>Whether the bond is over.</returns>
        internal bool Advance(fix dt)
        {
            if (_isDone)
                return true;
            SacrificeProgress += dt / _host._sacrificeDuration;
            if (SacrificeProgress < fix.One)
                return false;
            SacrificeProgress = fix.One;
            _isDone = true;
            return true;
        }
    }
}
