/*
 * Reads one class from a table row and answers how strongly it hits another class. The factors are
 * parsed and looked up by DamageFactors, keyed by the number of the enum value.
 */
namespace CSCommon.Role.Data;

/// <summary>A fighting class and how hard it hits the others.</summary>
public class CareerData
{
    public const int Columns = 3;

    private readonly Dictionary<int, fix>? _damageFactors;

    public CareerData(RowCells row)
    {
        Career = (CareerEnum)row.Int(0);
        HurtWeight = row.Fix(1);
        // Needs Career to be set already, since the error label names it.
        _damageFactors = DamageFactors.Parse(row.Texts(2), "兵种克制系数配置错误，兵种: " + Career);
    }

    public enum CareerEnum
    {
        /// <summary>
        /// The numbers are what the table holds, so changing one breaks the cast from the row.
        /// </summary>
        None = 0,
        Infantry = 100,
        Cavalry = 200,
        Archer = 300,
        Warlock = 400,
        Puppet = 500,
    }

    public CareerEnum Career { get; }
    public fix HurtWeight { get; }

    public fix GetDamageFactor(CareerEnum career) => DamageFactors.Get(_damageFactors, (int)career);
}
