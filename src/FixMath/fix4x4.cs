/// <summary>Four rows and four columns, stored and given column by column.</summary>
public struct fix4x4
{
    public fix M11, M21, M31, M41;
    public fix M12, M22, M32, M42;
    public fix M13, M23, M33, M43;
    public fix M14, M24, M34, M44;

    public fix4x4(
        fix m11, fix m21, fix m31, fix m41,
        fix m12, fix m22, fix m32, fix m42,
        fix m13, fix m23, fix m33, fix m43,
        fix m14, fix m24, fix m34, fix m44)
    {
        (M11, M21, M31, M41) = (m11, m21, m31, m41);
        (M12, M22, M32, M42) = (m12, m22, m32, m42);
        (M13, M23, M33, M43) = (m13, m23, m33, m43);
        (M14, M24, M34, M44) = (m14, m24, m34, m44);
    }

    public override readonly string ToString() =>
        $"{{{M11}, {M21}, {M31}, {M41}}} {{{M12}, {M22}, {M32}, {M42}}} {{{M13}, {M23}, {M33}, {M43}}} {{{M14}, {M24}, {M34}, {M44}}}";
}
