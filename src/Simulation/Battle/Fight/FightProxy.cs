using Protocol;
using TriggerEnum = CSCommon.PassiveImpact.Data.PassiveImpactData.TriggerEnum;

namespace CSCommon.Fight;

/// <summary>
/// Every use of a skill enters the battle here: it becomes a fight, which is stepped each logic frame until it ends.
/// </summary>
public partial class FightProxy : Proxy
{
    private static readonly Comparison<FightBase> ByAttacker = (a, b) => a.Attacker.Id.CompareTo(b.Attacker.Id);

    private readonly SlotMap<RoleData, List<FightBase>> _fightUnits = new();
    private readonly ListPool<FightBase> _listPool = new();
    private readonly RecordPool<SkillData.FightEnum, FightBase> _fightPool = new(fight => fight.Skill.FightType);
    private readonly List<FightBase> _tmpList = [];
    private readonly ChainLimit _chain = new("The skill");

    private RoleProxy _roleProxy = null!;
    private StageProxy _stageProxy = null!;
    private PassiveImpactProxy _passiveImpactProxy = null!;
    private SoldierSpawnerProxy _soldierSpawnerProxy = null!;
    private SkillProxy _skillProxy = null!;
    private BulletProxy _bulletProxy = null!;
    private EffectProxy _effectProxy = null!;
    private FightCalculator _fightCalculator = null!;
    private DoubleHitHandler _doubleHitHandler = null!;

    public FightProxy(GameFacade facade) : base(facade)
    {
        ReadAngerRules();
    }

    public FightCalculator Calculator => _fightCalculator;
    public FightRecorder Recorder { get; private set; } = null!;

    public override void Start()
    {
        _roleProxy = RetrieveProxy<RoleProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _fightCalculator = new FightCalculator(_roleProxy);
        Recorder = new(this);
        _doubleHitHandler = new DoubleHitHandler(this);
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        _soldierSpawnerProxy = RetrieveProxy<SoldierSpawnerProxy>();
        _skillProxy = RetrieveProxy<SkillProxy>();
        _bulletProxy = RetrieveProxy<BulletProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
    }

    public override void Clear()
    {
        // What still waits for its death skill goes without a death.
        foreach (RoleData attacker in _fightUnits.Keys)
            attacker.DoDieSkillEndCall = null;
        // Nor does anything come of the end of buffs and bullets: the map is gone.
        _passiveImpactProxy.Clear();
        _bulletProxy.Clear();
        StopFight(null);
        _chain.Clear();
        _listPool.Reset();
        _fightUnits.Clear();
        _fightPool.Clear();
        _tmpList.Clear();
        _fightCalculator.Clear();
        _doubleHitHandler.Clear();
        _attackTimes.Clear();
        TargetSelectorFactory.ClearAllTargetSelectors();
    }

