/*
 * Switches troops between folded and unfolded. SwitchFoldMode picks TryFold or TryUnfold by the
 * troop's FoldMode and refreshes position, formation and power only if that succeeded. TryFold
 * adds a TroopInfo with two timers to _troopList; Update runs them down and calls SwitchFoldMode
 * once the hold time is over; TryUnfold needs that entry and removes it. A second use by the
 * player and the end of the hold time thus take the same path.
 */
namespace CSCommon.Skill;

/// <summary>
/// Folds a troop: half of each hero's soldiers leave and the troop moves at another speed. Unfolded by a second use or by
/// time, each soldier left brings another one, and only then the skill begins to cool down.
/// </summary>
public class FoldSoldierHandler(SkillProxy skillProxy)
{
    private readonly TroopsProxy _troopsProxy = skillProxy.RetrieveProxy<TroopsProxy>();
    private readonly UnitsAIProxy _unitsAIProxy = skillProxy.RetrieveProxy<UnitsAIProxy>();
    private readonly StageProxy _stageProxy = skillProxy.RetrieveProxy<StageProxy>();
    private readonly EffectProxy _effectProxy = skillProxy.RetrieveProxy<EffectProxy>();
    private readonly BuffProxy _buffProxy = skillProxy.RetrieveProxy<BuffProxy>();
    private readonly GroupAdapterProxy _groupAdapterProxy = skillProxy.RetrieveProxy<GroupAdapterProxy>();

    // The folded troops, in the order in which they folded.
    private readonly ObjectPool<TroopInfo> _troopList = new(() => new TroopInfo());

    public void SwitchFoldMode(TroopData troop, SkillData skill)
    {
        if (troop.FoldMode ? !TryUnfold(troop, skill) : !TryFold(troop, skill))
            return;
        _groupAdapterProxy.SyncPositionAndRotation(troop);
        _troopsProxy.DispatchEvent(MEventType.UpdateFormation, troop);
        _groupAdapterProxy.UpdateGroupPower(troop, false);
    }

    public void Update(fix dt)
    {
        // Goes from the end, because SwitchFoldMode may remove the entry at i.
        for (int i = _troopList.Count - 1; i >= 0; i--)
        {
            TroopInfo info = _troopList[i];
            info.HoldTime -= dt;
            info.SwitchInterval -= dt;
            // If the switch interval is still running, TryUnfold refuses and the entry tries again
            // every frame: with a hold time of 5 and an interval of 8, the troop unfolds after 8
            // seconds.
            if (info.HoldTime <= fix.Zero)
                SwitchFoldMode(info.Troop, info.Skill);
        }
    }

    /// <summary>
    /// Only forgets the entries; the troops' FoldMode and speed are not touched here.
    /// </summary>
    public void Clear() => _troopList.Reset();

    private bool TryUnfold(TroopData troop, SkillData skill)
    {
        if (GetTroopInfo(troop) is not { } info || info.SwitchInterval > fix.Zero)
            return false;
        StartCd(skill);
        UnfoldTroop(troop);
        // Reads the skill from the entry, so it has to come before the entry goes back to the
        // pool.
        RemoveBuff(info);
        _troopList.Remove(info);
        return true;
    }

    private bool TryFold(TroopData troop, SkillData skill)
    {
        // Checked before UseSkill, so that a badly configured skill makes no sound or effect. The
        // first parameter is the hold time, the second the switch interval.
        if (skill.Parameter is not { Length: >= 2 } parameters)
        {
            Log.Error($"The skill {skill.Id} needs 2 parameters to fold a troop");
            return false;
        }
        if (!UseSkill(skill))
            return false;
        TroopInfo info = _troopList.Add();
        info.Troop = troop;
        info.Skill = skill;
        info.HoldTime = parameters[0];
        info.SwitchInterval = parameters[1];
        info.HasBuff = false;
        AddBuff(info);
        FoldTroop(troop);
        return true;
    }

    /// <summary>
    /// A reason of 0 means the skill may be used. Failure messages and vibration are for an
    /// observed troop whose skill is no normal attack and was not left to auto fight; sound and
    /// effect come for any observed troop, and an unobserved one folds silently.
    /// </summary>
    private bool UseSkill(SkillData skill)
    {
        bool isObserved = skill.Troop is { IsObserved: true };
        bool isTold = isObserved && !skill.IsNormalAttack && !_stageProxy.AutoFight;
        int reason = skillProxy.CanUseSkill(skill);
        if (reason != 0)
        {
            if (isTold)
                HostLuaBridge.UseSkillFail(skill.Id, reason);
            return false;
        }
        if (!isObserved)
            return true;
        if (isTold)
            _effectProxy.Vibrate(skillProxy.VibrateParams[0], skillProxy.VibrateParams[1]);
        // The parameter object is shared, so both fields must be filled before the event goes out.
        MEventType.SoundParam.SoundId = skill.AttackSound;
        MEventType.SoundParam.Owner = skill.Troop;
        skillProxy.DispatchEvent(MEventType.PlaySound, MEventType.SoundParam);
        _effectProxy.AddEffect(skill.Troop, skill.GroupEffect);
        return true;
    }

