using System.Runtime.InteropServices;

namespace CSCommon.Motion;

// Tower defence has crowds of single units on narrow lanes. They are pushed apart unit by unit, with some chance in
// the direction, so that a crowd does not lock; a pair that stays locked loses one unit to the ignored ones.
public partial class CollisionHandler
{
    private const int CellKeyFactor = 10000;
    private const int NeighborCells = 9;
    private const int _maxCollisionsPerFrame = 2000;

    private static readonly fix _cellSize = 3;
    private static readonly fix _stuckThreshold = fix.One;
    private static readonly fix _ignoreCollisionDuration = fix.One;
    private static readonly fix CollisionMemory = 10;
    private static readonly fix DefaultColliderRadius = fix.Half;
    private static readonly fix TouchGap = fix.FromRaw(42949672);
    private static readonly fix MaxPush = fix.FromRaw(6442450944);
    private static readonly fix JitterRange = 6;
    private static readonly fix Jitter = fix.FromRaw(3435973836);
    private static readonly fix StuckJitter = fix.FromRaw(6442450944);
    private static readonly fix PushFactor = fix.FromRaw(5153960755);
    private static readonly fix StuckPushFactor = 2;

    private readonly List<RoleData> _roleValues = new(128);
    private readonly Dictionary<int, List<RoleData>> _spatialGrid = new(256);
    private readonly List<RoleData>?[] _tempNeighborCells = new List<RoleData>?[NeighborCells];
    private readonly Dictionary<(uint, uint), Overlap> _stuckTimeTracker = [];

    /// <summary>Units that take no part, with the time since when.</summary>
    private readonly Dictionary<uint, fix> _temporarilyIgnoredUnits = [];

    private readonly List<uint> _tempDisableList = new(16);
    private readonly Dictionary<uint, fix> _lastCollisionTime = [];
    private Comparison<RoleData>? _byLastCollision;
    private int _currentFrameCollisions;
    private int _myCamp;

    /// <summary>How long a pair has overlapped, and when that was last seen.</summary>
    private struct Overlap
    {
        public fix Time;
        public fix Seen;
    }

    private void ClearTowerDefence()
    {
        _roleValues.Clear();
        _spatialGrid.Clear();
        Array.Clear(_tempNeighborCells);
        _stuckTimeTracker.Clear();
        _temporarilyIgnoredUnits.Clear();
        _tempDisableList.Clear();
        _lastCollisionTime.Clear();
        _currentFrameCollisions = 0;
    }

    internal void TowerDefenceColide(fix dt)
    {
        _myCamp = MyCamp();
        if (_roleManager.RoleDic.Count == 0)
            return;
        _roleValues.Clear();
        foreach (RoleData role in _roleManager.RoleDic.Values)
            _roleValues.Add(role);

        _tempDisableList.Clear();
        UpdateIgnoreCollisionTimers();
        _currentFrameCollisions = 0;
        UpdateSpatialGrid();
        BattleSort.Sort(_roleValues, _byLastCollision ??= CompareLastCollision);
        foreach (RoleData role in _roleValues)
        {
            if (!TakesPart(role))
                continue;
            CollideWithStaticCollider(role);
            if (!CollideWithNeighbors(role, dt))
                return;
        }

        foreach (uint id in _tempDisableList)
            _temporarilyIgnoredUnits.TryAdd(id, _currentTime);
        CleanupStuckTimeTracker();
        foreach ((uint id, fix time) in _lastCollisionTime)
        {
            if (time < _currentTime - CollisionMemory)
                _lastCollisionTime.Remove(id);
        }
    }

    // The first participant's, whoever sits here.
    private int MyCamp() =>
        _stageProxy.CsPlayers is { Count: > 0 } players && _stageProxy.TroopInfos.TryGetValue(players[0].Uin, out StageProxy.TroopInfo? troop) ? troop.Camp : 0;

    // A unit whose time is over takes part in this step and is ignored again after it.
    private void UpdateIgnoreCollisionTimers()
    {
        foreach ((uint id, fix since) in _temporarilyIgnoredUnits)
        {
            if (_currentTime - since < _ignoreCollisionDuration)
                continue;
            _tempDisableList.Add(id);
            _temporarilyIgnoredUnits.Remove(id);
        }
    }

