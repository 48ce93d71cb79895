namespace CSCommon.Building.Data;

/// <summary>When and where one of several buildings appears, and when it goes.</summary>
public class BuildingGroupData
{
    public const int Columns = 5;
    private const string BadCondition = "建筑刷新方式配置错误， id：";

    private readonly WeightInfo[]? _buildingWeight;

    public BuildingGroupData(RowCells row)
    {
        Id = row.Int(0);
        ParseSpawner(row.Fixes(1));
        ParseDestroy(row.Fixes(2));
        _buildingWeight = ParseWeights(row.Fixes(3));
        if (SpawnerType is not (SpawnerCondition.UseProp or SpawnerCondition.HeroCreate))
            Position = ParsePosition(row.Fixes(4));
    }

    public enum SpawnerCondition
    {
        None = 0,
        EnterStage = 1,

        /// <summary>Seconds and whether it repeats.</summary>
        Interval = 2,

        /// <summary>The monster's serial number.</summary>
        SpecificMonsterBorn = 3,

        /// <summary>1 and more: behind the group that uses the prop.</summary>
        UseProp = 4,
        HeroCreate = 5,
    }

    public enum DestroyCondition
    {
        None = 0,

        /// <summary>Seconds.</summary>
        LifeTime = 1,
        EnterPoisonArea = 2,
        SpecificMonsterDie = 3,
        SpecificHeroDie = 4,
    }

    /// <summary>A building, with the weight of all up to and including it.</summary>
    public record WeightInfo(int Building, fix Weight);

    public int Id { get; }
    public SpawnerCondition SpawnerType { get; private set; }
    public fix[] SpawnerParams { get; private set; } = [];
    public DestroyCondition DestroyType { get; private set; }
    public fix[] DestroyParams { get; private set; } = [];

    /// <summary>The places to choose from.</summary>
    public fix3[]? Position { get; }

    /// <summary>The building for a draw in [0, 1); 0 for none.</summary>
    public int GetBuilding(fix weight01)
    {
        if (_buildingWeight == null)
            return 0;
        fix threshold = weight01 * _buildingWeight[^1].Weight;
        foreach (WeightInfo info in _buildingWeight)
        {
            if (info.Weight > threshold)
                return info.Building;
        }
        return 0;
    }

    private void ParseSpawner(fix[]? numbers)
    {
        if (numbers == null)
        {
            Log.Error("建筑组配置错误, Id: " + Id);
            return;
        }
        var type = (SpawnerCondition)fix.FloorToInt(numbers[0]);
        bool isGood = type switch
        {
            SpawnerCondition.EnterStage => numbers.Length == 1,
            SpawnerCondition.Interval => numbers.Length == 3,
            SpawnerCondition.SpecificMonsterBorn => numbers.Length == 2,
            _ => true,
        };
        if (isGood)
            (SpawnerType, SpawnerParams) = (type, numbers[1..]);
        else
            Log.Error(BadCondition + Id);
    }

    private void ParseDestroy(fix[]? numbers)
    {
        if (numbers == null)
            return;
        var type = (DestroyCondition)fix.FloorToInt(numbers[0]);
        bool isGood = type switch
        {
            DestroyCondition.LifeTime or DestroyCondition.SpecificMonsterDie => numbers.Length == 2,
            DestroyCondition.EnterPoisonArea => numbers.Length == 1,
            _ => true,
        };
        if (isGood)
            (DestroyType, DestroyParams) = (type, numbers[1..]);
        else
            Log.Error(BadCondition + Id);
    }

    private WeightInfo[]? ParseWeights(fix[]? numbers)
    {
        if (numbers == null || numbers.Length % 2 != 0)
        {
            Log.Error("建筑组的建筑配置错误 id：" + Id);
            return null;
        }
        var weights = new WeightInfo[numbers.Length / 2];
        fix sum = fix.Zero;
        for (int i = 0; i < weights.Length; i++)
            weights[i] = new WeightInfo(fix.FloorToInt(numbers[2 * i]), sum += numbers[2 * i + 1]);
        return weights;
    }

    private fix3[]? ParsePosition(fix[]? numbers)
    {
        if (numbers?.Length % 2 == 0)
            return RowCells.Points(numbers);
        Log.Error("建筑组的位置配置错误 id：" + Id);
        return null;
    }
}
