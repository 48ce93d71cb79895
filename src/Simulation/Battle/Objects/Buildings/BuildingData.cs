namespace CSCommon.Building.Data;

/// <summary>A building of the table: its kind with the kind's parameters, its area and its look.</summary>
public class BuildingData
{
    public const int Columns = 17;

    private readonly RowCells _row;

    public BuildingData(RowCells row)
    {
        _row = row;
        Id = row.Int(0);
        AssetName = row.Text(1);
        NeedCampColor = row.Bool(2);
        EffectForTroop = row.Ints(3);
        EffectForRole = row.Ints(4);
        StatusIcon = row.Text(5);
        if (row.Fixes(6) is { } kind)
            (Type, Params) = ((TypeEnum)fix.FloorToInt(kind[0]), kind[1..]);
        else
            Log.Error("建筑表类型参数配置错误 " + Id);
        ForMonster = row.Bool(7);
        Shape = (ShapeEnum)row.Int(8);
        InnerRadius = row.Fix(9);
        OuterRadius = row.Fix(10);
        InnerSize = row.Fix2(11);
        OuterSize = row.Fix2(12);
        Scale = row.Float(13);
        OpenDepth = row.Int(15);
        DepthHeight = row.Fix(16);
    }

    public enum TypeEnum
    {
        None = 0,
        Quicksand = 1,
        Snowstorm = 2,
        Swamp = 3,
        SpringWater = 4,
        Village = 5,
        Altar = 6,
        Barracks = 7,
        Transport = 8,
        Mine = 9,
        HeroTower = 10,
        BuildSlot = 11,
        RogueSlotMachine = 12,
        TowerBarracks = 13,
        TowerAltar = 14,
        Volcano = 15,
        Magma = 16,
    }

    public enum ShapeEnum
    {
        Circle = 0,
        Annulus = 1,
        DoubleRectangle = 2,
    }

    public int Id { get; }
    public string AssetName { get; }
    public bool NeedCampColor { get; }

    /// <summary>Effects on a group that the building acts on.</summary>
    public int[]? EffectForTroop { get; }

    /// <summary>Effects on each unit of such a group.</summary>
    public int[]? EffectForRole { get; }

    public string StatusIcon { get; }
    public TypeEnum Type { get; }

    /// <summary>What the numbers mean stands with each kind.</summary>
    public fix[] Params { get; } = [];

    /// <summary>It acts on monsters, and not on troops.</summary>
    public bool ForMonster { get; }

    /// <summary>Where a village puts its soldiers.</summary>
    public ShapeEnum Shape { get; }

    /// <summary>Also the reach of the building.</summary>
    public fix InnerRadius { get; }

    public fix OuterRadius { get; }
    public fix2 InnerSize { get; }
    public fix2 OuterSize { get; }
    public float Scale { get; }

    /// <summary>The building's footprint, written like the obstacles of a map.</summary>
    public string Collider => _row.Text(14);

    public int OpenDepth { get; }
    public fix DepthHeight { get; }
}
