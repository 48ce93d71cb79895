/*
 * Builds a season stage's battle once the stage, style and feature are known. InitStage is the
 * entry and calls the private steps in turn: spawners, player, power, robots, monsters, buildings
 * and finally loose soldiers. Feature settings take precedence over those of the stage or style,
 * and a custom stage can override some of them. The steps share the Random source and the Troops
 * list, so moving one changes what later steps draw or find. ColumnsOf and RowsOf give the shape
 * of each soldier block.
 */
using CSCommon.Map;
using CSCommon.SeasonStage.Data;
using CSCommon.Troops.Data;

namespace CSCommon.SeasonStage;

// The battle is built in a fixed order: every step may draw.
public partial class SeasonStageProxy
{
    /// <summary>Soldiers that stand beside the strongest robot, and beside a player who keeps losing, by the length of the run.</summary>
    private int[]? _winStreakSoldiers;

    /// <summary>
    /// Indexed by ByStreak and used only when there is no winning run.
    /// </summary>
    private int[]? _loseStreakSoldiers;

    public void InitStage()
    {
        // Nothing is built unless all three configurations are present.
        if (_current is not { } stage || _stageStyle is not { } style || _stageFeature is not { } feature)
            return;
        MapData map = _mapProxy.Manager.Current;
        _groupAdapterProxy.UpdateMapSize(map.Size);
        SetSpawners(stage, feature, map.Size);
        _safeAreaProxy.SetPoisonInfo(style.Poison);
        _motionProxy.AddStaticCollider(map.Size, map.ColliderConfig);
        _stageProxy.CreatePlayer(StageProxy.OwnInitialSoldiers, true, false);
        // Runs before CreateRobot, so troops added there do not count towards the stage power.
        InitPower(stage);
        CreateRobot();
        if (_teamMode == TeamModeEnum.Multiplayer)
            _stageProxy.CreateTeam(false);
        SetWinRateController();
        AddMonster(style, feature);
        _springWaterProxy.AddSpringWater(stage.SpringWater);
        AddBuilding(style, feature);
        SpawnInitialSoldiers(style, map);
        SpawnSoldiersNearbyGroup(_winStreak, _loseStreak);
        HostLuaBridge.CreateAllTroopsDone(null);
    }

    private void SetSpawners(SeasonStageData stage, StageFeatureData feature, fix2 mapSize)
    {
        // Only a custom stage that forbids soldiers skips this; without a custom stage the spawner
        // is set.
        if (_customStage is not { SpawnSoldier: false })
        {
            _soldierSpawner.UpdateMapSize(mapSize);
            _soldierSpawner.SetSpawner(feature.SoldierSpawnerId != 0 ? feature.SoldierSpawnerId : stage.SoldierSpawnerId);
        }
        // An id of 0 means not set. The custom stage wins over the feature and the feature over
        // the stage: custom 0, feature 5 and stage 3 give 5.
        int boxes = feature.BoxSpawnerId != 0 ? feature.BoxSpawnerId : stage.BoxSpawnerId;
        _boxProxy.SetSpawner(_customStage is { BoxSpawnerId: not 0 } custom ? custom.BoxSpawnerId : boxes);
    }

    /// <summary>
    /// A ladder takes the average of all troops in whole numbers, so powers 100 and 201 give 150.
    /// Otherwise it is the first troop's power or the scaled standard power for the star. An empty
    /// list gives 0 instead of a division by zero.
    /// </summary>
    private void InitPower(SeasonStageData stage)
    {
        if (_isLadder)
        {
            long sum = 0;
            foreach (TroopData troop in Troops)
                sum += troop.Power;
            _stagePower = Troops.Count == 0 ? 0 : sum / Troops.Count;
        }
        else
        {
            _stagePower = _isChampionAvg || _customStage is { AveragePower: true } ? FirstPower : Scaled(stage.GetStandardPower(_star));
        }
    }

    private long FirstPower => Troops.Count == 0 ? 0 : Troops[0].Power;

