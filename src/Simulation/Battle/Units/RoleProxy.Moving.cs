namespace CSCommon.Role;

public partial class RoleProxy
{
    private const int FollowerSpeedRow = 36;
    private const int LeaderSpeedRow = 99;
    private const int SpeedCount = 10;

    private static readonly fix UsualSpeed = 4;

    private fix[]? _followerSpeed;
    private fix[]? _leaderSpeed;

    public void StopMove(RoleData role, bool noPlayAnima)
    {
        if (_stuckDetectionDict.TryGetValue(role.Id, out StuckDetectionData? stuck))
            stuck.Stop();
        role.StopMove(_motion, noPlayAnima);
        MEventType.StopRoleClassParam.TargetRoleData = role;
        MEventType.StopRoleClassParam.NoPlayAnima = noPlayAnima;
        DispatchEvent(MEventType.StopRole, MEventType.StopRoleClassParam);
    }

    /// <summary>Ends the movement without telling the views.</summary>
    public void StopMotion(RoleData role) => _motion.Stop(role);

    public void MoveRole(RoleData role, fix radians) =>
        MoveInDirection(role, radians, new fix3(fix.FastCos(radians), fix.Zero, fix.FastSin(radians)));

    public void MoveRoleByDirection(RoleData role, fix3 direction) =>
        MoveInDirection(role, fix.Atan2(direction.z, direction.x), direction);

    /// <summary>Moves to a point, or to the edge of the map on the way there.</summary>
    public void MoveRole(RoleData role, fix3 destination, Action<bool, IMovable>? moveEnd)
    {
        MapData? map = _map.Manager.Current;
        fix3 point = map?.Clamp(destination, role.Radius) ?? destination;
        DispatchEvent(MEventType.MoveRole, role.Move(_motion, point, moveEnd));
    }

    /// <summary>The speed that the unit's career and its group allow.</summary>
    public fix GetSpeed(RoleData role)
    {
        fix[]? speeds = role.IsLeader ? _leaderSpeed : _followerSpeed;
        int slot = CareerSlot(role.Career);
        if (speeds is not { Length: SpeedCount } || slot < 0)
            return UsualSpeed;
        fix scale = role.Group?.SpeedScale ?? fix.One;
        if (scale < fix.Zero)
            return fix.Zero;
        return speeds[_stage.AutoFight ? 2 * slot : slot] * scale;
    }

    private static int CareerSlot(CareerData.CareerEnum career) => career switch
    {
        CareerData.CareerEnum.Infantry => 0,
        CareerData.CareerEnum.Cavalry => 1,
        CareerData.CareerEnum.Archer => 2,
        CareerData.CareerEnum.Warlock => 3,
        CareerData.CareerEnum.Puppet => 4,
        _ => -1,
    };

    private void MoveInDirection(RoleData role, fix radians, fix3 direction) =>
        DispatchEvent(MEventType.MoveRole, role.Move(_motion, radians, direction));

    private void ReadSpeeds()
    {
        MiscConfig.Get(FollowerSpeedRow, out _followerSpeed);
        MiscConfig.Get(LeaderSpeedRow, out _leaderSpeed);
    }
}
