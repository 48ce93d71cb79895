namespace CSCommon.EquipmentDungeon.Data;

/// <summary>An equipment dungeon: what has to be done there, and what each of its three stars asks for.</summary>
public sealed partial class EquipmentDungeonData : IBattleConfig
{
    public const int Columns = 26;

    public EquipmentDungeonData(RowCells row)
    {
        Id = row.Int(0);
        MapId = row.Int(1);
        Time = row.Fix(2);
        Power = row.Long(3);
        GuideMonster = row.Ints(4);
        CameraSize = row.Float(5);
        CameraPosition = row.Fix2(6);
        PositionConstraint = row.Fix2(7);
        InitialSoldiers = row.Int(8);
        SoldierSpawnerId = row.Int(9);
        Poison = StageStyleData.PoisonInfo.Read(row, 10);
        PassCondition = ParsePassConditionInfo(row.Texts(15));
        MonsterGroups = row.Ints(16);
        BuildingGroups = row.Ints(17);
        ScoreCondition =
            [ParseScoreConditionInfo(row.Texts(18)), ParseScoreConditionInfo(row.Texts(19)), ParseScoreConditionInfo(row.Texts(20))];
        Buff = ParseBuffInfo(row.Texts(21));
        MonsterBuff = ParseMonsterBuffInfo(row.Texts(22));
        FormationId = row.Int(23);
        FormationProperties = BuffData.ParsePropertyInfo("装备副本表中的 克制属性 字段配置错误", Id, row.Texts(24));
        Country = (RoleData.CountryEnum)row.Int(25);
    }

    public int Id { get; }
    public int MapId { get; }
    public fix Time { get; }

    /// <summary>What the monsters are scaled by.</summary>
    public long Power { get; }

    /// <summary>Monsters that are pointed out to the player, and at whose death his strength is noted.</summary>
    public int[]? GuideMonster { get; }

    /// <summary>Of a frozen camera; added to that of a camera that follows.</summary>
    public float CameraSize { get; }

    /// <summary>Where the camera stands still, and the ground around it that the player may not leave.</summary>
    public fix2 CameraPosition { get; }
    public fix2 PositionConstraint { get; }

    public bool FreezeCamera => CameraPosition != fix2.zero;
    public int InitialSoldiers { get; }
    public int SoldierSpawnerId { get; }
    public StageStyleData.PoisonInfo Poison { get; }
    public PassConditionInfo[] PassCondition { get; }
    public int[]? MonsterGroups { get; }
    public int[]? BuildingGroups { get; }

    /// <summary>By star.</summary>
    public ScoreConditionInfo[][] ScoreCondition { get; }

    /// <summary>What the units of troops have, and what all others have.</summary>
    public SkillData.BuffInfo[]? Buff { get; }
    public SkillData.BuffInfo[]? MonsterBuff { get; }

    public int FormationId { get; }
    public BuffData.PropertyInfo?[]? FormationProperties { get; }

    /// <summary>Of all monsters.</summary>
    public RoleData.CountryEnum Country { get; }
}
