/*
 * Turns summon requests into heroes with a limited life and ends them when they are due. Summon
 * queues a request; each Update first kills the tracked heroes whose time is up, then counts the
 * requests down and spawns those whose flight is over. A tracked hero has one record, found by its
 * id in a map and, by age, in its summoner's list. Adding and removing change both, except where
 * PurgeOldUnitsSummonedBy drops a unit from the list alone. A hero without a lifetime gets no
 * record, so the queries here don't know it.
 */
namespace CSCommon.Role;

/// <summary>Heroes that skills bring into the battle: from the request over the flight to the end of their lifetime.</summary>
public class SummonedHeroManager
{
    private readonly SlotMap<uint, SummonedUnitRecord> _summonedUnitRecords = new();

    /// <summary>By summoner, the oldest first.</summary>
    private readonly Dictionary<uint, List<SummonedUnitRecord>> _summonedUnitsGroupBySummoner = [];

    /// <summary>
    /// Requests still in their delay or their flight.
    /// </summary>
    private readonly List<PendingSummon> _pendingSummons = [];
    /// <summary>
    /// Filled and used by KillExpiredUnits alone; a field so that the list is reused from one
    /// update to the next.
    /// </summary>
    private readonly List<HeroData> _unitsToRemove = [];
    private readonly RoleManager _roles;
    private readonly TroopsProxy _troops;
    private readonly StageProxy _stage;
    private readonly EffectProxy _effect;
    private readonly SkillProxy _skill;

    public SummonedHeroManager(RoleProxy roleProxy)
    {
        _roles = roleProxy.Manager;
        _troops = roleProxy.RetrieveProxy<TroopsProxy>();
        _stage = roleProxy.RetrieveProxy<StageProxy>();
        _effect = roleProxy.RetrieveProxy<EffectProxy>();
        _skill = roleProxy.RetrieveProxy<SkillProxy>();
    }

    /// <summary>
    /// Keeps the request object itself: Update counts its Delay and RemainingTime down in place, so
    /// one object can't serve two summons.
    /// </summary>
    public void Summon(PendingSummon request)
    {
        _pendingSummons.Add(request);
        // With a delay, UpdatePendingSummon starts the flight effect later; the summoner's own
        // effect below doesn't wait.
        if (request.Delay == fix.Zero)
            PlayFlyEffect(request);
        if (request.SelfEffectId >= 1)
            _effect.AddEffect(request.Summoner, [request.SelfEffectId], request.Summoner.Position);
    }

    public void Update(fix deltaTime)
    {
        // Expiry comes first, so a hero spawned by this update isn't checked before the next one.
        KillExpiredUnits();
        UpdatePendingSummon(deltaTime);
    }

    /// <summary>Follows the hero's lifetime; without one it lives until somebody kills it.</summary>
    public void AddSummonedUnit(HeroData? hero, fix lifeTime, RoleData summoner)
    {
        // Without a record the hero also doesn't count in a purge, and KillExpiredUnits doesn't
        // end it with its summoner.
        if (hero == null || lifeTime <= fix.Zero)
            return;
        var record = new SummonedUnitRecord(hero, summoner) { Lifetime = lifeTime, ExpireTime = _stage.Time + lifeTime };
        _summonedUnitRecords.Add(hero.Id, record);
        if (!_summonedUnitsGroupBySummoner.TryGetValue(summoner.Id, out List<SummonedUnitRecord>? records))
        {
            records = [];
            _summonedUnitsGroupBySummoner.Add(summoner.Id, records);
        }
        records.Add(record);
    }

    /// <summary>Each round kills the oldest unit and stops counting the next oldest, which lives on.</summary>
    public void PurgeOldUnitsSummonedBy(RoleData summoner, int remainingCount)
    {
        if (!_summonedUnitsGroupBySummoner.TryGetValue(summoner.Id, out List<SummonedUnitRecord>? records))
            return;
        while (records.Count > int.Max(remainingCount, 0))
        {
            HeroData oldest = records[0].Unit;
            Kill(oldest);
            RemoveSummonedUnit(oldest);
            // RemoveSummonedUnit has already shortened the list, so this takes out the next
            // oldest. That one keeps its entry in the map, and expiry or its summoner's death
            // still ends it. With five units and a remainingCount of 3, one round leaves three in
            // the list and four in the map.
            if (records.Count > 0)
                records.RemoveAt(0);
        }
    }

    /// <summary>Who fell in combat has been through its death already.</summary>
    public void Kill(RoleData role)
    {
        if (role.IsDead)
            return;
        role.Hp = fix.Zero;
        _troops.RoleDie(role, false, false);
    }

    /// <summary>
    /// Only ends the tracking; the hero isn't killed here. The summoner's list stays in the
    /// dictionary even when it is empty, ready for the next summon.
    /// </summary>
    public void RemoveSummonedUnit(HeroData? hero)
    {
        if (hero == null || !_summonedUnitRecords.TryGetValue(hero.Id, out SummonedUnitRecord? record))
            return;
        _summonedUnitRecords.Remove(hero.Id);
        if (_summonedUnitsGroupBySummoner.TryGetValue(record.Summoner.Id, out List<SummonedUnitRecord>? records))
            records.Remove(record);
    }

