namespace CSCommon.Rogue.Effects;

/// <summary>Once, at night, pets come to the gold ore: the more coins the player's buildings will yield, the more.</summary>
public sealed class SpawnUnitsByCoinProduce : IRogueEffect
{
    private const int CoinsConfig = 507;

    private static readonly fix Everywhere = 9999;

    private int _monsterGroupId;
    private fix _lifetime;
    private fix _hpInherit;
    private fix _atkInherit;
    private fix _guardRadius;
    private int _coinProducePerFarmer;
    private bool _spawned;

    /// <summary>The player who has the ability.</summary>
    private uint _owner;
    private int _abilityId;
    private RoleData _roleData = null!;
    private RogueProxy _rogueProxy = null!;
    private WildMonsterProxy _wildMonsterProxy = null!;
    private TowerDefenceRoomProxy _towerDefenceRoomProxy = null!;
    private RoleProxy _roleProxy = null!;
    private StageProxy _stageProxy = null!;

    public void Config(string args)
    {
        var values = new EffectArgs(args);
        _monsterGroupId = values.Int(0);
        _lifetime = values.Decimal(1);
        _hpInherit = values.Decimal(2);
        _atkInherit = values.Decimal(3);
        _guardRadius = values.DecimalOrZero(4);
        if (_guardRadius == fix.Zero)
            _guardRadius = Everywhere;
        MiscConfig.Get(CoinsConfig, 0, out _coinProducePerFarmer);
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _roleData = roleData;
        _owner = rogueAbility.Container.Owner.Group?.OwnerUin ?? 0;
        _abilityId = rogueAbility.Def.Id;
        _rogueProxy = rogueAbility.Container.RogueProxy;
        _wildMonsterProxy = rogueAbility.Container.RetrieveProxy<WildMonsterProxy>();
        _towerDefenceRoomProxy = rogueAbility.Container.RetrieveProxy<TowerDefenceRoomProxy>();
        _roleProxy = rogueAbility.Container.RetrieveProxy<RoleProxy>();
        _stageProxy = rogueAbility.Container.RetrieveProxy<StageProxy>();
        rogueAbility.Hooks.OnRoleAddedToMap += OnRoleAddedToMap;
    }

    public void OnDetach(RogueHooks hooks) => hooks.OnRoleAddedToMap -= OnRoleAddedToMap;

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        RoleData? ore = null;
        foreach (RoleData role in _roleProxy.Manager.RoleDic.Values)
        {
            if (!IsGoldOre(role))
                continue;
            ore = role;
            break;
        }
        if (ore != null)
            Spawn(target, ore);
    }

    private void OnRoleAddedToMap(RoleData role)
    {
        if (IsGoldOre(role))
            Spawn(_roleData, role);
    }

    private static bool IsGoldOre(RoleData role) =>
        role is MonsterData { TowerDefenceSubType: TowerDefenceItemDef.BirthPlaceEnum.GoldOre };

    private void Spawn(RoleData summoner, RoleData ore)
    {
        if (_spawned || !_stageProxy.IsNight)
            return;
        _spawned = true;
        OnDetach(_roleProxy.RogueHooks);
        int coins = _towerDefenceRoomProxy.PreviewFightReward(_owner, TowerDefenceCostId.BuildCoinId);
        int count = _coinProducePerFarmer == 0 ? 0 : coins / _coinProducePerFarmer;
        if (count <= 0 || _wildMonsterProxy.Manager.GetMonsterGroupConfig(_monsterGroupId) is not { } groups)
            return;
        // The pets may learn the ability as they come, and would call pets of their own without end.
        if (!_rogueProxy.CallingAbilities.Add(_abilityId))
            return;
        try
        {
            for (int i = 0; i < count; i++)
            {
                foreach (MonsterGroupConfig group in groups)
                    _wildMonsterProxy.AddPetGroup(group, PointNear(ore.Position), summoner, _lifetime, _guardRadius, _hpInherit, _atkInherit);
            }
        }
        finally
        {
            _rogueProxy.CallingAbilities.Remove(_abilityId);
        }
    }

    private fix3 PointNear(fix3 point)
    {
        point.x += fixMath.cos(_wildMonsterProxy.Random.NextFix(fix.Zero, fixMath.TwoPi));
        point.z += fixMath.sin(_wildMonsterProxy.Random.NextFix(fix.Zero, fixMath.TwoPi));
        return point;
    }
}
