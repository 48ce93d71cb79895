using System.Runtime.CompilerServices;

namespace CSCommon.Motion;

/// <summary>
/// Pushes units out of obstacles and, in a fight, apart. Which pairs are taken and in which order is part of the
/// rules: every push changes the next one.
/// </summary>
public partial class CollisionHandler
{
    /// <summary>A process-wide switch for developers.</summary>
    public static bool Enabled = true;

    private readonly GroupAdapterProxy _groupAdapterProxy;
    private readonly RoleProxy _roleProxy;
    private readonly StageProxy _stageProxy;
    private readonly StaticColliderHandler _staticCollider;
    private readonly RoleManager _roleManager;
    private readonly List<RoleData> _roleListA = [];

    private readonly NearBodies _near = new();
    private Body[] _bodies = [];
    private int _bodyCount;

    /// <summary>The battle's time as this handler counts it.</summary>
    private fix _currentTime;

    public CollisionHandler(Proxy proxy, StaticColliderHandler staticCollider)
    {
        _groupAdapterProxy = proxy.RetrieveProxy<GroupAdapterProxy>();
        _roleProxy = proxy.RetrieveProxy<RoleProxy>();
        _roleManager = _roleProxy.Manager;
        _stageProxy = proxy.RetrieveProxy<StageProxy>();
        _staticCollider = staticCollider;
    }

    /// <summary>The shapes of obstacles as design tables number them.</summary>
    public enum Shape
    {
        None = 0,
        Circle = 1,
        Box = 2,
        RotatedBox = 3,
    }

    /// <summary>A living unit in a crowd: what its collisions ask for again and again, and where they have pushed it.</summary>
    private struct Body
    {
        public readonly RoleData Role;
        public readonly bool IsStatic;
        public readonly bool CanYield;
        public bool IsAnnounced;
        public fix Radius;
        public fix3 Foot;
        private readonly fix _halfHeight;
        private fix3 _position;
        private bool _isPushed;

        public Body(RoleData role)
        {
            Role = role;
            IsStatic = role.IsStatic;
            CanYield = !role.IsMainLeader && role.Speed != fix.Zero;
            Radius = role.Model.ColliderRadius;
            _halfHeight = role.Model.HalfHeight;
            _position = role.Position;
            FindFoot();
        }

        /// <summary>Units collide where they stand, not in the middle of their picture.</summary>
        public void FindFoot() => Foot = new fix3(_position.x, _position.y, _position.z - _halfHeight);

        public void Push(fix3 movement, bool isAnnounced)
        {
            fix3 before = _position;
            _position = fix3.FastAdd(before, movement);
            FindFoot();
            _isPushed = true;
            IsAnnounced |= isAnnounced;
            // Who enters a cell of the grid first is found first there, so the grid hears of it at once.
            if (((before.x.RawValue ^ _position.x.RawValue) | (before.z.RawValue ^ _position.z.RawValue)) >> 32 != 0)
                Settle();
        }

        /// <summary>Tells the unit where it is now.</summary>
        public void Settle()
        {
            if (_isPushed)
                Role.Position = _position;
            _isPushed = false;
        }

        public void ReadPosition() => _position = Role.Position;
    }

    public void Clear()
    {
        Array.Clear(_bodies);
        _roleListA.Clear();
        ClearTowerDefence();
        _currentTime = fix.Zero;
    }

    public void Update(fix dt)
    {
        if (!Enabled)
            return;
        Profiler.BeginSample("CollisionHandler.Update");
        _currentTime += dt;
        if (_stageProxy.IsTowerDefence)
            TowerDefenceColide(dt);
        else
            CollideGroups(_groupAdapterProxy.Manager.GroupList);
        Profiler.EndSample();
    }

