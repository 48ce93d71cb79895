namespace CSCommon.FightStory;

// Small shows of the tower defence's tutorial.
public partial class FightStoryProxy
{
    private const float HellfireInterval = 0.05f;
    private const float HellfirePatience = 2f;

    /// <summary>What the summoned units are waited for with; none while nobody waits.</summary>
    private HellfireShow? _hellfire;

    /// <param name="Delay">Seconds from one unit to the next.</param>
    /// <param name="EffectTime">Seconds from a unit's effect until it is seen.</param>
    private sealed record HellfireShow(float Delay, float EffectTime, int EffectId, int SkillId, float DelayEffectTime);

    public void CheckTDEnd()
    {
        if (_stageProxy.TowerDefenceProxy is { IsEnabled: true } towerDefence)
            towerDefence.CheckGameOver();
    }

    public void TDHeroBirthTween(int slotId)
    {
        if (_buildingProxy.GetBuildingSlotBySlotId(slotId) is not { } slot
            || _stageProxy.TowerDefenceProxy.Manager.GetTowerDefenceItemDef(slot.ItemId) is not { } item
            || _troopsProxy.Manager.GetTroopData(slot.OccupyUnitId) is not { } troop)
        {
            return;
        }
        _buildingProxy.CreateBirthBuilding(troop, item, slot.Position);
    }

    /// <summary>The troop on a slot; 0 is the player's own.</summary>
    private TroopData? TroopOn(int slotId)
    {
        if (slotId == 0)
            return _troopsProxy.Manager.MyTroop;
        return _buildingProxy.GetBuildingSlotBySlotId(slotId) is { } slot ? _troopsProxy.Manager.GetTroopData(slot.OccupyUnitId) : null;
    }

    /// <param name="effectId1">For the leader.</param>
    /// <param name="effectId2">For each of the others.</param>
    public void TDStartSelectSoliderTween(int slotId, int effectId1, int effectId2)
    {
        if (TroopOn(slotId) is not { } troop)
            return;
        if (troop.MainLeader is { } leader)
            PlayEffect(leader, effectId1);
        foreach (RoleData follower in troop.Followers)
            PlayEffect(follower, effectId2);
    }

    public void TDEndSelectSoliderTween(int effectId1, int effectId2)
    {
        if (_troopsProxy.Manager.MyTroop is not { } mine)
            return;
        foreach (BuildingSlot slot in _buildingProxy.GetAllAliveSlotIdsByPlayerUin(mine.OwnerUin))
        {
            if (_stageProxy.TowerDefenceProxy.Manager.GetTowerDefenceItemDef(slot.ItemId) is { BelongType: TDBelongType.Hero }
                && _troopsProxy.Manager.GetTroopData(slot.OccupyUnitId) is { } troop)
            {
                RemoveGlow(troop, effectId1, effectId2);
            }
        }
        RemoveGlow(mine, effectId1, effectId2);
    }

    private void RemoveGlow(TroopData troop, int effectId1, int effectId2)
    {
        _effectProxy.RemoveEffect(troop.MainLeader, effectId1);
        foreach (RoleData follower in troop.Followers)
            _effectProxy.RemoveEffect(follower, effectId2);
    }

    /// <summary>The troop's newest soldiers come out of a barracks.</summary>
    public void TDAddSoliderTween(int slotId, int effectId, int num, int barracksSlotId)
    {
        if (TroopOn(slotId) is not { } troop || _buildingProxy.GetBuildingSlotBySlotId(barracksSlotId) is not { } barracks
            || num < 1 || troop.Followers.Count < num)
        {
            return;
        }
        for (int i = troop.Followers.Count - num; i < troop.Followers.Count; i++)
        {
            Place(troop.Followers[i], barracks.Position);
            PlayEffect(troop.Followers[i], effectId);
        }
    }

    /// <summary>The units that a skill summons appear one after the other, each out of an effect.</summary>
    public void TDDiYuHuoTween(float delay, float effectTime, int effectId, int skillId, float delayEffectTime)
    {
        _hellfire = new(delay, effectTime, effectId, skillId, delayEffectTime);
        Scheduler.Instance.RepeatCall(HellfireInterval, CheckHellfire);
        Scheduler.Instance.DelayCall(HellfirePatience, StopHellfire);
    }

    private void StopHellfire(float _)
    {
        if (_hellfire == null)
            return;
        _hellfire = null;
        Scheduler.Instance.CancelCallback(CheckHellfire);
        Scheduler.Instance.CancelCallback(StopHellfire);
    }

    private void CheckHellfire(float _)
    {
        if (_hellfire is not { } show || _skillProxy.Manager.GetSkillConfig(show.SkillId)?.SummonPet is not { } summon)
            return;
        List<RoleData>? units = FindSummoned(summon);
        int count = fix.FloorToInt(summon.Count);
        if (units is not { Count: > 0 } || units.Count < summon.Count)
            return;
        for (int i = 0; i < count; i++)
        {
            RoleData unit = units[units.Count - 1 - i];
            TellUnit(MEventType.ChangeRoleAlpha, unit.Id, false);
            Scheduler.Instance.DelayCall(show.DelayEffectTime + i * show.Delay, new Appearance(this, unit, show).PlayEffect);
        }
        StopHellfire(0f);
    }

    private List<RoleData>? FindSummoned(SkillData.SummonPetInfo summon)
    {
        if (_troopsProxy.Manager.MyTroop is not { MainLeader: { } leader } troop)
            return null;
        return summon.SpawnType switch
        {
            1 => _wildMonsterProxy.GetAllSummonLeaderById(leader.Id, summon.PetId),
            2 => _troopsProxy.Manager.GetSummonLeaderList(troop.Id, summon.PetId),
            _ => null,
        };
    }

    private sealed class Appearance(FightStoryProxy story, RoleData unit, HellfireShow show)
    {
        private readonly uint _id = unit.Id;

        private bool IsThere => story.GetRole(_id) == unit;

        public void PlayEffect(float _)
        {
            if (!IsThere)
                return;
            story.PlayEffect(unit, show.EffectId);
            Scheduler.Instance.DelayCall(show.EffectTime, Show);
        }

        private void Show(float _)
        {
            if (IsThere)
                story.TellUnit(MEventType.ChangeRoleAlpha, _id, true);
        }
    }
}
