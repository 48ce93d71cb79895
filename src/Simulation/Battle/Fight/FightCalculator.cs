namespace CSCommon.Fight;

/// <summary>
/// The battle's one arithmetic of hits, damage and heals. What belongs to the hit under way stands in fields, which the
/// next hit overwrites, also one that this hit sets off.
/// </summary>
public partial class FightCalculator
{
    private readonly TroopsProxy _troopsProxy;
    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly RoleProxy _roleProxy;
    private readonly BuffProxy _buffProxy;
    private readonly EffectProxy _effectProxy;
    private readonly PassiveSkillProxy _passiveSkill;
    private readonly PassiveImpactProxy _passiveImpact;
    private readonly SoldierSpawnerProxy _soldierSpawner;
    private readonly WildMonsterSpawnerProxy _monsterSpawner;
    private readonly PropProxy _propProxy;
    private readonly GuideProxy _guideProxy;
    private readonly StageProxy _stageProxy;
    private readonly FightProxy _fightProxy;
    private readonly BulletProxy _bulletProxy;

    private readonly ListPool<PassiveImpactData> _impactListPool = new();
    private readonly ObjectPool<NearestRole> _queryList = new(() => new NearestRole());
    private readonly List<RoleData> _tempList = [];

    // Armour: what a point of it weighs, and the least that counts.
    private readonly fix[] _armorFactor = [fix.Zero, fix.Zero];
    private readonly fix _minHitRate;
    private readonly fix _globalCriticalDamage;
    private readonly fix _totalSoldierDamageFactor;
    private readonly fix _averageDamageFactor;
    private readonly fix _lockHp;
    private readonly int _maxBurnBuffLayers;
    private readonly int _decCountShieldEffect;

    public FightCalculator(RoleProxy roleProxy)
    {
        _roleProxy = roleProxy;
        _troopsProxy = roleProxy.RetrieveProxy<TroopsProxy>();
        _groupAdapterProxy = roleProxy.RetrieveProxy<GroupAdapterProxy>();
        _buffProxy = roleProxy.RetrieveProxy<BuffProxy>();
        _effectProxy = roleProxy.RetrieveProxy<EffectProxy>();
        _passiveSkill = roleProxy.RetrieveProxy<PassiveSkillProxy>();
        _passiveImpact = roleProxy.RetrieveProxy<PassiveImpactProxy>();
        _soldierSpawner = roleProxy.RetrieveProxy<SoldierSpawnerProxy>();
        _monsterSpawner = roleProxy.RetrieveProxy<WildMonsterSpawnerProxy>();
        _propProxy = roleProxy.RetrieveProxy<PropProxy>();
        _guideProxy = roleProxy.RetrieveProxy<GuideProxy>();
        _stageProxy = roleProxy.RetrieveProxy<StageProxy>();
        _fightProxy = roleProxy.RetrieveProxy<FightProxy>();
        _bulletProxy = roleProxy.RetrieveProxy<BulletProxy>();

        if (MiscConfig.Get(11, out fix[]? armor))
        {
            if (armor!.Length >= 2)
                _armorFactor = armor;
            else
                Log.Error("Misc: the row 11 needs the weight of armour and its floor");
        }
        MiscConfig.Get(49, 0, out _minHitRate);
        MiscConfig.Get(69, 0, out _globalCriticalDamage);
        MiscConfig.Get(92, 0, out _totalSoldierDamageFactor);
        MiscConfig.Get(96, 0, out _averageDamageFactor);
        MiscConfig.Get(114, 0, out _lockHp);
        MiscConfig.Get(217, 0, out _maxBurnBuffLayers);
        MiscConfig.Get(513, 0, out _decCountShieldEffect);
    }

    /// <summary>How damage was dealt.</summary>
    public enum DamageType { None, NormalAttack, Skill, Poison }

    public void Clear()
    {
        _queryList.Reset();
        _impactListPool.Reset();
        _randomBuffs.Clear();
        _buffTarget.Clear();
        _randomBuffTarget.Clear();
        _tempList.Clear();
        _damage = _incDamage = _criticalChange = _criticalDamage = _targetArmor = fix.Zero;
        _attackerCareer = null;
    }

    /// <summary>A unit that a search found, and its squared distance.</summary>
    public class NearestRole
    {
        public RoleData Role = null!;
        public fix Distance;
    }
}