    private void CollideGroups(List<GroupData> groups)
    {
        foreach (GroupData group in groups)
            group.IsCollisionWithOtherTroop = false;

        for (int i = 0; i < groups.Count; i++)
        {
            GroupData group = groups[i];
            if (group.IsDead)
                continue;
            CollideWithStaticColliderOld(group);
            if (group.IsAttacking)
                CollideOld(group.Followers);
            for (int j = i + 1; j < groups.Count; j++)
                FlagTouchingTroops(group, groups[j]);
        }
    }

    // The earlier group counts with its pick-up radius, the later one with its hurt radius.
    private static void FlagTouchingTroops(GroupData group, GroupData other)
    {
        if (other.IsDead || !other.IsAttacking)
            return;
        fix distanceSquared = fix3.FastSub(group.Position, other.Position).fastLengthSquared;
        fix reach = fix.FastAdd(group.PickUpRadius, other.PickUpRadius);
        if (distanceSquared > fix.FastMul(reach, reach))
            return;
        if (group.Type != GroupData.TypeEnum.Troop || other.Type != GroupData.TypeEnum.Troop)
            return;
        fix touch = group.PickUpRadius + other.HurtRadius;
        if (distanceSquared < fix.FastMul(touch, touch))
            group.IsCollisionWithOtherTroop = other.IsCollisionWithOtherTroop = true;
    }

    public void CollideWithStaticColliderOld(GroupData group)
    {
        List<ICollider>? colliders = _staticCollider.QueryColliders(group.Position, group.PickUpRadius);
        if (colliders == null || colliders.Count == 0)
            return;

        Profiler.BeginSample("CollideWithStaticCollider");
        _roleListA.Clear();
        _roleListA.AddRange(group.Leaders);
        _roleListA.AddRange(group.Followers);
        foreach (ICollider collider in colliders)
        {
            foreach (RoleData role in _roleListA)
            {
                if (role.IsDead || role.IgnoreMapLimit || !CollisionWith(role, collider, role.Position, out fix3 push))
                    continue;
                role.Position += push;
                _roleProxy.DispatchEvent(MEventType.SyncRolePositionAndRotationLerp, role);
            }
        }
        Profiler.EndSample();
    }

    /// <summary>Pushes a unit of the local player's camp out of obstacles.</summary>
    public void CollideWithStaticCollider(RoleData roleData)
    {
        if (roleData.Group!.Camp != _myCamp)
            return;
        List<ICollider>? colliders = _staticCollider.QueryColliders(roleData.Position, roleData.Radius);
        if (colliders == null || colliders.Count == 0)
            return;

        Profiler.BeginSample("CollideWithStaticCollider");
        roleData.Position = PushOut(roleData.Position, roleData, colliders);
        _roleProxy.DispatchEvent(MEventType.SyncRolePositionAndRotationLerp, roleData);
        Profiler.EndSample();
    }

    /// <summary>Corrects the place where a view draws a unit; the battle stays as it is.</summary>
    public fix3 CollideWithStaticColliderClient(fix3 position, RoleData roleData)
    {
        List<ICollider>? colliders = _staticCollider.QueryColliders(position, roleData.Radius);
        return colliders == null ? position : PushOut(position, roleData, colliders);
    }

    private static fix3 PushOut(fix3 position, RoleData role, List<ICollider> colliders)
    {
        if (role.IsDead || role.IgnoreMapLimit)
            return position;
        foreach (ICollider collider in colliders)
        {
            if (CollisionWith(role, collider, position, out fix3 push))
                position += push;
        }
        return position;
    }

    public void CollideOld(List<RoleData> list)
    {
        Profiler.BeginSample("CollisionHandler.Collide");
        ReadBodies(list);
        for (int i = 0; i < _bodyCount; i++)
        {
            ref Body a = ref _bodies[i];
            _near.Seek(a.Foot, i);
            for (int j = _near.Next(i + 1); j < _bodyCount; j = _near.Next(j + 1))
            {
                ref Body b = ref _bodies[j];
                fix3 before = b.Foot;
                if (!Collide(ref a, ref b))
                    continue;
                _near.Move(j, before, b.Foot);
                if (_near.IsElsewhere(a.Foot))
                    _near.Seek(a.Foot, j);
            }
            // All that could push it have.
            Settle(ref a);
        }
        Profiler.EndSample();
    }

