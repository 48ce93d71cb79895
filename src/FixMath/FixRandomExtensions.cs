/// <summary>
/// Builds random vectors, directions and shuffles from the scalar draws of a FixRandom, whose state
/// is all that is carried from call to call. A vector costs one draw for each component, a
/// direction in the plane one, a direction in space two. A draw added, dropped or moved here shifts
/// whatever the same generator yields afterwards.
/// </summary>
public static class FixRandomExtensions
{
    // Components are drawn in the order x, y, z, w: constructor arguments are evaluated from the left.
    public static fix2 NextFix2(this FixRandom random) => new(random.NextFix(), random.NextFix());

    public static fix2 NextFix2(this FixRandom random, fix2 max) => new(random.NextFix(max.x), random.NextFix(max.y));

    public static fix2 NextFix2(this FixRandom random, fix2 min, fix2 max) =>
        new(random.NextFix(min.x, max.x), random.NextFix(min.y, max.y));

    public static fix3 NextFix3(this FixRandom random) => new(random.NextFix(), random.NextFix(), random.NextFix());

    public static fix3 NextFix3(this FixRandom random, fix3 max) =>
        new(random.NextFix(max.x), random.NextFix(max.y), random.NextFix(max.z));

    public static fix3 NextFix3(this FixRandom random, fix3 min, fix3 max) =>
        new(random.NextFix(min.x, max.x), random.NextFix(min.y, max.y), random.NextFix(min.z, max.z));

    public static fix4 NextFix4(this FixRandom random) =>
        new(random.NextFix(), random.NextFix(), random.NextFix(), random.NextFix());

    public static fix4 NextFix4(this FixRandom random, fix4 max) =>
        new(random.NextFix(max.x), random.NextFix(max.y), random.NextFix(max.z), random.NextFix(max.w));

    public static fix4 NextFix4(this FixRandom random, fix4 min, fix4 max) =>
        new(random.NextFix(min.x, max.x), random.NextFix(min.y, max.y), random.NextFix(min.z, max.z), random.NextFix(min.w, max.w));

    public static fix2 NextFixVector2Direction(this FixRandom random) =>
        fix2.FromAngle(random.NextFixRatio() * fix.PiTimes2);

    public static fix3 NextFixVector3Direction(this FixRandom random)
    {
        fix theta = random.NextFixRatio() * fix.PiTimes2;
        // The height is drawn evenly from -1 to just below 1, which Acos accepts, and then becomes
        // an angle. An evenly drawn phi would crowd the directions around the poles.
        fix phi = fix.Acos(random.NextFix(-fix.One, fix.One));
        return new(fix.Sin(phi) * fix.Cos(theta), fix.Sin(phi) * fix.Sin(theta), fix.Cos(phi));
    }

    /// <summary>
    /// The span covers the list's own storage, so the list itself is reordered.
    /// </summary>
    public static void Shuffle<T>(this FixRandom random, List<T> list) =>
        Shuffle(random, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list));

    public static void Shuffle<T>(this FixRandom random, T[] array) => Shuffle(random, array.AsSpan());

    // From the back, one draw for each place but the first.
    private static void Shuffle<T>(FixRandom random, Span<T> items)
    {
        for (int count = items.Length; count > 1; count--)
        {
            // The pick may be the last open place itself, whose item then stays. Three items take
            // a pick below 3, then one below 2.
            int pick = random.NextInt(0, count);
            (items[pick], items[count - 1]) = (items[count - 1], items[pick]);
        }
    }
}
