namespace CSCommon.Role;

public partial class RoleProxy
{
    private const int LeaderFactorRow = 3;
    private const int SoldierFactorRow = 4;
    private const int CurveRow = 251;
    private const int CurveConstants = 5;

    /// <summary>Weights of hit points and damage.</summary>
    private fix[] _heroPowerFactor = [];

    private fix[] _soldierPowerFactor = [];
    private fix[] _commonPowerFactor = [];

    /// <summary>The constants of the power curve; empty when the table lacks them, and then no unit has power.</summary>
    public fix[] CommonPowerFactor => _commonPowerFactor;

    /// <summary>c4 · c0^((ln x)^c1) · (1 + c2 · p)^c3, with x the weighted hit points and damage and p the other attributes.</summary>
    public void UpdatePower(RoleData role)
    {
        if (role.HasAttributes)
            role.SetTotalPower(TotalPower(role));
    }

    private fix TotalPower(RoleData role)
    {
        fix[] curve = _commonPowerFactor;
        if (curve.Length == 0)
            return fix.Zero;
        fix[] weights = role.IsLeader || role.IsBeast ? _heroPowerFactor : _soldierPowerFactor;
        Properties attribute = role.BaseAttribute;
        fix strength = attribute.MaxHp * weights[0] + attribute.Damage * weights[1];
        if (strength <= fix.Zero)
            return fix.Zero;

        fix others = role.PropertyPowerFactor == fix.MinValue ? attribute.CalculatePower() : role.PropertyPowerFactor;
        fix logarithm = strength > fix.One ? fix.Ln(strength) : fix.Zero;
        fix strengthPart = Pow(curve[0], Pow(logarithm, curve[1]));
        fix othersPart = Pow(fix.One + curve[2] * (others + role.SkillPowerFactor), curve[3]);
        return othersPart * strengthPart * curve[4] * role.PowerFactor;
    }

    // A base of zero or less has no logarithm; such a unit must not end the battle.
    private static fix Pow(fix number, fix exponent)
    {
        if (number > fix.Zero)
            return fix.Pow(number, exponent);
        return exponent == fix.Zero ? fix.One : fix.Zero;
    }

    private void ReadPowerFactors()
    {
        bool complete = ReadFactors(LeaderFactorRow, 2, 0, out _heroPowerFactor)
            & ReadFactors(SoldierFactorRow, 2, 0, out _soldierPowerFactor)
            & ReadFactors(CurveRow, CurveConstants, 1, out _commonPowerFactor);
        if (complete)
            return;
        Log.Error($"Misc: rows {LeaderFactorRow}, {SoldierFactorRow} and {CurveRow} must give the power of units; all powers are 0");
        _commonPowerFactor = [];
    }

    private static bool ReadFactors(int row, int count, int firstScaled, out fix[] factors)
    {
        factors = [];
        if (!MiscConfig.Get(row, out fix[]? values) || values == null || values.Length < count)
            return false;
        factors = (fix[])values.Clone();
        for (int i = firstScaled; i < factors.Length; i++)
            factors[i] /= Properties.Scale;
        return true;
    }
}