    private void ReadBodies(List<RoleData> list)
    {
        if (_bodies.Length < list.Count)
            _bodies = new Body[2 * list.Count];
        _bodyCount = 0;
        fix widest = fix.Zero;
        foreach (RoleData role in list)
        {
            if (role.IsDead)
                continue;
            ref Body body = ref _bodies[_bodyCount++];
            body = new Body(role);
            widest = fixMath.max(widest, body.Radius);
        }
        _near.Reset(_bodyCount, fix.FastAdd(widest, widest));
        for (int i = 0; i < _bodyCount; i++)
            _near.Toggle(i, _bodies[i].Foot);
    }

    public void CollideOldNext(RoleData roleA, ref fix3 positionA, fix radiusA, RoleData roleB)
    {
        Body a = new(roleA) { Foot = positionA, Radius = radiusA }, b = new(roleB);
        Collide(ref a, ref b);
        Settle(ref a);
        Settle(ref b);
        positionA = a.Foot;
    }

    /// <returns>Whether the two touched.</returns>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private bool Collide(ref Body a, ref Body b)
    {
        fix3 way = fix3.FastSub(b.Foot, a.Foot);
        fix reach = fix.FastAdd(a.Radius, b.Radius);
        fix distanceSquared = way.fastLengthSquared;
        if (distanceSquared > fix.FastMul(reach, reach))
            return false;
        PushApart(ref a, ref b, way, distanceSquared, reach);
        return true;
    }

    private void PushApart(ref Body a, ref Body b, fix3 way, fix distanceSquared, fix reach)
    {
        fix distance = fixMath.sqrt(distanceSquared);
        fix3 direction = way.Normalize(distance);
        fix overlap = fix.FastSub(reach, distance);
        if (_stageProxy.AutoFight)
            overlap = fixMath.min(overlap, MathUtils.ZeroOne);

        if (a.IsStatic == b.IsStatic)
        {
            // Two standing units give way only if they can; two walking ones always do.
            bool standing = a.IsStatic;
            fix3 half = fix3.FastMul(direction, fix.FastMul(overlap, fix.Half));
            if (!standing || a.CanYield)
                a.Push(-half, standing);
            if (!standing || b.CanYield)
                b.Push(half, standing);
        }
        else if (a.IsStatic)
        {
            // The others still meet it where it stood.
            if (a.CanYield)
                Separate(ref a, (-direction) * overlap);
            else
                b.Push(fix3.FastMul(direction, overlap), false);
        }
        else if (b.CanYield)
        {
            Separate(ref b, direction * overlap);
            b.FindFoot();
        }
        else
        {
            a.Push(fix3.FastMul(-direction, overlap), false);
        }
    }

    private void Settle(ref Body body)
    {
        body.Settle();
        if (body.IsAnnounced)
            _roleProxy.DispatchEvent(MEventType.SyncRolePositionAndRotation, body.Role);
    }

    private void Separate(ref Body body, fix3 movement)
    {
        body.Settle();
        SeparateCollider(body.Role, movement);
        body.ReadPosition();
    }

    public void SeparateCollider(RoleData role, fix3 movement)
    {
        role.Position += movement;
        _roleProxy.DispatchEvent(MEventType.SyncRolePositionAndRotation, role);
    }

    /// <summary>Whether a circle meets an obstacle.</summary>
    public bool IsCollision(fix3 point, fix radius)
    {
        List<ICollider>? colliders = _staticCollider.QueryColliders(point, radius);
        if (colliders == null)
            return false;
        foreach (ICollider collider in colliders)
        {
            if (collider.DisabledCollision)
                continue;
            bool hit = collider switch
            {
                BoxCollider box => CollisionWithBox(point, radius, box),
                CircleCollider circle => CollisionWithCircle(point, radius, circle),
                _ => false,
            };
            if (hit)
                return true;
        }
        return false;
    }
}
