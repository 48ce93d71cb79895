/*
 * Builds a beast from a table row and makes copies of it for use in battle. The row gives the
 * model, the attack and the power factor; SkillId and the passive skills are not read from it and
 * have to be filled in by others.
 */
namespace CSCommon.Role.Data;

/// <summary>A troop's divine beast. Nothing can hurt it.</summary>
public class BeastData : RoleData
{
    public const int Columns = 7;
    public const string AssetPath = "Assets/Res/Character/Monster/{0}" + ModelData.TemplateExtension;

    private static readonly fix ColliderRadius = (fix)1 / 10;

    public BeastData(RowCells row) : base(TypeEnum.Beast) => InitWithConfig(row);

    /// <summary>The active skill.</summary>
    public int SkillId { get; set; }

    /// <summary>What the beast gives its troop.</summary>
    public List<int> PassiveSkillId { get; private set; } = [];

    public void InitWithConfig(RowCells row)
    {
        fix scale = row.Fix(4);
        fix2 size = row.Fix2(2);
        string name = row.Text(1);
        SerialNumber = row.Int(0);
        Model = new ModelData
        {
            AssetName = name,
            AssetPath = string.Format(AssetPath, name),
            DefaultWidth = size.x * scale,
            DefaultHeight = size.y * scale,
            DefaultPivot = fix.Zero,
            DefaultColliderRadius = ColliderRadius,
            HudHeight = row.Float(3),
            DefaultScale = fix3.one * scale,
        };
        AttackId = row.Int(5);
        PowerFactor = row.TenThousandths(6);
        IsInvincible = true;
    }

    public BeastData Clone()
    {
        var copy = (BeastData)CloneUnit();
        // The copy gets an empty list of its own, so skills added to it don't reach the source.
        copy.PassiveSkillId = [];
        return copy;
    }
}