    private void UpdateSpatialGrid()
    {
        foreach (List<RoleData> cell in _spatialGrid.Values)
            cell.Clear();
        foreach (RoleData role in _roleValues)
        {
            if (!IsCollidable(role))
                continue;
            ref List<RoleData>? cell = ref CollectionsMarshal.GetValueRefOrAddDefault(_spatialGrid, GetCellIndex(role.Position), out _);
            (cell ??= new(8)).Add(role);
        }
    }

    private static int GetCellIndex(fix3 position) =>
        fix.FloorToInt(position.x / _cellSize) * CellKeyFactor + fix.FloorToInt(position.z / _cellSize);

    /// <summary>The unit's own cell first, then those around it.</summary>
    private void GetPotentialColliders(fix3 position)
    {
        int own = GetCellIndex(position);
        _tempNeighborCells[0] = _spatialGrid.GetValueOrDefault(own);
        int slot = 1;
        for (int dx = -1; dx <= 1; dx++)
        {
            for (int dz = -1; dz <= 1; dz++)
            {
                if (dx != 0 || dz != 0)
                    _tempNeighborCells[slot++] = _spatialGrid.GetValueOrDefault(own + dx * CellKeyFactor + dz);
            }
        }
    }

    // Units that were never pushed come first.
    private int CompareLastCollision(RoleData a, RoleData b) => LastCollision(a).CompareTo(LastCollision(b));

    private fix LastCollision(RoleData role) => _lastCollisionTime.TryGetValue(role.Id, out fix time) ? time : fix.MinValue;

    private static bool IsCollidable(RoleData role) =>
        !role.IsDead && role.Group != null && !role.NotSelectable && !role.IgnoreCollision;

    /// <summary>Heroes cannot be ignored.</summary>
    private bool TakesPart(RoleData role) =>
        IsCollidable(role) && (role.IsHero || !_temporarilyIgnoredUnits.ContainsKey(role.Id));

    /// <summary>The limit of pairs in a frame, and the ignoring, are for monsters.</summary>
    private static bool IsExempt(RoleData role) => role is HeroData or SoldierData || role.IsSummoned;

    private static fix ColliderRadius(RoleData role) =>
        role.Model.ColliderRadius > fix.Zero ? role.Model.ColliderRadius : DefaultColliderRadius;

    /// <summary>False when the pairs of this frame are used up, which ends the step.</summary>
    private bool CollideWithNeighbors(RoleData roleA, fix dt)
    {
        bool isExempt = IsExempt(roleA);
        if (!isExempt && _currentFrameCollisions >= _maxCollisionsPerFrame)
            return false;

        GetPotentialColliders(roleA.Position);
        foreach (List<RoleData>? cell in _tempNeighborCells)
        {
            if (cell == null)
                continue;
            BattleSort.Sort(cell, _byLastCollision!);
            foreach (RoleData roleB in cell)
            {
                if (roleB.Id <= roleA.Id)
                    continue;
                if (!isExempt && _currentFrameCollisions >= _maxCollisionsPerFrame)
                    return false;
                if (!TakesPart(roleB) || roleB.Group!.Camp != roleA.Group!.Camp || (roleA is HeroData && roleB is HeroData))
                    continue;
                _currentFrameCollisions++;
                CollidePair(roleA, roleB, isExempt, dt);
            }
        }
        return true;
    }

