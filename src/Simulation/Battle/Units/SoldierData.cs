namespace CSCommon.Role.Data;

/// <summary>Follows a hero, or waits on the field to be picked up. The kind of a soldier is its serial number.</summary>
public class SoldierData : RoleData, IBounds, IPickUpAble
{
    public const int Columns = 18;
    public const string AssetPath = "Assets/Res/Character/Soldier/{0}" + ModelData.TemplateExtension;

    private RectFix _bounds = RectFix.Zero;
    private bool _isVolume;

    public SoldierData(RowCells row) : base(TypeEnum.Soldier) => InitWithConfig(row);

    // ---- from the table row

    /// <summary>Places that one soldier takes in a troop.</summary>
    public int Population { get; private set; }

    /// <summary>What this kind adds to the speed scale of the troop that has it as a mercenary.</summary>
    public fix SpeedScale { get; private set; }

    public int TrackType { get; private set; }

    /// <summary>Factor on the soldier's damage in tower defence.</summary>
    public fix TowerDefenceFactor { get; private set; }

    /// <summary>Guard range in tower defence.</summary>
    public fix InitGuardRange { get; private set; }

    // ---- this battle

    public int[]? SkillConfig { get; set; }
    public List<int> PassiveSkillId { get; private set; } = [];

    /// <summary>Where the soldier's attributes were saved for this battle.</summary>
    public int AttributeId { get; set; }

    /// <summary>Battle time at which a soldier without a troop appeared.</summary>
    public fix BirthTime { get; set; }

    public int SoldierType => SerialNumber;
    public override bool IsVolume => _isVolume;
    public RectFix Bounds => _bounds;

    /// <summary>The node of the spatial index that holds the soldier.</summary>
    public object? Parent { get; set; }

    public void InitWithConfig(RowCells row)
    {
        SerialNumber = row.Int(0);
        Career = (CareerData.CareerEnum)row.Int(1);
        Model = ModelData.Read(row, AssetPath, name: 2, radius: 5, size: 6, pivot: 7, hudHeight: 8, scale: 9);
        Model.ColliderPriority = row.Int(4);
        Population = row.Int(3);
        SpeedScale = row.Fix(10);
        _isVolume = row.Bool(11);
        TrackType = row.Int(12);
        PowerFactor = row.TenThousandths(13);
        DieEffect = row.Int(14);
        TowerDefenceFactor = row.Fix(16);
        InitGuardRange = row.Fix(17);
    }

    public void UpdateBounds()
    {
        _bounds.x = Position.x - Model.HalfWidth;
        _bounds.y = Position.z - Model.HalfHeight;
        _bounds.width = Model.Width;
        _bounds.height = Model.Height;
    }

    public SoldierData Clone()
    {
        var copy = (SoldierData)CloneUnit(hasAttributes: Career != CareerData.CareerEnum.None);
        copy.PassiveSkillId = [];
        return copy;
    }
}
