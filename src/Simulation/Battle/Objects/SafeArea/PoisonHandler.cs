/*
 * Deals periodic poison damage to watched troops outside the safe area. SafeAreaProxy hands over
 * the poison info first, then adds and removes troops, and calls Update after the shape has moved,
 * so checks use the current border. Update walks the watched entries; for each living troop it
 * asks the proxy whether the troop is inside, tracks entering and leaving, and calls DoDamage on
 * entry and again after each interval. DoDamage picks leaders or followers, and Hit applies the
 * damage to the roles that are themselves outside.
 */
namespace CSCommon.SafeArea;

/// <summary>Hurts the troops outside the safe area, harder the longer they stay there.</summary>
public class PoisonHandler
{
    private const int PoisonConfig = 14;

    /// <summary>The room that a single unit needs inside the area.</summary>
    private static readonly fix UnitRadius = fix.Half;

    /// <summary>Seconds between two hits.</summary>
    private readonly fix _interval;

    /// <summary>What each step of time adds to the damage, and how many seconds a step has.</summary>
    private readonly fix _factor;
    /// <summary>
    /// DoDamage divides by this, so the configured value must not be zero.
    /// </summary>
    private readonly fix _changeInterval;

    private readonly SafeAreaProxy _safeAreaProxy;
    private readonly PropProxy _propProxy;
    private readonly FightProxy _fightProxy;
    private readonly ObjectPool<GroupInfo> _groups = new();
    /// <summary>
    /// Null switches the handler off: adding, removing and updating then return at once.
    /// </summary>
    private StageStyleData.PoisonInfo? _poisonInfo;
    /// <summary>
    /// Sum of the frame times since Clear. Entries store its value on entry, and the difference
    /// gives the time spent in the poison.
    /// </summary>
    private fix _timestamp;

    public PoisonHandler(SafeAreaProxy safeAreaProxy)
    {
        _safeAreaProxy = safeAreaProxy;
        _propProxy = safeAreaProxy.RetrieveProxy<PropProxy>();
        _fightProxy = safeAreaProxy.RetrieveProxy<FightProxy>();
        MiscConfig.Get(PoisonConfig, 0, out _interval);
        MiscConfig.Get(PoisonConfig, 1, out _factor);
        MiscConfig.Get(PoisonConfig, 2, out _changeInterval);
    }

    /// <summary>A troop that the poison watches.</summary>
    public class GroupInfo
    {
        public bool IsStayPoison;
        public GroupData GroupData = null!;

        /// <summary>When the troop came into the poison.</summary>
        public fix Timestamp;

        /// <summary>Seconds since the last hit.</summary>
        public fix Elapse;
    }

    public void SetPoisonInfo(StageStyleData.PoisonInfo info) => _poisonInfo = info;

    public void Clear()
    {
        _timestamp = fix.Zero;
        _groups.Reset();
        _poisonInfo = null;
    }

    private bool Watches(GroupData group) => _poisonInfo != null && group.Type == GroupData.TypeEnum.Troop;

    /// <summary>
    /// Sets all fields, so the entry starts outside the poison whatever state the pool returns it
    /// in. Troops added before SetPoisonInfo are not watched.
    /// </summary>
    public void AddTroop(GroupData group)
    {
        if (!Watches(group))
            return;
        GroupInfo info = _groups.Add();
        info.GroupData = group;
        info.Elapse = fix.Zero;
        info.Timestamp = fix.Zero;
        info.IsStayPoison = false;
    }

    public void RemoveTroop(GroupData group)
    {
        if (!Watches(group))
            return;
        for (int i = 0; i < _groups.Count; i++)
        {
            if (_groups[i].GroupData != group)
                continue;
            _groups.Remove(i);
            return;
        }
    }

    public void Update(fix deltaTime)
    {
        if (_poisonInfo == null)
            return;
        _timestamp += deltaTime;
        // A troop may leave the battle by a hit.
        for (int i = _groups.Count - 1; i >= 0; i--)
        {
            if (i < _groups.Count)
                Update(_groups[i], deltaTime);
        }
    }

