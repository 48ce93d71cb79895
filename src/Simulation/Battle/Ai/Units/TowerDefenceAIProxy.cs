using System.Runtime.InteropServices;
using Protocol;

namespace CSCommon.TowerDefenceAI;

/// <summary>Drives heroes that nobody steers, and the soldiers that heroes summon.</summary>
public class TowerDefenceAIProxy(GameFacade facade) : Proxy(facade)
{
    /// <summary>What the table says of heroes that act by themselves.</summary>
    private const int ActsAlone = 1;

    // In the order in which they think.
    private readonly ObjectPool<AIInfo> _aiInfos = new(() => new AIInfo());
    private readonly Dictionary<RoleData, AIInfo> _roleAIMap = new(ReferenceEqualityComparer.Instance);
    private readonly List<RoleData> _dropped = [];
    private readonly AIFactory _factory = new();
    private RoleProxy _roleProxy = null!;
    private StageProxy _stageProxy = null!;
    private TroopsProxy _troopsProxy = null!;

    public class AIInfo
    {
        public RoleData Role = null!;
        public RoleAIBase AI = null!;
    }

    /// <summary>By day heroes wait.</summary>
    public bool ShouldSkipHeroProcessing => !_stageProxy.IsNight;

    public override void Start()
    {
        _roleProxy = RetrieveProxy<RoleProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
    }

    public override void Clear()
    {
        _aiInfos.Reset();
        _roleAIMap.Clear();
        _factory.ClearAll();
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        if (GameState.IsFinished)
            return;
        if (!ShouldSkipHeroProcessing)
        {
            foreach (RoleData role in _roleProxy.Manager.RoleDic.Values)
            {
                if (role is HeroData hero && !_roleAIMap.ContainsKey(hero) && !ShouldSkipRole(hero))
                    AddHeroAI(hero);
            }
        }
        foreach (AIInfo info in _aiInfos)
        {
            if (info.Role.IsDead || (info.Role is HeroData && ShouldSkipRole(info.Role)))
                _dropped.Add(info.Role);
        }
        for (int i = 0; i < _aiInfos.Count; i++)
            _aiInfos[i].AI.Update(deltaTime);
        foreach (RoleData role in _dropped)
            RemoveRoleAI(role);
        _dropped.Clear();
    }

    /// <summary>Whether a unit is no hero that acts by itself.</summary>
    public bool ShouldSkipRole(RoleData role)
    {
        if (role is not HeroData { IsDead: false } hero)
            return true;
        if (hero.IsSummoned)
            return false;
        uint owner = hero.Group?.OwnerUin ?? 0;
        if (!_stageProxy.Mode.IsAutoSkillOf(owner) && hero == _troopsProxy.ControlTroopOf(owner)?.MainLeader)
            return true;
        if (_stageProxy.Mode.IsMultiPlay && hero.Group is TroopData { IsTruePlayer: true })
            return true;
        return hero.StandDisOrder != ActsAlone;
    }

    public void AddHeroAI(HeroData hero)
    {
        if (!_roleAIMap.ContainsKey(hero))
            AddRoleAI(hero, _factory.CreateHeroAI(this, hero));
    }

    public void AddSoldierAI(SoldierData soldier, RoleData summoner, fix guardRadius)
    {
        if (!_roleAIMap.ContainsKey(soldier))
            AddRoleAI(soldier, _factory.CreateSoldierAI(this, soldier, summoner, guardRadius));
    }

    public void AddRoleAI(RoleData role, RoleAIBase ai)
    {
        ref AIInfo? info = ref CollectionsMarshal.GetValueRefOrAddDefault(_roleAIMap, role, out bool exists);
        if (exists)
            return;
        info = _aiInfos.Add();
        info.Role = role;
        info.AI = ai;
    }

    public void RemoveHeroAI(HeroData hero) => RemoveRoleAI(hero);

    public void RemoveSoldierAI(SoldierData soldier) => RemoveRoleAI(soldier);

    public void RemoveRoleAI(RoleData role)
    {
        if (!_roleAIMap.Remove(role, out AIInfo? info))
            return;
        _factory.RecycleAI(info.AI);
        _aiInfos.Remove(info);
    }

    /// <summary>The unit's AI rests for some seconds.</summary>
    public void AIWaitForSecond(RoleData role, fix seconds)
    {
        if (_roleAIMap.TryGetValue(role, out AIInfo? info))
            info.AI.WaitForSeconds(seconds);
        else
            PathWalker.EndWay(role);
    }
}
