/// <summary>
/// A rotation. Nothing keeps its length at one. The order of each sum is part of the definition, because every
/// client must reach the same bits.
/// </summary>
public struct fixQuaternion : IEquatable<fixQuaternion>
{
    /// <summary>
    /// x, y and z hold the axis scaled by the sine of half the angle, and w the cosine of half the
    /// angle. A default value has zero in all four, which is no rotation and not the same as
    /// Identity.
    /// </summary>
    public fix x;
    public fix y;
    public fix z;
    public fix w;

    public fixQuaternion(fix x, fix y, fix z, fix w)
    {
        this.x = x;
        this.y = y;
        this.z = z;
        this.w = w;
    }

    public static fixQuaternion Identity => new(F64.C0, F64.C0, F64.C0, F64.C1);

    public readonly fix lengthSquared => x * x + y * y + z * z + w * w;

    public readonly fix length => fix.Sqrt(lengthSquared);

    public static void Add(fixQuaternion a, fixQuaternion b, out fixQuaternion result) =>
        result = new(a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w);

    /// <summary>Turns by b first, then by a.</summary>
    public static void Multiply(fixQuaternion a, fixQuaternion b, out fixQuaternion result) => result = new(
        a.x * b.w + b.x * a.w + a.y * b.z - a.z * b.y,
        a.y * b.w + b.y * a.w + a.z * b.x - a.x * b.z,
        a.z * b.w + b.z * a.w + a.x * b.y - a.y * b.x,
        a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z);

    public static void Multiply(fixQuaternion q, fix scale, out fixQuaternion result) =>
        result = new(q.x * scale, q.y * scale, q.z * scale, q.w * scale);

    /// <summary>Turns by a first, then by b.</summary>
    public static void Concatenate(fixQuaternion a, fixQuaternion b, out fixQuaternion result) => result = new(
        a.w * b.x + a.x * b.w + a.z * b.y - a.y * b.z,
        a.w * b.y + a.y * b.w + a.x * b.z - a.z * b.x,
        a.w * b.z + a.z * b.w + a.y * b.x - a.x * b.y,
        a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z);

    /// <summary>
    /// The argument order is the order of turning, so Concatenate(a, b) is the same rotation as b *
    /// a.
    /// </summary>
    public static fixQuaternion Concatenate(fixQuaternion a, fixQuaternion b)
    {
        Concatenate(a, b, out fixQuaternion result);
        return result;
    }

    /// <summary>
    /// The right operand turns first, as in Multiply. Exchanging this for Concatenate without
    /// swapping the operands reverses the order of the turns.
    /// </summary>
    public static fixQuaternion operator *(fixQuaternion a, fixQuaternion b)
    {
        Multiply(a, b, out fixQuaternion result);
        return result;
    }

    /// <summary>
    /// The negated quaternion describes the same rotation, since Transform uses only products of
    /// two components, but the equality operator treats the two as different.
    /// </summary>
    public static fixQuaternion Negate(fixQuaternion q) => new(-q.x, -q.y, -q.z, -q.w);

    public static void Negate(fixQuaternion a, out fixQuaternion b) => b = Negate(a);

    public static fixQuaternion operator -(fixQuaternion q) => Negate(q);

    /// <summary>
    /// Turning the axis round undoes the rotation when the length is one, without any division.
    /// </summary>
    public static fixQuaternion Conjugate(fixQuaternion quaternion) =>
        new(-quaternion.x, -quaternion.y, -quaternion.z, quaternion.w);

    public static void Conjugate(fixQuaternion quaternion, out fixQuaternion result) => result = Conjugate(quaternion);

    /// <summary>Multiplied by the squared length, not divided: true for unit length only, and so on every client.</summary>
    public static fixQuaternion Inverse(fixQuaternion quaternion)
    {
        Multiply(Conjugate(quaternion), quaternion.lengthSquared, out fixQuaternion result);
        return result;
    }

    public static void Inverse(fixQuaternion quaternion, out fixQuaternion result) => result = Inverse(quaternion);

    /// <summary>
    /// Changes the value in place. Called on a readonly field or on a value returned by a property,
    /// it would change only a copy.
    /// </summary>
    public void Normalize() => this = Normalize(this);

    public static fixQuaternion Normalize(fixQuaternion quaternion)
    {
        // The length is not tested, so a quaternion of zeros divides by zero.
        Multiply(quaternion, F64.C1 / quaternion.length, out fixQuaternion result);
        return result;
    }

    public static void Normalize(fixQuaternion quaternion, out fixQuaternion toReturn) => toReturn = Normalize(quaternion);

