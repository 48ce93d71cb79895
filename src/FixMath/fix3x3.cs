/// <summary>Three rows and three columns.</summary>
public struct fix3x3
{
    public fix M11, M12, M13;
    public fix M21, M22, M23;
    public fix M31, M32, M33;

    public fix3x3(
        fix m11, fix m12, fix m13,
        fix m21, fix m22, fix m23,
        fix m31, fix m32, fix m33)
    {
        (M11, M12, M13) = (m11, m12, m13);
        (M21, M22, M23) = (m21, m22, m23);
        (M31, M32, M33) = (m31, m32, m33);
    }

    /// <summary>The rotation of a larger matrix, turned from columns to rows.</summary>
    public static void CreateFromMatrix(fix4x4 matrix4X4, out fix3x3 matrix3X3) =>
        matrix3X3 = new(
            matrix4X4.M11, matrix4X4.M21, matrix4X4.M31,
            matrix4X4.M12, matrix4X4.M22, matrix4X4.M32,
            matrix4X4.M13, matrix4X4.M23, matrix4X4.M33);

    public override readonly string ToString() =>
        $"{{{M11}, {M12}, {M13}}} {{{M21}, {M22}, {M23}}} {{{M31}, {M32}, {M33}}}";
}