    private void Update(GroupInfo info, fix deltaTime)
    {
        GroupData group = info.GroupData;
        if (group.IsDead)
            return;
        // The whole pick-up disc must fit inside both the area and the map; a troop that merely
        // sticks out counts as poisoned.
        if (_safeAreaProxy.IsInSafeArea(group.Position, group.PickUpRadius, false))
        {
            // The old flag must be read before it is overwritten, because ShowTips reports to the
            // host just when the state changes.
            bool oldState = group.IsStayPoison;
            group.IsStayPoison = info.IsStayPoison = false;
            ShowTips(group, oldState);
            return;
        }

        info.Elapse += deltaTime;
        if (info.IsStayPoison)
        {
            if (info.Elapse < _interval)
                return;
            // Subtracting instead of zeroing keeps the remainder: with an interval of 1, an
            // elapsed 1.2 hits and carries 0.2 over. One call deals at most one hit per troop.
            info.Elapse -= _interval;
        }
        else
        {
            // On entry the AI may use its poison shortcut before the first hit, which follows in
            // this same call. Both timers restart here, so time from an earlier stay does not
            // count.
            UseProp(group);
            group.IsStayPoison = info.IsStayPoison = true;
            info.Elapse = fix.Zero;
            info.Timestamp = _timestamp;
            ShowTips(group, false);
        }
        DoDamage(info);
    }

    private static void ShowTips(GroupData group, bool oldState)
    {
        if (group.IsObserved && group.IsStayPoison != oldState)
            HostLuaBridge.StayPoison(group.IsStayPoison);
    }

    private void UseProp(GroupData group)
    {
        if (group is TroopData { IsControlByAI: true } troop)
            _propProxy.UseShortcut(troop, DropData.UsageEnum.Poison);
    }

    /// <summary>Heroes are spared as long as they have soldiers.</summary>
    private void DoDamage(GroupInfo info)
    {
        GroupData group = info.GroupData;
        fix duration = _timestamp - info.Timestamp;
        group.PoisonTime = duration;
        fix extraFactor = fix.One;
        // A factor of 0.3 leaves 70 percent of the damage; 1 or more leaves none, as the result is
        // held at zero.
        if (group is TroopData troop && troop.PoisonFactor > fix.Zero)
            extraFactor = fixMath.max(fix.Zero, fix.One - troop.PoisonFactor);

        // Grows in whole steps: with 10 seconds a step and a factor of 0.5, a stay of 25 seconds
        // gives 1 + 2 * 0.5 = 2. The first hit has duration zero and so gives 1.
        fix escalation = fix.One + fix.Floor(duration / _changeInterval) * _factor;
        // Without followers the leaders are hit at double the escalation, with their own flat
        // damage.
        if (group.Followers.Count < 1)
            Hit(group.Leaders, escalation * fix.Two, _poisonInfo!.DamageToHero, extraFactor);
        else
            Hit(group.Followers, escalation, _poisonInfo!.DamageToSoldier, extraFactor);
    }

    private void Hit(List<RoleData> roles, fix escalation, fix flatDamage, fix extraFactor)
    {
        fix2 share = _poisonInfo!.DamageFactor;
        for (int i = roles.Count - 1; i >= 0; i--)
        {
            // One death may take others along.
            if (i >= roles.Count || _safeAreaProxy.IsInSafeArea(roles[i].Position, UnitRadius, false))
                continue;
            RoleData role = roles[i];
            fix drawn = _safeAreaProxy.Random.NextFix(share.x, share.y);
            // With escalation 1.5, flat damage 10, a drawn share of 0.02 and 1000 maximum health,
            // this gives 1.5 * (10 + 20) = 45.
            fix damage = escalation * (flatDamage + drawn * role.MaxHp);
            if (extraFactor != fix.One)
                damage *= extraFactor;
            _fightProxy.Calculator.TakeDamage(
                role, damage, null, FightCalculator.DamageType.Poison, false, false, OtherDamageType.None, 0, null, false);
        }
    }
}