    /// <summary>Along the shorter arc; amounts outside 0 to 1 go on along it.</summary>
    public static fixQuaternion Slerp(fixQuaternion start, fixQuaternion end, fix interpolationAmount)
    {
        fix cosHalfTheta = start.w * end.w + start.x * end.x + start.y * end.y + start.z * end.z;
        // A negative cosine means that the other sign of end, which is the same rotation, lies
        // nearer. Without the change the blend would take the long way round.
        if (cosHalfTheta < F64.C0)
        {
            end = Negate(end);
            cosHalfTheta = -cosHalfTheta;
        }
        // For nearly equal rotations the sine below approaches zero and could not be divided by.
        // start is returned whatever the amount, even for an amount of one. The test also keeps a
        // cosine rounded above one out of Acos and the root.
        if (cosHalfTheta >= F64.C1m1em12)
            return start;

        fix halfTheta = fix.Acos(cosHalfTheta);
        fix sinHalfTheta = fix.Sqrt(F64.C1 - cosHalfTheta * cosHalfTheta);
        // The weights follow the arc. For rotations 90 degrees apart the half angle is 45 degrees,
        // and at an amount of 0.5 both weights are sin 22.5 / sin 45, about 0.541. The result is
        // not normalized again, so inputs of unit length are expected.
        fix a = fix.Sin((F64.C1 - interpolationAmount) * halfTheta) / sinHalfTheta;
        fix b = fix.Sin(interpolationAmount * halfTheta) / sinHalfTheta;
        return new(start.x * a + end.x * b, start.y * a + end.y * b, start.z * a + end.z * b, start.w * a + end.w * b);
    }

    public static void Slerp(fixQuaternion start, fixQuaternion end, fix interpolationAmount, out fixQuaternion result) =>
        result = Slerp(start, end, interpolationAmount);

    /// <summary>
    /// Expects a pure rotation without scale, laid out for row vectors, so that mul(v, r) and
    /// Transform(v, q) agree. Each branch finds one component from a root and the others by
    /// dividing by it; the branches exist so that this divisor stays well away from zero.
    /// </summary>
    public static fixQuaternion CreateFromRotationMatrix(fix3x3 r)
    {
        // For a unit quaternion the trace is 4 * w * w - 1, so a trace of zero or more means that
        // w is at least one half in size. s is then 4 * w: for the identity the trace is 3, s is 4
        // and w is 0.25 * 4 = 1.
        fix trace = r.M11 + r.M22 + r.M33;
        if (trace >= F64.C0)
        {
            fix s = fix.Sqrt(trace + F64.C1) * F64.C2;
            fix k = F64.C1 / s;
            return new((r.M23 - r.M32) * k, (r.M31 - r.M13) * k, (r.M12 - r.M21) * k, F64.C0p25 * s);
        }
        // The largest diagonal entry marks the largest of x, y and z. A half turn about x has the
        // diagonal (1, -1, -1), so s is 2 * sqrt(4) = 4 and x is 1.
        if (r.M11 > r.M22 && r.M11 > r.M33)
        {
            fix s = fix.Sqrt(F64.C1 + r.M11 - r.M22 - r.M33) * F64.C2;
            fix k = F64.C1 / s;
            return new(F64.C0p25 * s, (r.M21 + r.M12) * k, (r.M31 + r.M13) * k, (r.M23 - r.M32) * k);
        }
        // Equal leading entries M11 and M22 also arrive here and use y, which is then as large as
        // x.
        if (r.M22 > r.M33)
        {
            fix s = fix.Sqrt(F64.C1 + r.M22 - r.M11 - r.M33) * F64.C2;
            fix k = F64.C1 / s;
            return new((r.M21 + r.M12) * k, F64.C0p25 * s, (r.M32 + r.M23) * k, (r.M31 - r.M13) * k);
        }
        else
        {
            fix s = fix.Sqrt(F64.C1 + r.M33 - r.M11 - r.M22) * F64.C2;
            fix k = F64.C1 / s;
            return new((r.M31 + r.M13) * k, (r.M32 + r.M23) * k, F64.C0p25 * s, (r.M12 - r.M21) * k);
        }
    }

    public static void CreateFromRotationMatrix(fix3x3 r, out fixQuaternion q) => q = CreateFromRotationMatrix(r);

    public static fixQuaternion CreateFromRotationMatrix(fix4x4 r)
    {
        fix3x3.CreateFromMatrix(r, out fix3x3 rotation);
        return CreateFromRotationMatrix(rotation);
    }

    public static void CreateFromRotationMatrix(fix4x4 r, out fixQuaternion q) => q = CreateFromRotationMatrix(r);

