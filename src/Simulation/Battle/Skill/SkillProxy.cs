using CSCommon.Emission;
using Protocol;

namespace CSCommon.Skill;

/// <summary>
/// The skills of all units: who has which, whether one can be used, how long it cools down, and the anger that heroes pay.
/// </summary>
public partial class SkillProxy : Proxy
{
    /// <summary>How the device shakes at the player's own skill: milliseconds and strength.</summary>
    public int[] VibrateParams { get; private set; } = [0, 0];

    private SkillManager? _manager;
    private FightProxy _fightProxy = null!;
    private PassiveSkillProxy _passiveSkillProxy = null!;
    private PassiveImpactProxy _passiveImpactProxy = null!;
    private StageProxy _stageProxy = null!;
    private RoleProxy _roleProxy = null!;
    private UnitsAIProxy _unitsAIProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private EffectProxy _effectProxy = null!;
    private FoldSoldierHandler? _foldSoldierHandler;
    private AutoSkillHandler? _autoSkillHandler;
    private EmissionHandle _emissionHandle = null!;

    public SkillProxy(GameFacade facade) : base(facade)
    {
    }

    /// <summary>Made anew for every battle.</summary>
    public SkillManager Manager => _manager ??= new SkillManager();

    public SKillHandle SKillHandle { get; private set; } = null!;

    public override void Start()
    {
        if (MiscConfig.Get(39, out int[]? vibration) && vibration!.Length >= 2)
            VibrateParams = vibration;
        _fightProxy = RetrieveProxy<FightProxy>();
        _passiveSkillProxy = RetrieveProxy<PassiveSkillProxy>();
        _passiveImpactProxy = RetrieveProxy<PassiveImpactProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
        _unitsAIProxy = RetrieveProxy<UnitsAIProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _effectProxy = RetrieveProxy<EffectProxy>();
        SKillHandle ??= new SKillHandle(this);
        _emissionHandle ??= new EmissionHandle();
    }

    public override void Clear()
    {
        _manager?.Clear();
        _tmpSkillInfos.Clear();
        _tmpSkillInfos2.Clear();
        _foldSoldierHandler?.Clear();
        _tmpHeroList.Clear();
        SKillHandle.Clear();
        _emissionHandle.Clear();
        _autoSkillHandler?.Clear();
        _foldSoldierHandler = null;
        _autoSkillHandler = null;
        _manager = null;
    }

    public override void EnterFrame(fix deltaTime, CsFrame frame)
    {
        _autoSkillHandler?.Update(deltaTime);
        _foldSoldierHandler?.Update(deltaTime);
        UpdateHeroAnger();
        SKillHandle.Update(deltaTime);
        _emissionHandle.Update(deltaTime);
    }

    // ---- timed skills

    public bool IsSkillFullCd(RoleData attacker, SkillData skillData) => SKillHandle.IsSkillFullCd(attacker, skillData);

    public List<SkillData> GetSkills(RoleData roleData) => SKillHandle.GetSkills(roleData);

    public void SetSkillElapsed(RoleData attacker, SkillData skillData, fix percent) =>
        SKillHandle.SetSkillElapsed(attacker, skillData, percent);

    public void HandleAttackSpeedChange(RoleData role) => SKillHandle.HandleAttackSpeedChange(role);

    /// <summary>Turns the point where the skill starts towards the target, unless it is fixed to the owner.</summary>
    public void EmissionLookAtTarget(RoleData owner, SkillData skill, RoleData? target)
    {
        if (skill.WeaponInfo is not { IsWeapon: false })
            _emissionHandle.LookAtTarget(owner, skill, target);
    }

    private static bool IsObserved(TroopData? troop) => troop is { IsObserved: true };
}