    /// <summary>The attacker with the highest id goes first. What starts in this frame moves in the next.</summary>
    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        _tmpList.Clear();
        foreach (List<FightBase> fights in _fightUnits.Values)
            _tmpList.AddRange(fights);
        BattleSort.Sort(_tmpList, ByAttacker);
        for (int i = _tmpList.Count - 1; i >= 0; i--)
        {
            FightBase fight = _tmpList[i];
            // An earlier one may have ended or stopped this one, and then it may be another fight by now.
            if (!fight.IsRunning)
                continue;
            fight.IsAtWork = true;
            fight.Update(deltaTime);
            LetGo(fight);
        }
        _doubleHitHandler.Update(deltaTime);
    }

    /// <returns>Whether the unit could use the skill.</returns>
    public bool StartFight(RoleData role, SkillData? skill, bool isDoubleHit, Action<RoleData>? endSkillCallback)
    {
        if (skill == null)
        {
            Log.Error("放技能，但技能数据为空 ");
            return false;
        }
        if (!IsKnown(skill.FightType))
        {
            Log.Error($"The skill {skill.Id} has the unknown fight type {(int)skill.FightType}");
            return false;
        }
        if (!_chain.Begin(skill.Id))
            return false;
        try
        {
            Begin(role, skill, isDoubleHit, endSkillCallback);
        }
        finally
        {
            _chain.End();
        }
        return true;
    }

    /// <summary>The unit's death waits for the end of the skill, be the unit dead already or about to die.</summary>
    public void StartDeathSkill(RoleData role, SkillData skill)
    {
        role.DisableDeath = true;
        if (!StartFight(role, skill, false, EndDeathSkill))
            EndDeathSkill(role);
    }

    private static void EndDeathSkill(RoleData role)
    {
        role.DisableDeath = false;
        if (role.DisableDeath || role.DoDieSkillEndCall is not { } die)
            return;
        role.DoDieSkillEndCall = null;
        die(role);
    }

    private void Begin(RoleData role, SkillData skill, bool isDoubleHit, Action<RoleData>? endSkillCallback)
    {
        role.IsAttacking = true;
        if (isDoubleHit)
        {
            _passiveImpactProxy.TestTrigger(role.Group, role, role.Target, TriggerEnum.DoubleHit);
            if (!skill.IsNormalAttack)
                _passiveImpactProxy.TestTrigger(role.Group, role, role.Target, TriggerEnum.DoubleHitWhenSkill);
        }
        if (!skill.NResetAttackCd)
            role.LastAttackTime = _stageProxy.Time;

        FightBase fight = GetFreeFightUnit(skill.FightType)!;
        fight.EndSkillCallback = endSkillCallback;
        if (!_fightUnits.TryGetValue(role, out List<FightBase>? fights))
            _fightUnits.Add(role, fights = _listPool.Create());
        fights.Add(fight);
        fight.IsRunning = fight.IsAtWork = true;
        TellBeforeStart(role, skill, fight);
        fight.Start(role, skill, isDoubleHit);
        CallStartHooks(role, skill, fight);

        if (isDoubleHit)
            ShowDoubleHit(role, skill, fight);
        else
            PlanDoubleHits(role, skill, fight);
        DecAnger(role, skill);
        AttackTimesToSoldier(role);
        if (role is HeroData hero && hero.SkillId == skill.Id)
            _passiveImpactProxy.TestTrigger(role.Group, role, fight.Target, TriggerEnum.AfterUltimateSkill);
        LetGo(fight);
    }

    private void LetGo(FightBase fight)
    {
        fight.IsAtWork = false;
        _fightPool.FreeEnded(fight);
    }

    // Whoever starts next goes on with what it has left: every client computes it so. Only one at work has to finish first.
    private void Free(FightBase fight)
    {
        _fightPool.End(fight);
        if (!fight.IsAtWork)
            _fightPool.FreeEnded(fight);
    }

    /// <summary>Breaks off the unit's fights, or all fights and bullets.</summary>
    public void StopFight(RoleData? role)
    {
        if (role == null)
        {
            foreach (RoleData attacker in _fightUnits.Keys)
                BreakOff(attacker);
            _fightUnits.Clear();
            _bulletProxy.StopFight();
        }
        else
        {
            BreakOff(role);
        }
        _doubleHitHandler.Stop(role);
        DispatchEvent(MEventType.StopFight, role);
    }

    /// <summary>A fight says that it is over.</summary>
    public void FightEnd(FightBase fightUnit)
    {
        RoleData attacker = fightUnit.Attacker;
        if (_fightUnits.TryGetValue(attacker, out List<FightBase>? fights))
        {
            fightUnit.EndSkillCallback?.Invoke(attacker);
            if (fights.Remove(fightUnit))
            {
                fightUnit.IsRunning = false;
                End(fightUnit, fights);
                return;
            }
        }
        DispatchEvent(MEventType.FightEnded, fightUnit);
    }

    /// <returns>None for a kind that doesn't exist.</returns>
    public FightBase? GetFreeFightUnit(SkillData.FightEnum kind)
    {
        FightBase? fight = _fightPool.Take(kind);
        if (fight == null)
        {
            fight = Create(kind);
            fight?.Init(this, _fightCalculator);
        }
        fight?.Reset();
        return fight;
    }

    public bool FindFightBase(RoleData role, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out List<FightBase>? fightUnits) =>
        _fightUnits.TryGetValue(role, out fightUnits);

    /// <summary>Lengthens the guided skill that the unit is using.</summary>
    public void AddGuideSkillTime(RoleData role, fix time)
    {
        if (!_fightUnits.TryGetValue(role, out List<FightBase>? fights))
            return;
        for (int i = 0; i < fights.Count; i++)
        {
            if (!fights[i].Skill.IsGuideSkill)
                continue;
            fights[i].AddGuideSkillTime(time);
            return;
        }
    }

    private static bool IsKnown(SkillData.FightEnum kind) => kind is >= SkillData.FightEnum.Normal and <= SkillData.FightEnum.ConnectRoles;

    private static FightBase? Create(SkillData.FightEnum kind) => kind switch
    {
        SkillData.FightEnum.Normal or SkillData.FightEnum.CombineSoldier => new FightNormal(),
        SkillData.FightEnum.TyrantsRage => new FightTyrantsRage(),
        SkillData.FightEnum.MultiHit => new FightMultiHit(),
        SkillData.FightEnum.Lightning => new FightLightning(),
        SkillData.FightEnum.ElectricRing => new FightElectricRing(),
        SkillData.FightEnum.RotateBlade => new FightRotatingBlade(),
        SkillData.FightEnum.SacrificePets => new FightSacrificePets(),
        SkillData.FightEnum.ConnectRoles => new FightConnectRoles(),
        _ => null,
    };

    private void TellBeforeStart(RoleData role, SkillData skill, FightBase fight)
    {
        MEventType.BeforeFightStartClass param = MEventType.BeforeFightStartParam;
        param.RoleData = role;
        param.SkillData = skill;
        param.FightBase = fight;
        DispatchEvent(MEventType.BeforeFightStart, param);
        RogueHooks.OnBeforeFightStart?.Invoke(param);
    }

    private static void CallStartHooks(RoleData role, SkillData skill, FightBase fight)
    {
        if (role.OnFightStartChangePos is { } changePosition)
        {
            changePosition(fight);
            role.OnFightStartChangePos = null;
        }
        role.OnFightStart?.Invoke(role, skill, fight);
    }

    private void ShowDoubleHit(RoleData role, SkillData skill, FightBase fight)
    {
        if (skill.DoubleHitEffect != null)
            _effectProxy.AddEffect(role, skill.DoubleHitEffect, fight.AttackPoint);
    }

    // The test comes before the kind of the skill is looked at: its draw is part of every start.
    private void PlanDoubleHits(RoleData role, SkillData skill, FightBase fight)
    {
        bool isDoubleHit = _fightCalculator.IsDoubleHit(role, role.Target);
        if (isDoubleHit && (skill.IsNormalAttack || (skill.Misc & SkillData.MiscEnum.DoubleHit) != 0))
        {
            skill.IsDoubleHit = true;
            _doubleHitHandler.AddDoubleHit(role, skill, 1, null);
        }
        // With an emitter the extra casts are extra volleys.
        if (fight.Attacker is HeroData { ExtraNormalAtkCastTimes: > 0 } hero && fight.BulletEmitter == null && fight.Skill.IsNormalAttack)
            _doubleHitHandler.AddDoubleHit(role, skill, hero.ExtraNormalAtkCastTimes, fix.Zero);
        DispatchEvent(MEventType.Fight, fight);
    }

    // The end of a fight may remove buffs, and that may start or stop fights of the same unit: so the list goes first.
    private void BreakOff(RoleData role)
    {
        while (_fightUnits.Remove(role, out List<FightBase>? fights))
        {
            role.IsAttacking = false;
            for (int i = 0; i < fights.Count; i++)
            {
                fights[i].IsRunning = false;
                fights[i].StopFight();
                Free(fights[i]);
                if (fights[i].EndSkillCallback == EndDeathSkill)
                    EndDeathSkill(role);
            }
            _listPool.Release(fights);
        }
    }

    private void End(FightBase fight, List<FightBase> fights)
    {
        RoleData attacker = fight.Attacker;
        SkillData skill = fight.Skill;
        _passiveImpactProxy.TestTrigger(attacker.Group, attacker, attacker.Target, TriggerEnum.KilledReleaseDone, skill.Id);
        if (skill.TriggerSkill != 0)
            StartFight(attacker, _skillProxy.Manager.GetSkillConfig(skill.TriggerSkill), false, null);
        Free(fight);
        if (fights.Count == 0 && _fightUnits.TryGetValue(attacker, out List<FightBase>? current) && current == fights)
        {
            _fightUnits.Remove(attacker);
            _listPool.Release(fights);
            attacker.IsAttacking = false;
        }
    }
}
