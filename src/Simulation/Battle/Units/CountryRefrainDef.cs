/*
 * Reads one country from a table row and answers its damage factor against another, with parsing
 * and lookup left to DamageFactors.
 */
namespace CSCommon.Role.Data;

/// <summary>A country and its damage factors.</summary>
public class CountryRefrainDef
{
    public const int Columns = 2;

    private readonly Dictionary<int, fix>? _damageFactors;

    public CountryRefrainDef(RowCells row)
    {
        Type = (RoleData.CountryEnum)row.Int(0);
        // Type must be set first, as the error label contains it.
        _damageFactors = DamageFactors.Parse(row.Texts(1), "国家克制系数配置错误，国家: " + (int)Type);
    }

    public RoleData.CountryEnum Type { get; }

    public fix GetDamageFactor(RoleData.CountryEnum country) => DamageFactors.Get(_damageFactors, (int)country);
}