    /// <summary>The axis is taken as it is, whatever its length.</summary>
    public static fixQuaternion CreateFromAxisAngle(fix3 axis, fix angle)
    {
        // The quaternion acts on both sides of a vector, so it carries half the angle. A turn of
        // 90 degrees about y gives about (0, 0.7071, 0, 0.7071).
        fix halfAngle = angle * F64.C0p5;
        fix s = fix.Sin(halfAngle);
        return new(axis.x * s, axis.y * s, axis.z * s, fix.Cos(halfAngle));
    }

    public static void CreateFromAxisAngle(fix3 axis, fix angle, out fixQuaternion q) => q = CreateFromAxisAngle(axis, angle);

    /// <summary>Roll about z first, then pitch about x, then yaw about y.</summary>
    public static fixQuaternion FromEuler(fix yaw, fix pitch, fix roll)
    {
        fixMath.sincos(roll * F64.C0p5, out fix sr, out fix cr);
        fixMath.sincos(pitch * F64.C0p5, out fix sp, out fix cp);
        fixMath.sincos(yaw * F64.C0p5, out fix sy, out fix cy);
        // Each of these products is used in two components. Computing them first also fixes how
        // the factors are grouped, and regrouping could change the last bits.
        fix cycp = cy * cp;
        fix cysp = cy * sp;
        fix sycp = sy * cp;
        fix sysp = sy * sp;
        return new(cysp * cr + sycp * sr, sycp * cr - cysp * sr, cycp * sr - sysp * cr, cycp * cr + sysp * sr);
    }

    public static void FromEuler(fix yaw, fix pitch, fix roll, out fixQuaternion q) => q = FromEuler(yaw, pitch, roll);

    /// <summary>
    /// The components are read as yaw, pitch and roll, so euler.x turns about the y axis and
    /// euler.y about the x axis.
    /// </summary>
    public static fixQuaternion FromEuler(fix3 euler) => FromEuler(euler.x, euler.y, euler.z);

    /// <summary>
    /// Both vectors must have unit length. The cross product and one plus the dot product form a
    /// quaternion along the wanted half angle but of the wrong length, which spares any angle
    /// function. From (1, 0, 0) to (0, 0, 1) this is (0, -1, 0, 1), normalized to about (0,
    /// -0.7071, 0, 0.7071).
    /// </summary>
    public static void GetQuaternionBetweenNormalizedVectors(fix3 v1, fix3 v2, out fixQuaternion q)
    {
        fix dot = fix3.Dot(v1, v2);
        // For nearly opposite vectors the cross product and dot + 1 both approach zero, leaving
        // nothing to normalize, so an axis has to be chosen instead.
        if (dot < F64.Cm0p9999)
        {
            q = HalfTurnAcross(v1);
        }
        else
        {
            fix3 axis = fix3.Cross(v1, v2);
            q = new(axis.x, axis.y, axis.z, dot + F64.C1);
        }
        // Needed by both branches, since neither builds a quaternion of unit length.
        q.Normalize();
    }

    /// <summary>
    /// Returns a half turn (w = 0) about an axis at right angles to v. The axis leaves out the
    /// smallest component and swaps the other two with one sign changed, so it cannot vanish unless
    /// v does. For (0.6, 0, 0.8) it is (-0.8, 0, 0.6), whose dot product with v is zero. The caller
    /// normalizes it.
    /// </summary>
    private static fixQuaternion HalfTurnAcross(fix3 v)
    {
        fix3 size = fix3.Abs(v);
        if (size.x < size.y && size.x < size.z)
            return new(F64.C0, -v.z, v.y, F64.C0);
        return size.y < size.z ? new(-v.z, F64.C0, v.x, F64.C0) : new(-v.y, v.x, F64.C0, F64.C0);
    }

    /// <summary>
    /// Undoes start and then applies end, so Concatenate(start, relative) gives end again. The
    /// conjugate stands for the inverse, which requires start to have unit length.
    /// </summary>
    public static void GetRelativeRotation(fixQuaternion start, fixQuaternion end, out fixQuaternion relative) =>
        relative = Concatenate(Conjugate(start), end);

    /// <summary>
    /// Applies the rotation and then undoes the basis, so Concatenate(localRotation, targetBasis)
    /// returns the rotation, given a basis of unit length.
    /// </summary>
    public static void GetLocalRotation(fixQuaternion rotation, fixQuaternion targetBasis, out fixQuaternion localRotation) =>
        localRotation = Concatenate(rotation, Conjugate(targetBasis));

    public static fix GetAngleFromQuaternion(fixQuaternion q)
    {
        // Dropping the sign of w picks the shorter of the two equal descriptions, so the angle
        // lies between 0 and pi. A w rounded above one would be outside the range of Acos and is
        // read as no turn.
        fix w = fix.Abs(q.w);
        return w > F64.C1 ? F64.C0 : F64.C2 * fix.Acos(w);
    }