    private void StartCd(SkillData skill)
    {
        // Runs on unfolding alone; TryFold leaves the cooldown untouched.
        skill.FinalCd = skill.Cd.x;
        skill.Timestamp = _stageProxy.Time;
        if (skill.Troop is { IsObserved: true })
            HostLuaBridge.StartCd(skill.SlotIndex, skill.FinalCd);
    }

    // Only the speed of the skill's first buff counts; the buff itself is not given.
    private void AddBuff(TroopInfo info)
    {
        info.HasBuff = true;
        info.Troop.ChangeSpeed(SpeedScaleOf(info.Skill));
    }

    /// <summary>
    /// Takes back what AddBuff gave by looking the same scale up again, so the buff's configuration
    /// must not change in between. HasBuff keeps it from being taken back twice.
    /// </summary>
    private void RemoveBuff(TroopInfo info)
    {
        if (!info.HasBuff)
            return;
        info.HasBuff = false;
        info.Troop.ChangeSpeed(-SpeedScaleOf(info.Skill));
    }

    /// <summary>
    /// Zero when the skill has no buff of its own or the buff has no configuration; the speed
    /// change is then zero both ways.
    /// </summary>
    private fix SpeedScaleOf(SkillData skill) =>
        skill.SelfBuff is [var buff, ..] ? _buffProxy.Manager.GetBuffConfig(buff.BuffId, buff.Level)?.SpeedScale ?? fix.Zero : fix.Zero;

    private void FoldTroop(TroopData troop)
    {
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            if (SoldiersOf(troop, troop.Heroes[i]) is not { Count: >= 2 } soldiers)
                continue;
            // Rounds up: of 5 soldiers 3 leave, of 2 one does, and a lone soldier stays. Taking
            // index 0 each time relies on RoleDie removing the soldier from this list.
            for (int leaving = (soldiers.Count + 1) / 2; leaving > 0; leaving--)
            {
                RoleData soldier = soldiers[0];
                soldier.Hp = fix.Zero;
                _troopsProxy.RoleDie(soldier, false, true);
            }
        }
        troop.FoldMode = true;
    }

    private void UnfoldTroop(TroopData troop)
    {
        troop.FoldMode = false;
        for (int i = 0; i < troop.Heroes.Count; i++)
        {
            HeroData hero = troop.Heroes[i];
            if (hero.SoldierUpLimit < 1 || SoldiersOf(troop, hero) is not { } soldiers)
                continue;
            // Cannot be null here, since SoldiersOf returns null for a hero without a mercenary.
            SoldierData mercenary = hero.Mercenary!;
            // The number is taken before the loop, so newcomers bring nobody themselves: 5
            // soldiers folded to 2 come back as 4 at most, and losses while folded count double.
            for (int missing = soldiers.Count; missing > 0; missing--)
            {
                SoldierData? soldier = _troopsProxy.AddSoldier(
                    troop, mercenary.AttributeId, mercenary.SerialNumber, mercenary.Level, fix3.zero, fix.Zero);
                if (soldier != null && troop.IsAttacking)
                    _unitsAIProxy.StartFight(soldier);
            }
        }
    }

    private static List<RoleData>? SoldiersOf(TroopData troop, HeroData hero) =>
        hero.Mercenary is { } mercenary ? troop.SoldierType.GetValueOrDefault(mercenary.SoldierType) : null;

    private TroopInfo? GetTroopInfo(TroopData troop)
    {
        for (int i = 0; i < _troopList.Count; i++)
        {
            if (_troopList[i].Troop == troop)
                return _troopList[i];
        }
        return null;
    }

    private class TroopInfo
    {
        public TroopData Troop = null!;
        public SkillData Skill = null!;

        /// <summary>Seconds until the troop unfolds by itself, and until it may unfold at all.</summary>
        public fix HoldTime;

        public fix SwitchInterval;

        /// <summary>The fold's speed is in force.</summary>
        public bool HasBuff;
    }
}