    private void AddMonster(StageStyleData style, StageFeatureData feature)
    {
        if (feature.WildMonsterGroup != null)
            _monsterSpawner.AddMonsterGroup(feature.WildMonsterGroup);
        // The style's monsters come in when the feature has none of its own, or when it adds to
        // the style instead of replacing it.
        if (feature.WildMonsterGroup == null || feature.BlendMode == StageFeatureData.BlendModeEnum.Additive)
            _monsterSpawner.AddMonsterGroup(style.WildMonsterGroup);
        if (feature.DevilMaster is not { Length: > 0 } masters)
            return;
        // One index picks both the master and its hint, so the two arrays must keep the same
        // order. A missing or shorter hint array just sends no hint.
        int index = Random.NextInt(0, masters.Length);
        _monsterSpawner.AddMonsterGroup([masters[index]]);
        if (index < feature.HintMonster?.Length)
            HostLuaBridge.SetDevilMaster(feature.HintMonster[index]);
    }

    private void AddBuilding(StageStyleData style, StageFeatureData feature)
    {
        if (feature.BuildingGroups != null)
            _buildingProxy.AddBuildingGroups(feature.BuildingGroups);
        if (style.BuildingGroups != null
            && (feature.BuildingGroups == null || feature.BlendMode == StageFeatureData.BlendModeEnum.Additive))
            _buildingProxy.AddBuildingGroups(style.BuildingGroups);
    }

    private void SpawnInitialSoldiers(StageStyleData style, MapData map)
    {
        if (map.InitialSpawnSoldierPoint == null || style.InitialSoldierSpawner is not { } spawner)
            return;
        // Shuffles a copy, so the map keeps its own order of points.
        var points = new List<fix3>(map.InitialSpawnSoldierPoint);
        Random.Shuffle(points);
        for (int i = 0; i < points.Count && i < spawner.PositionCount; i++)
            SpawnSoldiers(points[i].x, points[i].z, Random.NextInt(spawner.MinCount, spawner.MaxCount));
    }

    /// <summary>A block of soldiers between the troop and the middle of the map.</summary>
    private void SpawnSoldiersNearbyGroup(int winStreak, int loseStreak)
    {
        if (winStreak == 0 && loseStreak == 0)
            return;
        _troopsProxy.Manager.UpdateTroopsRank();
        // A winning run looks for a robot, a losing run for a troop not controlled by AI.
        TroopData? troop = Troops.Find(troop => troop.IsControlByAI ? winStreak >= 1 : loseStreak >= 1);
        if (troop == null)
            return;
        int count = winStreak >= 1 ? ByStreak(_winStreakSoldiers, winStreak) : ByStreak(_loseStreakSoldiers, loseStreak);
        // SpawnSoldiers centres the block on its point, so half the rows would already reach the
        // pick-up radius. Counting all rows leaves a gap: 7 soldiers make 4 rows, and the nearest
        // stands at least 2 units outside the radius.
        fix distance = RowsOf(count) + troop.PickUpRadius;
        fix3 position = troop.Position;
        bool isBeyondMiddle = position.z > _mapProxy.Manager.Current.Size.y * fix.Half;
        SpawnSoldiers(position.x, isBeyondMiddle ? position.z - distance : position.z + distance, count);
    }

    /// <summary>
    /// Runs longer than the table use its last entry: with {2, 4, 6} a streak of 5 gives 6. A null
    /// or empty table gives 0.
    /// </summary>
    private static int ByStreak(int[]? values, int streak) =>
        values is { Length: > 0 } ? values[int.Min(streak, values.Length - 1)] : 0;

    /// <summary>
    /// The side of the largest full square that fits in the count.
    /// </summary>
    private static int ColumnsOf(int count) => fix.FloorToInt(fixMath.sqrt(count));

    /// <summary>
    /// The square's rows plus those needed for the rest: 7 soldiers have 2 columns, 3 are left over
    /// and fill 2 more rows, which makes 4.
    /// </summary>
    private static int RowsOf(int count)
    {
        int columns = ColumnsOf(count);
        return columns == 0 ? 0 : columns + fixMath.ceilToInt((fix)(count - columns * columns) / columns);
    }

    // Row by row around a point, all facing the same way.
    private void SpawnSoldiers(fix x, fix z, int count)
    {
        fix rotation = fix.Pi + fix.PiOver2;
        int columns = ColumnsOf(count);
        fix halfWidth = columns * fix.Half;
        fix halfDepth = RowsOf(count) * fix.Half;
        // A count of 0 never enters the loop, so the division by columns is not reached with 0.
        for (int i = 0; i < count; i++)
            _soldierSpawner.SpawnSoldier(x + i % columns - halfWidth, z + i / columns - halfDepth, rotation);
    }
}
