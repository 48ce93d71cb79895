namespace CSCommon.Troops.Data;

/// <summary>
/// Lays a group out around its centre: heroes and the beast in one or two rows in front, followers in rows behind.
/// Rows are placed from a front point backwards; a unit's width counts along its facing, its height across it.
/// </summary>
public static partial class MakeFormation
{
    // Followers of this height fill a row; higher ones leave it shorter. The single-precision 1.2.
    private static readonly fix StandardHeight = fix.FromRaw(5153960960);

    public static void UpdateFollowerFormation(
        List<RoleData> followers, FormationData formation, fix2 topPoint, fix2 forward, fix offsetH)
    {
        fix2 left = LeftOf(forward);
        fix limit = formation.ColCount * (StandardHeight + formation.ColSpace);
        fix depth = offsetH + formation.FirstRowDistance;
        for (int start = 0; start < followers.Count;)
        {
            int end = start;
            fix breadth = fix.Zero;
            fix halfWidth = fix.Zero;
            do
            {
                ModelData model = followers[end].Model;
                breadth += model.Height + formation.ColSpace;
                halfWidth = fixMath.max(halfWidth, model.HalfWidth);
                end++;
            }
            while (end < followers.Count && breadth < limit && end - start < formation.ColCount);

            depth += halfWidth;
            if (start > 0)
                depth += formation.RowSpace;
            fix half = (breadth - (followers[end - 1].Model.HalfHeight + formation.ColSpace + followers[start].Model.HalfHeight))
                * fix.Half;
            fix2 point = topPoint + left * half - forward * depth;
            Place(followers[start], point);
            for (int i = start + 1; i < end; i++)
            {
                point -= left * (followers[i - 1].Model.HalfHeight + followers[i].Model.HalfHeight + formation.ColSpace);
                Place(followers[i], point);
            }
            depth += halfWidth;
            start = end;
        }

        static void Place(RoleData follower, fix2 point) => follower.LocalPosition = new fix3(point.x, fix.Zero, point.y);
    }

    private static fix2 LeftOf(fix2 forward) => new(-forward.y, forward.x);
}
