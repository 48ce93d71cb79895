namespace CSCommon.Buff;

/// <summary>Feared units run about: every frame towards another point.</summary>
public class FearHandler
{
    private readonly ObjectPool<FearInfo> _list = new();
    private readonly RoleProxy _roleProxy;
    private readonly MapProxy _mapProxy;

    // The shortest and the longest run.
    private readonly fix2 _fearDistance;

    public FearHandler(RoleProxy roleProxy)
    {
        _roleProxy = roleProxy;
        _mapProxy = roleProxy.RetrieveProxy<MapProxy>();
        MiscConfig.Get(78, out _fearDistance);
    }

    /// <summary>A unit that is afraid already gets the new time, also when it is shorter.</summary>
    public void Add(RoleData role, fix duration)
    {
        FearInfo info = FindFearInfo(role) ?? _list.Add();
        info.Role = role;
        info.Duration = duration;
        if (role.IsStatic)
            Move(role);
    }

    // From the last one on: the random numbers are drawn in that order.
    public void Update(fix deltaTime)
    {
        for (int i = _list.Count - 1; i >= 0; i--)
        {
            FearInfo info = _list[i];
            RoleData role = info.Role;
            info.Duration -= deltaTime;
            if (!role.IsDead && !role.IsStun && role.IsFear && info.Duration > fix.Zero)
            {
                Move(role);
                continue;
            }
            if (!role.IsStatic)
                _roleProxy.StopMove(role, false);
            _list.Remove(info);
        }
    }

    public FearInfo? FindFearInfo(RoleData role)
    {
        for (int i = 0; i < _list.Count; i++)
        {
            if (_list[i].Role == role)
                return _list[i];
        }
        return null;
    }

    public void Move(RoleData role)
    {
        FixRandom random = _roleProxy.Random;
        fix distance = random.NextFix(_fearDistance.x, _fearDistance.y);
        fix angle = random.Random01() * fix.PiTimes2;
        fix3 position = role.Position;
        var point = new fix3(
            position.x + distance * fixMath.cos(angle), position.y, position.z + distance * fixMath.sin(angle));
        point = _mapProxy.Manager.Current.Clamp(point, fix.One);
        if (role.Group is { } group)
            role.Speed = group.Speed;
        _roleProxy.MoveRole(role, point, null);
    }

    public void Clear() => _list.Reset();

    public class FearInfo
    {
        public RoleData Role = null!;

        /// <summary>Seconds left.</summary>
        public fix Duration;
    }
}
