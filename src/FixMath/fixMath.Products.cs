// Products of vectors and matrices. Terms are added from the left; a vector on the left is a row, on the right a column.
public static partial class fixMath
{
    public static fix mul(fix a, fix b) => a * b;
    /// <summary>
    /// Two vectors multiply to one number, not to a vector of component products. mul((1, 2), (3,
    /// 4)) is 1 * 3 + 2 * 4 = 11.
    /// </summary>
    public static fix mul(fix2 a, fix2 b) => dot(a, b);
    public static fix mul(fix3 a, fix3 b) => dot(a, b);
    public static fix mul(fix4 a, fix4 b) => dot(a, b);

    /// <summary>
    /// Each result component is the row a taken against one column of b, so b's row count must
    /// match a's size. With a = (1, 2) and b holding rows (1, 2) and (3, 4), the result is (1 + 6,
    /// 2 + 8) = (7, 10).
    /// </summary>
    public static fix2 mul(fix2 a, fix2x2 b) => new(
        a.x * b.M11 + a.y * b.M21,
        a.x * b.M12 + a.y * b.M22);

    /// <summary>
    /// The result has as many components as b has columns, so a two-component row comes out with
    /// three.
    /// </summary>
    public static fix3 mul(fix2 a, fix2x3 b) => new(
        a.x * b.M11 + a.y * b.M21,
        a.x * b.M12 + a.y * b.M22,
        a.x * b.M13 + a.y * b.M23);

    public static fix2 mul(fix3 a, fix3x2 b) => new(
        a.x * b.M11 + a.y * b.M21 + a.z * b.M31,
        a.x * b.M12 + a.y * b.M22 + a.z * b.M32);

    public static fix3 mul(fix3 a, fix3x3 b) => new(
        a.x * b.M11 + a.y * b.M21 + a.z * b.M31,
        a.x * b.M12 + a.y * b.M22 + a.z * b.M32,
        a.x * b.M13 + a.y * b.M23 + a.z * b.M33);

    /// <summary>
    /// The fourth row of b is weighted by a.w. A row (0, 0, 0, 1) returns exactly that row, so an
    /// offset for row vectors belongs in M41, M42 and M43, and w = 0 leaves it out.
    /// </summary>
    public static fix4 mul(fix4 a, fix4x4 b) => new(
        a.x * b.M11 + a.y * b.M21 + a.z * b.M31 + a.w * b.M41,
        a.x * b.M12 + a.y * b.M22 + a.z * b.M32 + a.w * b.M42,
        a.x * b.M13 + a.y * b.M23 + a.z * b.M33 + a.w * b.M43,
        a.x * b.M14 + a.y * b.M24 + a.z * b.M34 + a.w * b.M44);

    /// <summary>
    /// Here each component is one row of a taken against the column b. The matrix with rows (1, 2)
    /// and (3, 4) times (1, 2) gives (5, 11), where the row form gives (7, 10), so swapping the
    /// arguments changes the result unless the matrix is symmetric.
    /// </summary>
    public static fix2 mul(fix2x2 a, fix2 b) => new(
        a.M11 * b.x + a.M12 * b.y,
        a.M21 * b.x + a.M22 * b.y);

    public static fix2 mul(fix2x3 a, fix3 b) => new(
        a.M11 * b.x + a.M12 * b.y + a.M13 * b.z,
        a.M21 * b.x + a.M22 * b.y + a.M23 * b.z);

    public static fix3 mul(fix3x2 a, fix2 b) => new(
        a.M11 * b.x + a.M12 * b.y,
        a.M21 * b.x + a.M22 * b.y,
        a.M31 * b.x + a.M32 * b.y);

    public static fix3 mul(fix3x3 a, fix3 b) => new(
        a.M11 * b.x + a.M12 * b.y + a.M13 * b.z,
        a.M21 * b.x + a.M22 * b.y + a.M23 * b.z,
        a.M31 * b.x + a.M32 * b.y + a.M33 * b.z);

