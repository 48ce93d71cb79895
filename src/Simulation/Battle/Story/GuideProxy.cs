namespace CSCommon.Guide;

/// <summary>What the scripts of the tutorial put into its battles, and what they hear of them.</summary>
public class GuideProxy(GameFacade facade) : Proxy(facade)
{
    private SoldierSpawnerProxy _soldierSpawner = null!;
    private StageProxy _stageProxy = null!;
    private SafeAreaProxy _safeAreaProxy = null!;
    private TroopsProxy _troopsProxy = null!;
    private GroupAdapterProxy _groupAdapterProxy = null!;
    private BuffProxy _buffProxy = null!;
    private RoleProxy _roleProxy = null!;

    private bool IsGuideStage => _stageProxy.Mode.IsGuideStage;

    public override void Start()
    {
        _soldierSpawner = RetrieveProxy<SoldierSpawnerProxy>();
        _stageProxy = RetrieveProxy<StageProxy>();
        _safeAreaProxy = RetrieveProxy<SafeAreaProxy>();
        _troopsProxy = RetrieveProxy<TroopsProxy>();
        _groupAdapterProxy = RetrieveProxy<GroupAdapterProxy>();
        _buffProxy = RetrieveProxy<BuffProxy>();
        _roleProxy = RetrieveProxy<RoleProxy>();
    }

    public override void Clear()
    {
    }

    /// <param name="rotation">Degrees.</param>
    public void SpawnSoldier(float x, float z, float rotation)
    {
        if (_stageProxy.MayCome("soldier"))
            _soldierSpawner.SpawnSoldier(x, z, ToRadians(rotation));
    }

    /// <param name="rotation">Degrees.</param>
    /// <param name="hp">Of every unit; below 1 as the tables have it.</param>
    public TroopData? SpawnRobot(int robotId, int power, float x, float z, float rotation, int hp)
    {
        if (!_stageProxy.MayCome("robot"))
            return null;
        TroopData? troop = _stageProxy.CreateRobot(robotId, power, new(x, fix.Zero, z), ToRadians(rotation));
        if (troop == null || hp < 1)
            return troop;
        foreach (RoleData leader in troop.Leaders)
            leader.Hp = hp;
        foreach (RoleData follower in troop.Followers)
            follower.Hp = hp;
        _groupAdapterProxy.UpdateGroupPower(troop, true);
        return troop;
    }

    private static fix ToRadians(fix degrees) => degrees * F64.CPiOver180;

    public void ForceNextSafeArea() => _safeAreaProxy.ForceNextSafeArea();

    public void SetLeadSoliderCount(int count)
    {
        foreach (HeroData hero in _troopsProxy.Manager.MyTroop?.Heroes ?? [])
            hero.SoldierUpLimit = count;
    }

    public void SetTDGuide(float x, float y, float size, int skillId) => _stageProxy.TowerDefenceProxy.SetGuide(x, y, size, skillId);

    public void AddBuff(uint roleId, int buffId)
    {
        if (_roleProxy.Manager.GetRole(roleId) is { } role)
            _buffProxy.AddBuff(role, role, BuffData.TargetEnum.Target, buffId, 1, 0);
    }

    public void RemoveBuff(uint roleId, int buffId)
    {
        if (_roleProxy.Manager.GetRole(roleId) is { } role)
            _buffProxy.RemoveBuff(role, buffId);
    }

    public void RoleDie(RoleData? attacker, RoleData target)
    {
        if (IsGuideStage && target.IsSoldier && attacker?.Group is { IsMine: true })
            HostLuaBridge.SoldierDie();
    }

    /// <summary>Called for each soldier that the observed troop recruits.</summary>
    public void RecruitSoldiers(TroopData troop)
    {
        if (IsGuideStage && troop.IsMine)
            HostLuaBridge.RecruitSoldier();
    }
}
