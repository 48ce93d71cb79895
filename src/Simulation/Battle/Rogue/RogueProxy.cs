using CSCommon.Rogue.Effects;
using Protocol;

namespace CSCommon.Rogue;

/// <summary>
/// The battle's way to the abilities that heroes learn during a run: it grants them, steps their effects, and answers
/// what an effect of the player's hero changes elsewhere.
/// </summary>
public partial class RogueProxy : Proxy
{
    private readonly DesignTable<RogueAbilityDef> _abilities =
        new("RogueAbilityDefCategory", RogueAbilityDef.Columns, cells => new RogueAbilityDef(cells));

    private readonly DesignTable<CustomAbilityDef> _customAbilities =
        new("CustomAbilityDefCategory", CustomAbilityDef.Columns, cells => new CustomAbilityDef(cells));

    private readonly List<IFrameUpdateable> _frameUpdateables = [];
    private readonly List<IFrameUpdateable> _frameUpdateablesBuffer = [];
    private readonly List<RogueAbilityContainer> _rogueAbilityContainers = [];
    private bool _isLastRound;
    private StageProxy _stageProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private TowerDefenceRoomProxy _towerDefenceRoomProxy = null!;
    private BuffProxy _buffProxy = null!;

    public RogueProxy(GameFacade facade) : base(facade)
    {
        RogueHooks.OnTowerDefenceEnterRound += round => _isLastRound = round.IsLastRound;
    }

    /// <summary>How many monster groups come in the place of one.</summary>
    public readonly record struct MonsterSpawnOverrideInfo(int GroupCount);

    /// <summary>Who changes the look of bullets, by the bullets that they name.</summary>
    internal Dictionary<string, ChangeBulletModelAsset.AssetChanger> AssetChangers { get; } = [];

    /// <summary>The abilities whose pets are just coming.</summary>
    internal HashSet<int> CallingAbilities { get; } = [];

    private HeroData? MyHero => _troopsProxy.Manager.MyTroop?.MainLeader as HeroData;

    public override void Start()
    {
        _stageProxy = RetrieveProxy<StageProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _towerDefenceRoomProxy = RetrieveProxy<TowerDefenceRoomProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
    }

    public override void Clear()
    {
        for (int i = _rogueAbilityContainers.Count - 1; i >= 0; i--)
            _rogueAbilityContainers[i].Retire();
        _frameUpdateables.Clear();
        _isLastRound = false;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        // A step that failed has left the list as it was.
        _frameUpdateablesBuffer.Clear();
        _frameUpdateablesBuffer.AddRange(_frameUpdateables);
        for (int i = 0; i < _frameUpdateablesBuffer.Count; i++)
            _frameUpdateablesBuffer[i].EnterFrame(deltaTime, frame);
        _frameUpdateablesBuffer.Clear();
    }

    public void Register(RogueAbilityContainer container) => _rogueAbilityContainers.Add(container);

    /// <summary>The unit has left the battle.</summary>
    internal void Forget(RoleData role)
    {
        for (int i = _rogueAbilityContainers.Count - 1; i >= 0; i--)
            _rogueAbilityContainers[i].Forget(role);
    }

    /// <summary>
    /// Newcomers get what was learnt for their camp before all their attributes are settled. From those that were set anew
    /// afterwards its buffs have nothing to take back.
    /// </summary>
    public void ForgetChanges(RoleData newcomer, Predicate<Properties.Property> isSetAnew)
    {
        foreach (BuffData buff in _buffProxy.Manager.GetBuff(newcomer.Id) ?? [])
        {
            if (_rogueAbilityContainers.Exists(container => container.Gives(buff.Id)))
                buff.DeleteRecordProperty(newcomer.Id, isSetAnew);
        }
    }

    public void Unregister(RogueAbilityContainer container) => _rogueAbilityContainers.Remove(container);

    public void RegisterFrameUpdatable(IFrameUpdateable updateable) => _frameUpdateables.Add(updateable);

    public void UnregisterFrameUpdatable(IFrameUpdateable updateable) => _frameUpdateables.Remove(updateable);

    public RogueAbilityDef? GetAbility(int id) => _abilities.Get(id);

    public CustomAbilityDef? GetCustomAbility(int id) => _customAbilities.Get(id);

    /// <summary>
    /// In tower defence a player's main hero learns for all his heroes. What lasts one night isn't learnt by day.
    /// </summary>
    /// <param name="heroData">None, from outside the battle, for the local player's in tower defence.</param>
    public void AddAbility(int defId, int daysLearnt, bool setAddTargetFilterToLord, HeroData? heroData)
    {
        if (GetAbility(defId) is not { } ability)
        {
            Log.Error($"找不到配置{nameof(RogueAbilityDef)}.{defId}");
            return;
        }
        if (_stageProxy.IsTowerDefence)
        {
            if (ability.DayMask && !_stageProxy.IsNight)
                return;
            heroData = heroData == null ? MyHero : _troopsProxy.HeroOf(heroData.Group?.OwnerUin ?? 0);
        }
        heroData?.RogueAbilityContainer.AddAbility(ability, 1, daysLearnt, setAddTargetFilterToLord);
    }

    /// <summary>The hero loses what it learnt for a day.</summary>
    public void RemoveHeroDataDayRogueAbility(HeroData? hero) => hero?.RogueAbilityContainer.RemoveDayAbilities();

    // ---- what effects of a hero change elsewhere

    public void OnEnterSlotMachine(GroupData group, BuildingBase building)
    {
    }

    /// <summary>Coins that drop near their owner's hero may be more.</summary>
    public void OnDropProp(GroupData attacker, GroupData? target, PropData prop)
    {
        if (prop.Drop.Id != TowerDefenceItemIdDef.BuildCoinId || target == null || !TryGetEffect(attacker, out TasteBlood? taste))
            return;
        if ((attacker.Position - target.Position).fastLengthSquared <= taste.DistanceSquared)
            prop.Count = fix.FloorToInt(prop.Count * taste.CoinMul);
    }

    public bool CanBuildTower(BuildingSlot slot, GroupData group) =>
        slot.InteractType == InteractType.MainBuild || !TryGetEffect(group, out FiscalStimulus? _);

    /// <summary>The monsters of the last round may be stronger.</summary>
    public void AfterMonsterSpawned(MonsterGroupData group, MonsterGroupConfig config)
    {
        if (!_isLastRound || FindPeoplesEffect<SlowPlay>() is not { } slowPlay)
            return;
        foreach (RoleData monster in group.GetAllRoles())
            monster.Attribute.IncDamage += slowPlay.MonsterDamageIncAdd;
    }

    /// <summary>None leaves the wave as it is.</summary>
    public MonsterSpawnOverrideInfo? BeforeMonsterSpawn(TowerDefenceMonsterGroupDef wave) =>
        FindPeoplesEffect<BountyHunter>() is { MonsterSpawnCountMul: > 0 } hunter
            ? new MonsterSpawnOverrideInfo(hunter.MonsterSpawnCountMul)
            : null;

    // The monsters are everybody's: the first player who has the effect changes them for all.
    private T? FindPeoplesEffect<T>() where T : class, IRogueEffect
    {
        foreach (HeroData hero in _troopsProxy.PeoplesHeroes())
        {
            if (hero.RogueAbilityContainer.TryGetCustomEffect(out T? effect))
                return effect;
        }
        return null;
    }

    private static bool TryGetEffect<T>(GroupData? group, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? effect)
        where T : class, IRogueEffect
    {
        effect = null;
        return group?.MainLeader is HeroData hero && hero.RogueAbilityContainer.TryGetCustomEffect(out effect);
    }
}
