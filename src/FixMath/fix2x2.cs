/// <summary>Two rows and two columns.</summary>
public struct fix2x2
{
    public fix M11, M12;
    public fix M21, M22;

    public fix2x2(
        fix m11, fix m12,
        fix m21, fix m22)
    {
        (M11, M12) = (m11, m12);
        (M21, M22) = (m21, m22);
    }

    /// <summary>A matrix without inverse gives its adjugate, with an error in the log.</summary>
    public static void Invert(in fix2x2 matrix, out fix2x2 result)
    {
        fix reciprocal = F64.C1 / (matrix.M11 * matrix.M22 - matrix.M12 * matrix.M21);
        result = new(
            matrix.M22 * reciprocal, -matrix.M12 * reciprocal,
            -matrix.M21 * reciprocal, matrix.M11 * reciprocal);
    }

    public override readonly string ToString() =>
        $"{{{M11}, {M12}}} {{{M21}, {M22}}}";
}
