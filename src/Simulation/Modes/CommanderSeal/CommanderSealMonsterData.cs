namespace CSCommon.CommanderSealDungeon.Data;

/// <summary>A soldier, gate or obstacle of a run.</summary>
public sealed class CommanderSealMonsterData : RoleData
{
    public const int Columns = 10;

    private readonly fix _maxHp;

    public CommanderSealMonsterData(RowCells cells) : base(TypeEnum.None)
    {
        SerialNumber = cells.Int(0);
        string name = cells.Text(1);
        SoldierType = (DataType)cells.Int(2);
        _maxHp = cells.Int(3);
        Atk = cells.Int(4);
        AttackSpeed = cells.Int(5);
        AttackRange = cells.Int(6);
        Effect = cells.Int(7);
        EffectCount = cells.Int(8);
        fix2 size = cells.Fix2(9);
        Model = new ModelData
        {
            AssetName = name,
            AssetPath = string.Format(SoldierData.AssetPath, name),
            DefaultWidth = size.x,
            DefaultHeight = size.y,
        };
        Model.ScaleModel(fix.One);
        // Without a career nobody dies.
        Career = CareerData.CareerEnum.Archer;
    }

    public enum DataType
    {
        Solider = 1,
        Hero = 2,

        /// <summary>A gate that changes the size of the squad.</summary>
        ObstacleNumber = 3,

        /// <summary>Kills who touches it.</summary>
        ObstacleNoHp = 4,

        /// <summary>Stands there.</summary>
        ObstacleHasHp = 5,
    }

    public DataType SoldierType { get; }
    public int Atk { get; }
    public int AttackSpeed { get; }
    public int AttackRange { get; }

    /// <summary>What a gate does with the squad: 10 adds, 11 takes away, 12 multiplies, 13 divides.</summary>
    public int Effect { get; }
    public int EffectCount { get; }

    /// <summary>Seconds between two shots.</summary>
    public fix ShootInterval { get; } = (fix)5 / 2;

    /// <summary>The soldier's place in the squad, from its middle.</summary>
    public fix3 Position1 { get; set; }
    public fix LastShootTime { get; set; }

    public fix Width => Model.Width;
    public fix Height => Model.Height;
    public override fix MaxHp => _maxHp;

    public CommanderSealMonsterData Clone() => (CommanderSealMonsterData)CloneUnit();
}
