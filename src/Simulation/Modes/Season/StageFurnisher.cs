/*
 * Fills a season battle's map from two rows of design data, the style of the place and the feature
 * laid over it. The two Add methods merge the rows under the feature's blend mode and pass group
 * ids on to the spawner and building proxies, while the soldiers of the start come from the style
 * and the map alone. Random choices come from the mode's own generator, so one more, one fewer or
 * a moved draw shifts the results of those after it.
 */
namespace CSCommon.SeasonStage;

/// <summary>Puts on the map what the battle's place and its feature name. Every step may draw: a mode keeps their order.</summary>
public sealed class StageFurnisher(Proxy mode)
{
    private readonly WildMonsterSpawnerProxy _monsterSpawner = mode.RetrieveProxy<WildMonsterSpawnerProxy>();
    private readonly BuildingProxy _buildingProxy = mode.RetrieveProxy<BuildingProxy>();
    private readonly SoldierSpawnerProxy _soldierSpawner = mode.RetrieveProxy<SoldierSpawnerProxy>();

    public void AddMonster(StageStyleData style, StageFeatureData feature)
    {
        if (feature.WildMonsterGroup != null)
            _monsterSpawner.AddMonsterGroup(feature.WildMonsterGroup);
        // Without a list in the feature the place's monsters come whatever the blend mode says;
        // with Override, even an empty list keeps them out.
        if (feature.WildMonsterGroup == null || feature.BlendMode == StageFeatureData.BlendModeEnum.Additive)
            _monsterSpawner.AddMonsterGroup(style.WildMonsterGroup);
        if (feature.DevilMaster is not { Length: > 0 } masters)
            return;
        int index = mode.Random.NextInt(0, masters.Length);
        _monsterSpawner.AddMonsterGroup([masters[index]]);
        // Hints pair with masters by index. A missing list makes this comparison false, and a
        // shorter one leaves the later masters without a hint.
        if (index < feature.HintMonster?.Length)
            HostLuaBridge.SetDevilMaster(feature.HintMonster[index]);
    }

    public void AddBuilding(StageStyleData style, StageFeatureData feature)
    {
        if (feature.BuildingGroups != null)
            _buildingProxy.AddBuildingGroups(feature.BuildingGroups);
        if (style.BuildingGroups != null
            && (feature.BuildingGroups == null || feature.BlendMode == StageFeatureData.BlendModeEnum.Additive))
        {
            _buildingProxy.AddBuildingGroups(style.BuildingGroups);
        }
    }

    public void SpawnInitialSoldiers(StageStyleData style, MapData map)
    {
        if (map.InitialSpawnSoldierPoint == null || style.InitialSoldierSpawner is not { } spawner)
            return;
        // Shuffling a copy leaves the map's own list in its order. Each place then draws its own
        // count, after the shuffle.
        var points = new List<fix3>(map.InitialSpawnSoldierPoint);
        mode.Random.Shuffle(points);
        for (int i = 0; i < points.Count && i < spawner.PositionCount; i++)
            SpawnSoldiers(points[i].x, points[i].z, mode.Random.NextInt(spawner.MinCount, spawner.MaxCount));
    }

    private static int ColumnsOf(int count) => fix.FloorToInt(fixMath.sqrt(int.Max(count, 0)));

    /// <summary>
    /// The rows that a block as wide as the whole root of the count needs: 7 gives 2 columns, the
    /// square holds 4, the other 3 take 2 more rows, so 4. Zero or less gives 0 and avoids dividing
    /// by zero.
    /// </summary>
    public static int RowsOf(int count)
    {
        int columns = ColumnsOf(count);
        return columns == 0 ? 0 : columns + fixMath.ceilToInt((fix)(count - columns * columns) / columns);
    }

    /// <summary>Row by row around a point, all facing the same way.</summary>
    public void SpawnSoldiers(fix x, fix z, int count)
    {
        fix rotation = fix.Pi + fix.PiOver2;
        // Seven soldiers stand 2 wide and 4 deep, at x offsets -1 and 0 and z offsets -2 to 1.
        // With a count of 0 the loop never runs, so zero columns divide nothing.
        int columns = ColumnsOf(count);
        fix halfWidth = columns * fix.Half;
        fix halfDepth = RowsOf(count) * fix.Half;
        for (int i = 0; i < count; i++)
            _soldierSpawner.SpawnSoldier(x + i % columns - halfWidth, z + i / columns - halfDepth, rotation);
    }

    /// <summary>Monsters of this kind are pointed out to the player.</summary>
    public static bool IsHintMonster(StageStyleData? style, StageFeatureData? feature, int serialNumber) =>
        style != null && (Contains(style.HintMonster, serialNumber) || Contains(feature?.HintMonster, serialNumber));

    private static bool Contains(int[]? ids, int id) => ids != null && Array.IndexOf(ids, id) >= 0;
}