    /// <summary>The axis is measured on the ground, so a turn about y alone reads as no turn.</summary>
    public static void GetAxisAngleFromQuaternion(fixQuaternion q, out fix3 axis, out fix angle)
    {
        // Brings w to zero or above, which keeps the angle at pi or less. A half turn, with w = 0,
        // has its axis reversed but stays the same rotation.
        if (q.w <= F64.C0)
            q = Negate(q);
        axis = new(q.x, q.y, q.z);
        fix squared = axis.lengthSquared;
        if (squared <= fix.Epsilon)
        {
            axis = fix3.up;
            angle = F64.C0;
            return;
        }
        // Divided by the length on the ground, so an axis with a y part comes out longer than one
        // in full space.
        axis /= fix.Sqrt(squared);
        angle = F64.C2 * fix.Acos(fixMath.Clamp(q.w, -F64.C1, F64.C1));
    }

    /// <summary>
    /// For a turn about x alone the two arguments are the sine and cosine of the full angle, so the
    /// result is that angle in radians, with its sign.
    /// </summary>
    public static fix EulerX(fixQuaternion q) =>
        fix.Atan2(F64.C2 * (q.w * q.x + q.y * q.z), F64.C1 - F64.C2 * (q.x * q.x + q.y * q.y));

    public static fix EulerZ(fixQuaternion q) =>
        fix.Atan2(F64.C2 * (q.w * q.z + q.x * q.y), F64.C1 - F64.C2 * (q.y * q.y + q.z * q.z));

    /// <summary>
    /// Equals a row vector times the rotation matrix, with the doubled products as its entries. The
    /// quaternion must have unit length, or the result is distorted; v may have any length. A turn
    /// of 90 degrees about y makes yy and wy one, so (1, 0, 0) becomes (0, 0, -1).
    /// </summary>
    public static fix3 Transform(fix3 v, fixQuaternion rotation)
    {
        fix x2 = rotation.x + rotation.x;
        fix y2 = rotation.y + rotation.y;
        fix z2 = rotation.z + rotation.z;
        fix xx = rotation.x * x2;
        fix xy = rotation.x * y2;
        fix xz = rotation.x * z2;
        fix yy = rotation.y * y2;
        fix yz = rotation.y * z2;
        fix zz = rotation.z * z2;
        fix wx = rotation.w * x2;
        fix wy = rotation.w * y2;
        fix wz = rotation.w * z2;
        return new(
            v.x * (F64.C1 - yy - zz) + v.y * (xy - wz) + v.z * (xz + wy),
            v.x * (xy + wz) + v.y * (F64.C1 - xx - zz) + v.z * (yz - wx),
            v.x * (xz - wy) + v.y * (yz + wx) + v.z * (F64.C1 - xx - yy));
    }

    public static void Transform(fix3 v, fixQuaternion rotation, out fix3 result) => result = Transform(v, rotation);

    /// <summary>
    /// Rotates a vector of length x along the x axis, by the general path with the other two
    /// components zero.
    /// </summary>
    public static void TransformX(fix x, fixQuaternion rotation, out fix3 result) =>
        result = Transform(new(x, F64.C0, F64.C0), rotation);

    public static void TransformY(fix y, fixQuaternion rotation, out fix3 result) =>
        result = Transform(new(F64.C0, y, F64.C0), rotation);

    public static void TransformZ(fix z, fixQuaternion rotation, out fix3 result) =>
        result = Transform(new(F64.C0, F64.C0, z), rotation);

    /// <summary>
    /// Compares exact values without tolerance, so q and -q are unequal although they turn alike,
    /// and so are results that differ in the last bit.
    /// </summary>
    public static bool operator ==(fixQuaternion a, fixQuaternion b) => a.x == b.x && a.y == b.y && a.z == b.z && a.w == b.w;
    public static bool operator !=(fixQuaternion a, fixQuaternion b) => !(a == b);

    public override readonly bool Equals(object? obj) => obj is fixQuaternion other && Equals(other);

    /// <summary>
    /// Equal quaternions hash alike. The sum ignores order, so swapped components collide. The
    /// fields can be changed, and changing them while the value is a key would change its hash.
    /// </summary>
    public override readonly int GetHashCode() =>
        x.GetHashCode() + y.GetHashCode() + z.GetHashCode() + w.GetHashCode();

    public override readonly string ToString() => $"{{ X: {x}, Y: {y}, Z: {z}, W: {w}}}";

    public readonly bool Equals(fixQuaternion other) => this == other;
}
