namespace CSCommon.Role.Data;

/// <summary>Size and look of one unit.</summary>
public class ModelData
{
    /// <summary>What the asset paths of object templates end in.</summary>
    public const string TemplateExtension = ".prefab";

    public string? AssetName;

    /// <summary>The skin in use; none means the look of the table row.</summary>
    public string? SkinName;

    public string? AssetPath;

    /// <summary>For the views only, as is <see cref="HurtScale"/>: no rule of the battle may read floats.</summary>
    public float HudHeight = 1;

    public float HurtScale = 1;
    public fix3 DefaultScale = fix3.one;

    /// <summary>What effects add to the scale of 1.</summary>
    public fix AddScale;

    private fix _defaultWidth = fix.One;
    private fix _defaultHeight = fix.One;
    private fix _defaultPivot;
    private fix _defaultColliderRadius = MathUtils.ZeroTwo;

    public fix Width { get; private set; } = fix.One;
    public fix Height { get; private set; } = fix.One;
    public fix HalfWidth { get; private set; } = fix.Half;
    public fix HalfHeight { get; private set; } = fix.Half;
    public fix Pivot { get; private set; }
    public fix ColliderRadius { get; private set; }
    public int ColliderPriority { get; set; }
    public fix Radius => HalfWidth;

    public fix DefaultWidth { set => _defaultWidth = value; }
    public fix DefaultHeight { set => _defaultHeight = value; }
    public fix DefaultPivot { set => _defaultPivot = value; }
    public fix DefaultColliderRadius { set => _defaultColliderRadius = value; }

    /// <summary>Reads what the tables of all units have, each in columns of its own.</summary>
    /// <param name="assetPath">Where the templates lie, with a place for the name.</param>
    public static ModelData Read(RowCells row, string assetPath, int name, int radius, int size, int pivot, int hudHeight, int scale)
    {
        fix factor = row.Fix(scale);
        fix2 extent = row.Fix2(size);
        return new ModelData
        {
            AssetName = row.Text(name),
            AssetPath = string.Format(assetPath, row.Text(name)),
            DefaultColliderRadius = row.Fix(radius) * factor,
            DefaultWidth = extent.x * factor,
            DefaultHeight = extent.y * factor,
            DefaultPivot = row.Fix(pivot) * factor,
            HudHeight = row.Float(hudHeight),
            DefaultScale = fix3.one * factor,
        };
    }

    public void ScaleModel(fix scale)
    {
        fix factor = scale * (fix.One + AddScale);
        Width = _defaultWidth * factor;
        HalfWidth = Width * fix.Half;
        Height = _defaultHeight * factor;
        HalfHeight = Height * fix.Half;
        Pivot = _defaultPivot * factor;
        ColliderRadius = _defaultColliderRadius * factor;
    }

    public ModelData Clone() => (ModelData)MemberwiseClone();
}