    private void CollidePair(RoleData roleA, RoleData roleB, bool isExempt, fix dt)
    {
        fix3 positionA = roleA.Position;
        fix3 positionB = roleB.Position;
        fix2 way = new(positionA.x - positionB.x, positionA.z - positionB.z);
        fix distanceSquared = way.lengthSquared;
        if (distanceSquared <= fix.Zero)
        {
            way = RandomDirection();
            distanceSquared = way.lengthSquared;
        }
        fix distance = fixMath.sqrt(distanceSquared);
        fix2 direction = way * (fix.One / distance);
        fix overlap = (ColliderRadius(roleA) + ColliderRadius(roleB)) - distance;
        if (overlap <= -TouchGap)
            return;

        GroupData? mainCity = _stageProxy.Mode.MainCity;
        bool isMainCity = mainCity != null && (roleA.Group == mainCity || roleB.Group == mainCity);
        bool isStuck = IsStuck(roleA.Id, roleB.Id, dt);
        int priorityA = roleA.Model.ColliderPriority;
        int priorityB = roleB.Model.ColliderPriority;
        if (isStuck && !isMainCity && !isExempt)
        {
            _tempDisableList.Add(priorityA > priorityB ? roleB.Id : roleA.Id);
            return;
        }

        fix push = fixMath.min(overlap > fix.Zero ? overlap : TouchGap, MaxPush);
        if (!isMainCity)
        {
            direction = Disturb(direction, isStuck ? StuckJitter : Jitter);
            push *= isStuck ? StuckPushFactor : PushFactor;
        }

        if (priorityA == priorityB)
            push *= fix.Half;
        fix3 movement = new(direction.x * push, fix.Zero, direction.y * push);
        if (priorityA <= priorityB)
            PushApart(roleA, positionA + movement);
        if (priorityA >= priorityB)
            PushApart(roleB, positionB - movement);
        _lastCollisionTime[roleA.Id] = _currentTime;
        _lastCollisionTime[roleB.Id] = _currentTime;
    }

    private fix2 RandomDirection()
    {
        fix angle = JitterRange * _stageProxy.Random.Random01();
        return new fix2(fixMath.cos(angle), fixMath.sin(angle));
    }

    private fix2 Disturb(fix2 direction, fix strength)
    {
        fix2 jitter = RandomDirection();
        jitter = new fix2(fix.FastMul(jitter.x, strength), fix.FastMul(jitter.y, strength));
        if (fix.FastMul(jitter.x, direction.x) + fix.FastMul(jitter.y, direction.y) < fix.Zero)
            jitter = -jitter;
        direction += jitter;
        fix lengthSquared = direction.lengthSquared;
        return lengthSquared > fix.Zero ? direction * (fix.One / fixMath.sqrt(lengthSquared)) : direction;
    }

    private void PushApart(RoleData role, fix3 position)
    {
        role.Position = position;
        if (role.IsStatic)
            _roleProxy.DispatchEvent(MEventType.SyncRolePositionAndRotation, role);
    }

    private bool IsStuck(uint idA, uint idB, fix dt)
    {
        ref Overlap overlap = ref CollectionsMarshal.GetValueRefOrAddDefault(_stuckTimeTracker, (idA, idB), out bool exists);
        if (exists)
            overlap.Time += dt;
        overlap.Seen = _currentTime;
        return overlap.Time > _stuckThreshold;
    }

    private void CleanupStuckTimeTracker()
    {
        foreach (((uint, uint) pair, Overlap overlap) in _stuckTimeTracker)
        {
            if (overlap.Seen != _currentTime)
                _stuckTimeTracker.Remove(pair);
        }
    }

    /// <summary>
    /// Corrects the place where a view draws a unit. It draws no chance and changes nothing else: the battle would
    /// go another way on this client.
    /// </summary>
    public void CollideWithRoleClient(ref fix3 position, RoleData roleData)
    {
        foreach (RoleData role in _roleManager.RoleDic.Values)
        {
            if (role == roleData || !IsCollidable(role) || _temporarilyIgnoredUnits.ContainsKey(role.Id)
                || role.Group!.Camp != roleData.Group?.Camp || (role is HeroData && roleData is HeroData))
            {
                continue;
            }

            fix3 other = role.Position;
            fix2 way = new(position.x - other.x, position.z - other.z);
            fix distanceSquared = way.lengthSquared;
            if (distanceSquared <= fix.Zero)
                continue;
            fix distance = fixMath.sqrt(distanceSquared);
            fix overlap = (ColliderRadius(roleData) + ColliderRadius(role)) - distance;
            if (overlap <= -TouchGap)
                continue;

            fix push = fixMath.min(overlap > fix.Zero ? overlap : TouchGap, MaxPush);
            if (roleData.Model.ColliderPriority >= role.Model.ColliderPriority)
                push *= fix.Half;
            fix2 direction = way * (fix.One / distance);
            position.x += direction.x * push;
            position.z += direction.y * push;
        }
    }
}