    /// <summary>
    /// The result tells whether the role was tracked: false for null, for a role that is no hero,
    /// and for a hero without a record.
    /// </summary>
    public bool TryRemoveSummonedUnit(RoleData? role)
    {
        if (role is not HeroData hero || !IsSummonedUnit(hero))
            return false;
        RemoveSummonedUnit(hero);
        return true;
    }

    public bool IsSummonedUnit(HeroData? hero) => RecordOf(hero) != null;

    public RoleData? GetSummonedBy(RoleData? unit) => RecordOf(unit)?.Summoner;

    public fix GetLifeTime(HeroData? hero) => RecordOf(hero)?.Lifetime ?? fix.Zero;

    public fix GetRemainingLifeTime(HeroData? hero)
    {
        SummonedUnitRecord? record = RecordOf(hero);
        if (record == null)
            return fix.Zero;
        // Can fall below zero, because an expired hero keeps its record until the next Update.
        fix remaining = record.ExpireTime - _stage.Time;
        return remaining > fix.Zero ? remaining : fix.Zero;
    }

    /// <summary>A lifetime of zero or less ends the hero at once.</summary>
    public void SetLifeTime(HeroData? hero, fix newLifeTime, bool isAdditive)
    {
        SummonedUnitRecord? record = RecordOf(hero);
        if (record == null)
            return;
        // With 3 seconds left, adding 2 gives 5 from now on, and adding -4 gives -1, which kills.
        // The sum also replaces Lifetime.
        if (isAdditive)
            newLifeTime += GetRemainingLifeTime(hero);
        record.Lifetime = newLifeTime;
        if (newLifeTime > fix.Zero)
        {
            record.ExpireTime = _stage.Time + newLifeTime;
            return;
        }
        Kill(record.Unit);
        RemoveSummonedUnit(record.Unit);
    }

    public void Clear()
    {
        _summonedUnitRecords.Clear();
        _summonedUnitsGroupBySummoner.Clear();
        _pendingSummons.Clear();
        _unitsToRemove.Clear();
    }

    private SummonedUnitRecord? RecordOf(RoleData? unit) =>
        unit != null && _summonedUnitRecords.TryGetValue(unit.Id, out SummonedUnitRecord? record) ? record : null;

    private void PlayFlyEffect(PendingSummon request)
    {
        if (request.FlyEffectId == 0)
            return;
        MEventType.RecruitParamClass param = MEventType.RecruitParam;
        param.IsDefeatedSoldier = false;
        param.Pattern = Pattern.Destination;
        param.Role = request.Summoner;
        param.StartPoint = request.Summoner.Position.ToFloatVec();
        param.Destination = request.Position.ToFloatVec();
        param.Duration = request.RemainingTime;
        param.Speed = request.Speed;
        param.Effect = request.FlyEffectId;
        _effect.DispatchEvent(MEventType.AddRecruitEffect, param);
        request.flyEffectPlayed = true;
    }

    private void UpdatePendingSummon(fix deltaTime)
    {
        // Runs backwards so that RemoveAt doesn't shift requests still to be visited. Requests
        // that fall due in the same update therefore spawn newest first.
        for (int i = _pendingSummons.Count - 1; i >= 0; i--)
        {
            PendingSummon request = _pendingSummons[i];
            request.Delay -= deltaTime;
            if (request.Delay > fix.Zero)
                continue;
            if (!request.flyEffectPlayed)
                PlayFlyEffect(request);
            // The update that ends the delay already counts in full against the flight. With steps
            // of 0.25, a delay of 0.5 and a flight of 1, the effect starts in the second update
            // and the hero comes in the fifth.
            request.RemainingTime -= deltaTime;
            // Reached only after the delay, so the request of a dead summoner stays queued until
            // then and is dropped without a hero.
            if (request.Summoner.IsDead)
            {
                _pendingSummons.RemoveAt(i);
                _effect.DispatchEvent(MEventType.RemoveRecruitEffect, request.Summoner);
            }
            else if (request.RemainingTime <= fix.Zero)
            {
                SpawnSummonUnit(request);
                _pendingSummons.RemoveAt(i);
            }
        }
    }

    private void SpawnSummonUnit(PendingSummon request)
    {
        HeroData caster = request.Summoner;
        // A summoner outside a troop or a missing config gives no hero, yet the request is used
        // up, because the caller removes it either way.
        if (caster.Group is not TroopData casterTroop || !CanBeMade(request))
            return;
        TroopData troop = _troops.AddChildTroop(casterTroop, _stage.AllocMemoryId(), casterTroop.OwnerUin, request.Position);
        HeroData? hero = _troops.AddHero(troop, request.SummonId, attributeId: 0, level: 1, star: 1, indexInTroop: 0,
            mercenaryId: caster.InitialSoldierId, mercenaryLevel: 1, mercenaryAttributeId: 0, skin: null, shadowSkin: 0,
            position: request.Position, tagData: RoleTagDefine.SummonedUnitTag);
        if (hero == null)
            return;
        _stage.ApplyTroopRolesSkill(troop, null, true);
        hero.SummonerId = caster.Id;
        Inherit(hero, caster, request);
        // Must follow Inherit, which can change MaxHp; otherwise the hero might not start with
        // full hit points.
        hero.Hp = hero.MaxHp;
        if (request.GuardRadius.HasValue)
            hero.GuardRange = request.GuardRadius.Value;
        MakeAttacksReady(hero);
        AddSummonedUnit(hero, request.LifeTime, caster);
        if (request.SpawnEffectId >= 1)
            _effect.AddEffect(hero, [request.SpawnEffectId], request.Position);
    }

