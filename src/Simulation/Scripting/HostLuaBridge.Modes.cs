// What single battle kinds tell the scripts.
public static partial class HostLuaBridge
{
    // Scores, revives and damage.
    public static void UpdateCampScore(int camp, int score) => CallFunction(nameof(UpdateCampScore), camp, score);
    public static void UpdateTroopScore(uint troopId, int score) => CallFunction(nameof(UpdateTroopScore), troopId, score);
    public static void ShowReviveInfo(uint troopId, float reviveTime) => CallFunction(nameof(ShowReviveInfo), troopId, reviveTime);
    public static void UpdateReviveTimes(uint troopId, int times) => CallFunction(nameof(UpdateReviveTimes), troopId, times);
    public static void UpdateDamage(long total) => CallFunction(nameof(UpdateDamage), total);
    public static void UpdateGoldDungeonDamage(long total) => CallFunction(nameof(UpdateGoldDungeonDamage), total);
    public static void CrystalDie(int serialNumber, uint attackerGroupId) =>
        CallFunction(nameof(CrystalDie), serialNumber, attackerGroupId);
    public static void KillMonster(uint groupId, int serialNumber) => CallFunction(nameof(KillMonster), groupId, serialNumber);

    // Waves.
    public static void WaveStart(int wave, uint myGroupId, uint enemyGroupId) =>
        CallFunction(nameof(WaveStart), wave, myGroupId, enemyGroupId);
    public static void UpdateWave(int current, int total, float waveTime) => CallFunction(nameof(UpdateWave), current, total, waveTime);
    public static void WaveEnd(int waveIndex, int result) => CallFunction(nameof(WaveEnd), waveIndex, result);

    // Tower defence.
    public static void SetTDResultState(int state) => CallFunction(nameof(SetTDResultState), state);

    /// <summary>The own troop stands at a building slot; for a new unit the scripts also hear the heroes to choose from.</summary>
    public static void SetCardSelectUIActive(uint groupId, int slotId, bool active, bool isUpgrade)
    {
        if (Facade is not { } facade || facade.RetrieveProxy<TroopsProxy>().Manager.MyTroop?.Id != groupId)
            return;
        if (isUpgrade)
            CallFunction(nameof(SetCardSelectUIActive), slotId, active);
        else if (facade.RetrieveProxy<StageProxy>().TowerDefenceProxy is { IsEnabled: true } mode)
            CallFunction(nameof(SetCardSelectUIActive), slotId, active, ScriptValue.Host(mode.TempHeroIds));
    }

    public static void TBuildingProcess(int id) => CallFunction(nameof(TBuildingProcess), id);
    public static void MBuildingProcess(int id) => CallFunction(nameof(MBuildingProcess), id);

    // Events of single battle modes.
    public static void EquipmentDungeonGoOutSafeRange() => CallFunction(nameof(EquipmentDungeonGoOutSafeRange));
    public static void EquipmentDungeonBackToSafeRange() => CallFunction(nameof(EquipmentDungeonBackToSafeRange));
    public static void EquipmentDungeonUpdateStar(int index, bool enabled) =>
        CallFunction(nameof(EquipmentDungeonUpdateStar), index, enabled);
    public static void ShowExitDungeonTips() => CallFunction(nameof(ShowExitDungeonTips));
    public static void HideExitDungeonTips() => CallFunction(nameof(HideExitDungeonTips));
    public static void SetStageStyleAndFeature(int styleIndex, int featureIndex) =>
        CallFunction(nameof(SetStageStyleAndFeature), styleIndex, featureIndex);
    public static void MyTroopDieInCustomRoom(int rank) => CallFunction(nameof(MyTroopDieInCustomRoom), rank);
    public static void GameOverInCustomRoom(uint winner1, uint winner2) => CallFunction(nameof(GameOverInCustomRoom), winner1, winner2);
    public static void SoldierDie() => CallFunction(nameof(SoldierDie));
    public static void RecruitSoldier() => CallFunction(nameof(RecruitSoldier));
    public static void AddBuff(uint troopId, int buffId, int level) => CallFunction(nameof(AddBuff), troopId, buffId, level);

    // Black hole and commander seal.
    public static void UpdateBlackHoleGold(object? blackHole, int gold, int changedGold) =>
        CallFunction(nameof(UpdateBlackHoleGold), ScriptValue.Host(blackHole), gold, changedGold);
    public static void UpdateBlackHoleLevel(object? blackHole, int level) =>
        CallFunction(nameof(UpdateBlackHoleLevel), ScriptValue.Host(blackHole), level);
    public static void UpdateCommanderSealProgress(int wave) => CallFunction(nameof(UpdateCommanderSealProgress), wave);
    public static void UpdateCommanderSealNum(int type, float x, float y, int num) =>
        CallFunction(nameof(UpdateCommanderSealNum), type, x, y, num);
    public static void SetCommanderSealRandomIndex(int index) => CallFunction(nameof(SetCommanderSealRandomIndex), index);
}