    /// <summary>
    /// For a column vector the offset sits in the fourth column: (0, 0, 0, 1) returns M14, M24, M34
    /// and M44.
    /// </summary>
    public static fix4 mul(fix4x4 a, fix4 b) => new(
        a.M11 * b.x + a.M12 * b.y + a.M13 * b.z + a.M14 * b.w,
        a.M21 * b.x + a.M22 * b.y + a.M23 * b.z + a.M24 * b.w,
        a.M31 * b.x + a.M32 * b.y + a.M33 * b.z + a.M34 * b.w,
        a.M41 * b.x + a.M42 * b.y + a.M43 * b.z + a.M44 * b.w);

    /// <summary>
    /// The entries are handed to the constructor row by row: both columns of row 1, then both of
    /// row 2.
    /// </summary>
    public static fix2x2 mul(fix2x2 a, fix2x2 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21,
        a.M11 * b.M12 + a.M12 * b.M22,
        a.M21 * b.M11 + a.M22 * b.M21,
        a.M21 * b.M12 + a.M22 * b.M22);

    public static fix2x3 mul(fix2x2 a, fix2x3 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21,
        a.M11 * b.M12 + a.M12 * b.M22,
        a.M11 * b.M13 + a.M12 * b.M23,
        a.M21 * b.M11 + a.M22 * b.M21,
        a.M21 * b.M12 + a.M22 * b.M22,
        a.M21 * b.M13 + a.M22 * b.M23);

    /// <summary>
    /// The shared size of three is summed away, which leaves two rows from a and two columns from
    /// b.
    /// </summary>
    public static fix2x2 mul(fix2x3 a, fix3x2 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21 + a.M13 * b.M31,
        a.M11 * b.M12 + a.M12 * b.M22 + a.M13 * b.M32,
        a.M21 * b.M11 + a.M22 * b.M21 + a.M23 * b.M31,
        a.M21 * b.M12 + a.M22 * b.M22 + a.M23 * b.M32);

    public static fix2x3 mul(fix2x3 a, fix3x3 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21 + a.M13 * b.M31,
        a.M11 * b.M12 + a.M12 * b.M22 + a.M13 * b.M32,
        a.M11 * b.M13 + a.M12 * b.M23 + a.M13 * b.M33,
        a.M21 * b.M11 + a.M22 * b.M21 + a.M23 * b.M31,
        a.M21 * b.M12 + a.M22 * b.M22 + a.M23 * b.M32,
        a.M21 * b.M13 + a.M22 * b.M23 + a.M23 * b.M33);

    public static fix3x2 mul(fix3x2 a, fix2x2 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21,
        a.M11 * b.M12 + a.M12 * b.M22,
        a.M21 * b.M11 + a.M22 * b.M21,
        a.M21 * b.M12 + a.M22 * b.M22,
        a.M31 * b.M11 + a.M32 * b.M21,
        a.M31 * b.M12 + a.M32 * b.M22);

    /// <summary>
    /// The product passes through only two dimensions, so its three rows depend on each other and
    /// its determinant is zero apart from rounding. Don't expect to invert it.
    /// </summary>
    public static fix3x3 mul(fix3x2 a, fix2x3 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21,
        a.M11 * b.M12 + a.M12 * b.M22,
        a.M11 * b.M13 + a.M12 * b.M23,
        a.M21 * b.M11 + a.M22 * b.M21,
        a.M21 * b.M12 + a.M22 * b.M22,
        a.M21 * b.M13 + a.M22 * b.M23,
        a.M31 * b.M11 + a.M32 * b.M21,
        a.M31 * b.M12 + a.M32 * b.M22,
        a.M31 * b.M13 + a.M32 * b.M23);

    public static fix3x2 mul(fix3x3 a, fix3x2 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21 + a.M13 * b.M31,
        a.M11 * b.M12 + a.M12 * b.M22 + a.M13 * b.M32,
        a.M21 * b.M11 + a.M22 * b.M21 + a.M23 * b.M31,
        a.M21 * b.M12 + a.M22 * b.M22 + a.M23 * b.M32,
        a.M31 * b.M11 + a.M32 * b.M21 + a.M33 * b.M31,
        a.M31 * b.M12 + a.M32 * b.M22 + a.M33 * b.M32);

