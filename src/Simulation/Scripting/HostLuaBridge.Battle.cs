using System.Numerics;

// What every battle tells the scripts.
public static partial class HostLuaBridge
{
    // Stage set-up, clock and end.
    public static void CreateTroopDone(TroopData? troop) => CallFunction(nameof(CreateTroopDone), ScriptValue.Host(troop));
    public static void CreateTdTroopDone(TroopData? troop) => CallFunction(nameof(CreateTdTroopDone));
    public static void CreateAllTroopsDone() =>
        CallFunction(nameof(CreateAllTroopsDone), ScriptValue.Host(Facade?.Presentation.GroupViews));
    public static void UpdateStageTime(float seconds) => CallFunction(nameof(UpdateStageTime), seconds < 0f ? 0f : seconds);
    public static void GameTime(float seconds) => CallFunction(nameof(GameTime), seconds);
    public static void GameOver(bool isReplay) => CallFunction(nameof(GameOver), isReplay);

    // Skills and anger.
    public static void StartCd(int slot, float cooldown) => CallFunction(nameof(StartCd), slot, cooldown);
    public static void DecCd(int slot, float amount) => CallFunction(nameof(DecCd), slot, amount);
    public static void RemoveSkill(int slot) => CallFunction(nameof(RemoveSkill), slot);
    public static void DisableSkill(int slot, bool disabled) => CallFunction(nameof(DisableSkill), slot, disabled);
    public static void UseSkillFail(int skillId, int reason) => CallFunction(nameof(UseSkillFail), skillId, reason);
    public static void UseSkill(HeroData? hero) => CallFunction(nameof(UseSkill), ScriptValue.Host(hero));

    /// <summary>Only what the player sees: the observed troop, or everybody in tower defence.</summary>
    public static void UpdateAnger(HeroData hero, bool fromWine = false)
    {
        if (hero.Group is { IsObserved: true } || (Facade?.RetrieveProxy<StageProxy>().IsTowerDefence ?? false))
            CallFunction(nameof(UpdateAnger), hero.SkillSlotIndex, fix.FloorToInt(hero.Anger), fromWine);
    }

    public static void UpdateGuideSKillTime(HeroData hero, fix guideTime, bool isStart) =>
        CallFunction(nameof(UpdateGuideSKillTime), hero.SkillSlotIndex, (float)guideTime, isStart);
    public static void EnemyInRangeChange(HeroData hero, bool inRange) =>
        CallFunction(nameof(EnemyInRangeChange), hero.SkillSlotIndex, inRange);
    public static void UpdateMainLeader(int slot) => CallFunction(nameof(UpdateMainLeader), slot);
    public static void UpdateObservedHeroSkill(object? skills) => CallFunction(nameof(UpdateObservedHeroSkill), ScriptValue.Host(skills));

    // Troops, heroes and targets.
    public static void TroopDie(TroopData? troop, TroopData? attacker) =>
        CallFunction(nameof(TroopDie), ScriptValue.Host(troop), ScriptValue.Host(attacker));
    public static void HeroDie(bool isMyAttack, int attacker, int target) => CallFunction(nameof(HeroDie), isMyAttack, attacker, target);
    public static void UpdateGroupPower(GroupData? group) => CallFunction(nameof(UpdateGroupPower), ScriptValue.Host(group));
    public static void LevelUp(uint troopId, int level) => CallFunction(nameof(LevelUp), troopId, level);
    public static void AddExp(int exp) => CallFunction(nameof(AddExp), exp);
    public static void SelectTarget(GroupData? group) => CallFunction(nameof(SelectTarget), ScriptValue.Host(group));
    public static void CancelTarget() => CallFunction(nameof(CancelTarget));
    public static void SwitchTroop(int slot) => CallFunction(nameof(SwitchTroop), slot);
    public static void SwitchAutoState(uint troopId, bool active) => CallFunction(nameof(SwitchAutoState), troopId, active);
    public static void UpdatePlayerOnlineState(uint troopId, bool online) => CallFunction(nameof(UpdatePlayerOnlineState), troopId, online);
    public static void UpdateCamp(TroopData? troop) => CallFunction(nameof(UpdateCamp), ScriptValue.Host(troop));
    public static void SoldierCountOverflow(TroopData troop)
    {
        if (troop.IsObserved)
            CallFunction(nameof(SoldierCountOverflow));
    }

    // Role and group views.
    public static void RoleAddedToMap(object role, int serialNumber)
    {
        if (NeedCallLua(serialNumber))
            CallFunction(nameof(RoleAddedToMap), ScriptValue.Host(role));
    }

