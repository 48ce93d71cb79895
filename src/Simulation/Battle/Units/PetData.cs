/*
 * Describes a pet by one row of its design table plus the values that a summoning adds. The
 * constructor fixes the unit type and hands the row to InitWithConfig, which fills the table-based
 * members; lifetime, guard radius, follow flag and summoner are not in the row and are set from
 * outside.
 */
namespace CSCommon.Role.Data;

/// <summary>A summoned companion that joins a troop.</summary>
public class PetData : AnimalData
{
    /// <summary>
    /// The cells read below run from 0 to 14, so a row needs 15 of them.
    /// </summary>
    public const int Columns = 15;
    public const string AssetPath = "Assets/Res/Character/Monster/{0}" + ModelData.TemplateExtension;

    private SkillInfo?[]? _skill;

    public PetData(RowCells row) : base(TypeEnum.Pet) => InitWithConfig(row);

    public int Population { get; private set; }
    public fix PowerRate { get; private set; }

    /// <summary>Shares of the battle's power that become damage (x) and hit points (y).</summary>
    public fix2 InitialAtkAndHpRate { get; private set; }

    public int PropertyScalingId { get; private set; }
    public override SkillInfo?[]? Skill => _skill;

    public fix LifeTime { get; set; }
    public bool FollowSummoner { get; set; }
    public fix GuardRadius { get; set; }
    public RoleData? Summoner { get; set; }

    public void InitWithConfig(RowCells row)
    {
        // Stays ahead of the skills, because ParseSkillInfo is given this number.
        SerialNumber = row.Int(0);
        Model = ModelData.Read(row, AssetPath, name: 1, radius: 3, size: 4, pivot: 5, hudHeight: 6, scale: 7);
        Population = row.Int(2);
        Career = (CareerData.CareerEnum)row.Int(8);
        AttackId = row.Int(9);
        _skill = MonsterData.ParseSkillInfo(SerialNumber, row.Texts(10));
        PowerFactor = row.TenThousandths(11);
        PowerRate = row.Fix(12);
        InitialAtkAndHpRate = row.Fix2(13);
        PropertyScalingId = row.Int(14);
    }

    public PetData Clone() => (PetData)CloneUnit();
}