    /// <summary>
    /// For row vectors, mul(v, mul(a, b)) applies a first and then b, as mul(mul(v, a), b) does.
    /// For column vectors b acts first. The two ways of grouping can differ in the last bits,
    /// because each product is cut to the precision of fix.
    /// </summary>
    public static fix3x3 mul(fix3x3 a, fix3x3 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21 + a.M13 * b.M31,
        a.M11 * b.M12 + a.M12 * b.M22 + a.M13 * b.M32,
        a.M11 * b.M13 + a.M12 * b.M23 + a.M13 * b.M33,
        a.M21 * b.M11 + a.M22 * b.M21 + a.M23 * b.M31,
        a.M21 * b.M12 + a.M22 * b.M22 + a.M23 * b.M32,
        a.M21 * b.M13 + a.M22 * b.M23 + a.M23 * b.M33,
        a.M31 * b.M11 + a.M32 * b.M21 + a.M33 * b.M31,
        a.M31 * b.M12 + a.M32 * b.M22 + a.M33 * b.M32,
        a.M31 * b.M13 + a.M32 * b.M23 + a.M33 * b.M33);

    /// <summary>
    /// These entries are passed column by column: the second argument is row 2, column 1, whereas
    /// the smaller products pass row 1, column 2 there. The order has to agree with the parameters
    /// of the fix4x4 constructor, so don't rearrange it to look like the others.
    /// </summary>
    public static fix4x4 mul(fix4x4 a, fix4x4 b) => new(
        a.M11 * b.M11 + a.M12 * b.M21 + a.M13 * b.M31 + a.M14 * b.M41,
        a.M21 * b.M11 + a.M22 * b.M21 + a.M23 * b.M31 + a.M24 * b.M41,
        a.M31 * b.M11 + a.M32 * b.M21 + a.M33 * b.M31 + a.M34 * b.M41,
        a.M41 * b.M11 + a.M42 * b.M21 + a.M43 * b.M31 + a.M44 * b.M41,
        a.M11 * b.M12 + a.M12 * b.M22 + a.M13 * b.M32 + a.M14 * b.M42,
        a.M21 * b.M12 + a.M22 * b.M22 + a.M23 * b.M32 + a.M24 * b.M42,
        a.M31 * b.M12 + a.M32 * b.M22 + a.M33 * b.M32 + a.M34 * b.M42,
        a.M41 * b.M12 + a.M42 * b.M22 + a.M43 * b.M32 + a.M44 * b.M42,
        a.M11 * b.M13 + a.M12 * b.M23 + a.M13 * b.M33 + a.M14 * b.M43,
        a.M21 * b.M13 + a.M22 * b.M23 + a.M23 * b.M33 + a.M24 * b.M43,
        a.M31 * b.M13 + a.M32 * b.M23 + a.M33 * b.M33 + a.M34 * b.M43,
        a.M41 * b.M13 + a.M42 * b.M23 + a.M43 * b.M33 + a.M44 * b.M43,
        a.M11 * b.M14 + a.M12 * b.M24 + a.M13 * b.M34 + a.M14 * b.M44,
        a.M21 * b.M14 + a.M22 * b.M24 + a.M23 * b.M34 + a.M24 * b.M44,
        a.M31 * b.M14 + a.M32 * b.M24 + a.M33 * b.M34 + a.M34 * b.M44,
        a.M41 * b.M14 + a.M42 * b.M24 + a.M43 * b.M34 + a.M44 * b.M44);

    /// <summary>
    /// The parameter is reused for the result, which leaves the caller's own variable unchanged.
    /// There is no determinant test here, so a matrix without an inverse gets whatever
    /// fix2x2.Invert writes for it.
    /// </summary>
    public static fix2x2 inverse(fix2x2 a)
    {
        fix2x2.Invert(a, out a);
        return a;
    }
}
