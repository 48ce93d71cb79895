/// <summary>Two rows and three columns.</summary>
public struct fix2x3
{
    public fix M11, M12, M13;
    public fix M21, M22, M23;

    public fix2x3(
        fix m11, fix m12, fix m13,
        fix m21, fix m22, fix m23)
    {
        (M11, M12, M13) = (m11, m12, m13);
        (M21, M22, M23) = (m21, m22, m23);
    }

    public override readonly string ToString() =>
        $"{{{M11}, {M12}, {M13}}} {{{M21}, {M22}, {M23}}}";
}
