namespace CSCommon.ClanGuardian;

public class MoveByWayPoints
{
    public class MovementInfo
    {
        public fix3[]? WayPoints;

        /// <summary>The way point at which the group itself is.</summary>
        public int WayPointIndex;
    }
}