    /// <summary>Asked before there is a troop that nobody would lead.</summary>
    private bool CanBeMade(PendingSummon request) =>
        _roles.GetHeroConfig(request.SummonId) != null && _roles.GetSoldierConfig(request.Summoner.InitialSoldierId) != null;

    /// <summary>
    /// With a damage share of 0.5, a summoner's damage of 200 and an own damage of 30, the copying
    /// way gives 200 * 0.5 = 100, the other 30 + 100 = 130. A share of zero leaves the value as it
    /// is and doesn't make it zero.
    /// </summary>
    private static void Inherit(HeroData hero, HeroData caster, PendingSummon request)
    {
        if (request.InheritSummonerAttributes)
        {
            hero.Attribute.Copy(caster.Attribute);
            if (request.InheritDamage > fix.Zero)
                hero.Attribute.Damage *= request.InheritDamage;
            if (request.InheritHp > fix.Zero)
                hero.MaxHp *= request.InheritHp;
            return;
        }
        if (request.InheritDamage > fix.Zero)
            hero.Attribute.Damage += request.InheritDamage * caster.Attribute.Damage;
        if (request.InheritHp > fix.Zero)
            hero.MaxHp += request.InheritHp * caster.MaxHp;
    }

    /// <summary>
    /// Sets the elapsed value of normal attacks to one; other skills stay as they were.
    /// </summary>
    private void MakeAttacksReady(HeroData hero)
    {
        List<SkillData> skills = _skill.GetSkills(hero);
        for (int i = 0; i < skills.Count; i++)
        {
            if (skills[i].IsNormalAttack)
                _skill.SetSkillElapsed(hero, skills[i], fix.One);
        }
    }

    private void KillExpiredUnits()
    {
        _unitsToRemove.Clear();
        // Collects first, because RemoveSummonedUnit takes records out of the map that is walked
        // here. Units already dead are collected too: Kill passes over them and only their record
        // goes.
        foreach (SummonedUnitRecord record in _summonedUnitRecords.Values)
        {
            if (record.Summoner.IsDead || record.Unit.IsDead || _stage.Time >= record.ExpireTime)
                _unitsToRemove.Add(record.Unit);
        }
        for (int i = 0; i < _unitsToRemove.Count; i++)
        {
            Kill(_unitsToRemove[i]);
            RemoveSummonedUnit(_unitsToRemove[i]);
        }
    }

    public class PendingSummon(fix3 position, HeroData summoner, int summonId)
    {
        public readonly fix3 Position = position;
        public readonly HeroData Summoner = summoner;

        /// <summary>Serial number of the new hero.</summary>
        public readonly int SummonId = summonId;

        /// <summary>Flight time left after the delay.</summary>
        public fix RemainingTime;

        /// <summary>
        /// Only handed on to the flight effect; the moment of the spawn depends on Delay and
        /// RemainingTime alone.
        /// </summary>
        public fix Speed;

        /// <summary>The shares of the summoner's damage and hit points that the new hero gets.</summary>
        public fix InheritDamage;

        public fix InheritHp;

        /// <summary>Seconds; 0 for no end.</summary>
        public fix LifeTime;

        /// <summary>
        /// Counted down before RemainingTime starts to run.
        /// </summary>
        public fix Delay;
        public int FlyEffectId;
        public int SelfEffectId;
        public int SpawnEffectId;
        /// <summary>
        /// Null keeps the guard range that the hero was made with.
        /// </summary>
        public fix? GuardRadius;

        /// <summary>The new hero starts from the summoner's attributes, not from its own.</summary>
        public bool InheritSummonerAttributes;

        /// <summary>
        /// Keeps the flight effect from starting again at each update; stays false when FlyEffectId
        /// is 0.
        /// </summary>
        internal bool flyEffectPlayed;
    }

    /// <summary>
    /// The map and the summoner's list hold the same object, so a changed expiry needs no second
    /// update.
    /// </summary>
    private sealed class SummonedUnitRecord(HeroData unit, RoleData summoner)
    {
        public readonly HeroData Unit = unit;
        public readonly RoleData Summoner = summoner;
        /// <summary>
        /// The span as last set, not counted down; what is left follows from ExpireTime, which is a
        /// point in battle time.
        /// </summary>
        public fix Lifetime;
        public fix ExpireTime;
    }
}
