/// <summary>Three rows and two columns.</summary>
public struct fix3x2
{
    public fix M11, M12;
    public fix M21, M22;
    public fix M31, M32;

    public fix3x2(
        fix m11, fix m12,
        fix m21, fix m22,
        fix m31, fix m32)
    {
        (M11, M12) = (m11, m12);
        (M21, M22) = (m21, m22);
        (M31, M32) = (m31, m32);
    }

    public override readonly string ToString() =>
        $"{{{M11}, {M12}}} {{{M21}, {M22}}} {{{M31}, {M32}}}";
}