    public static void RemoveRoleFromMap(object role, int serialNumber)
    {
        if (NeedCallLua(serialNumber))
            CallFunction(nameof(RemoveRoleFromMap), ScriptValue.Host(role));
    }

    /// <summary>The scripts hear of a unit's view only when a mode gives hints about that kind of monster.</summary>
    public static bool NeedCallLua(int serialNumber) =>
        Facade?.RetrieveProxy<StageProxy>().Mode.IsHintMonster(serialNumber) == true;

    public static void AddHpBar(object? role) => CallFunction(nameof(AddHpBar), ScriptValue.Host(role));
    public static void UpdateHp(uint groupId, uint roleId) => CallFunction(nameof(UpdateHp), groupId, roleId);
    public static void RemoveHpBar(uint groupId, uint roleId) => CallFunction(nameof(RemoveHpBar), groupId, roleId);
    public static void AddGroup(object? group) => CallFunction(nameof(AddGroup), ScriptValue.Host(group));
    public static void RemoveGroup(object? group) => CallFunction(nameof(RemoveGroup), ScriptValue.Host(group));
    public static void HideHud(uint groupId) => CallFunction(nameof(HideHud), groupId);
    public static void ShowHud(uint groupId) => CallFunction(nameof(ShowHud), groupId);
    public static void ShowNearbyEnemyHead(object? ids) => CallFunction(nameof(ShowNearbyEnemyHead), ScriptValue.Host(ids));
    public static void CameraPositionChanged() => CallFunction(nameof(CameraPositionChanged));

    public static object? GetGroupHud(uint groupId)
    {
        try
        {
            return Functions?.CallForObject(nameof(GetGroupHud), groupId);
        }
        catch (Exception e)
        {
            Log.Error("HostLuaBridge:GetGroupHud " + e);
            return null;
        }
    }

    // Props and bag.
    public static void PickUpProp(int propId) => CallFunction(nameof(PickUpProp), propId);
    public static void RobProp(uint attackerId, uint targetId, int propId, int count) =>
        CallFunction(nameof(RobProp), attackerId, targetId, propId, count);
    public static void AddPropToBag(uint troopId, int propId, int count) => CallFunction(nameof(AddPropToBag), troopId, propId, count);
    public static void RemovePropFromBag(uint troopId, int propId, int count) =>
        CallFunction(nameof(RemovePropFromBag), troopId, propId, count);
    public static void AddPropToShortcut(uint troopId, int shortcut, int propId) =>
        CallFunction(nameof(AddPropToShortcut), troopId, shortcut, propId);
    public static void RemovePropFromShortcut(uint troopId, int shortcut, int propId) =>
        CallFunction(nameof(RemovePropFromShortcut), troopId, shortcut, propId);

    // Battlefield objects.
    public static void AddBarracks(int id, int soldierCount, Vector3 position) =>
        CallFunction(nameof(AddBarracks), id, soldierCount, position);
    public static void RemoveBarracks(int id) => CallFunction(nameof(RemoveBarracks), id);
    public static void UpdateBarracksSoldiers(int id, int count) => CallFunction(nameof(UpdateBarracksSoldiers), id, count);
    public static void OccupyBarracks(int id, uint groupId) => CallFunction(nameof(OccupyBarracks), id, groupId);
    public static void LeaveBarracks(int id, uint groupId) => CallFunction(nameof(LeaveBarracks), id, groupId);
    public static void AddTreasureBox(uint id, int tipsId, Vector3 position) => CallFunction(nameof(AddTreasureBox), id, tipsId, position);
    public static void RemoveTreasureBox(uint id) => CallFunction(nameof(RemoveTreasureBox), id);
    public static void StayPoison(bool inPoison) => CallFunction(nameof(StayPoison), inPoison);
    public static void Bless() => CallFunction(nameof(Bless));

    // Monsters and story groups.
    public static void AddMonsterGroup(uint groupId) => CallFunction(nameof(AddMonsterGroup), groupId);
    public static void RemoveMonsterGroup(uint groupId) => CallFunction(nameof(RemoveMonsterGroup), groupId);
    public static void ShowEnterStoryGroup(int storyGroupId, Vector3 position) =>
        CallFunction(nameof(ShowEnterStoryGroup), storyGroupId, position);
    public static void RemoveLeaveStoryGroup(uint groupId) => CallFunction(nameof(RemoveLeaveStoryGroup), groupId);
    public static void SetDevilMaster(int serialNumber) => CallFunction(nameof(SetDevilMaster), serialNumber);
    public static void SetDragonId(int dragonId) => CallFunction(nameof(SetDragonId), dragonId);
    public static void FightStoryOpCallBack(int op, string? value) => CallFunction(nameof(FightStoryOpCallBack), op, value);
}
