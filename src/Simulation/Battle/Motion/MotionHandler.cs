using System.Runtime.InteropServices;

namespace CSCommon.Motion;

/// <summary>Keeps the running movements, one for each thing, and steps them in the order of the things' ids.</summary>
public partial class MotionHandler(MapProxy mapProxy)
{
    /// <summary>Units, and what falls when they die. A table that asks for more would make a frame that never ends.</summary>
    private const int MostMovements = 2 * BattleSize.MostUnits;

    private readonly Dictionary<IMovable, MovementData> _movableDic = new(ReferenceEqualityComparer.Instance);
    private readonly List<MovementData> _movableCache = [];

    /// <summary>The movements that the current frame steps; empty at other times.</summary>
    private readonly List<MovementData> _movableList = [];
    private ulong _order;

    public void Move(MotionProxy.MotionParams moveParams)
    {
        if (_movableDic.Count >= MostMovements)
            throw new InvalidOperationException($"No more than {MostMovements} things move at once");
        IMovable source = moveParams.Source;
        source.IsStatic = false;
        ref MovementData? place = ref CollectionsMarshal.GetValueRefOrAddDefault(_movableDic, source, out bool isMoving);
        MovementData data = place ??= TakeRecord();
        if (isMoving)
        {
            data.MovementParams.EndCallback?.Invoke(false, source);
        }
        else
        {
            data.Order = _order++;
            data.IsRegistered = true;
        }

        data.MovementParams.Copy(moveParams);
        if (moveParams.Pattern == Pattern.Parabola)
            InitParabola(data);
        data.Elapse = fix.Zero;
        data.IsStart = false;
        if (moveParams.Delay == fix.Zero)
            Begin(data);
    }

    // A record that the frame step has yet to visit must not turn into another movement.
    private MovementData TakeRecord()
    {
        // From the end, so that the rest of the list stays in place: armies on the march take hundreds a frame.
        for (int i = _movableCache.Count - 1; i >= 0; i--)
        {
            MovementData data = _movableCache[i];
            if (data.IsInSnapshot)
                continue;
            _movableCache.RemoveAt(i);
            return data;
        }
        return new MovementData();
    }

    private static void InitParabola(MovementData data)
    {
        MotionProxy.MotionParams movement = data.MovementParams;
        data.Parabola.Reset(movement.Source.Position, movement.Destination, movement.Wave.x, movement.Wave.y);
    }

    private static void Begin(MovementData data)
    {
        data.IsStart = true;
        data.StartPosition = data.MovementParams.Source.Position;
        data.Radians = fix.Zero;
    }

    /// <summary>Whether the thing was moving; it is static afterwards in any case.</summary>
    public bool Stop(IMovable movable)
    {
        movable.IsStatic = true;
        if (!_movableDic.TryGetValue(movable, out MovementData? data))
            return false;
        data.MovementParams.EndCallback?.Invoke(false, movable);
        _movableCache.Add(data);
        data.IsRegistered = false;
        _movableDic.Remove(movable);
        return true;
    }

    public bool IsMovingPub(IMovable source) => _movableDic.ContainsKey(source);

    /// <summary>Drops all movements without a word to their callers.</summary>
    public void Clear()
    {
        _movableDic.Clear();
        _movableCache.Clear();
        _movableList.Clear();
    }

    /// <summary>Steps every movement and lists the things whose delay has passed, in the order of their steps.</summary>
    public void Update(fix dt, Queue<IMovable> activeObjects)
    {
        foreach (MovementData data in _movableDic.Values)
        {
            data.IsInSnapshot = true;
            data.SourceId = data.MovementParams.Source.Id;
            _movableList.Add(data);
        }
        BattleSort.Sort(_movableList, CompareById);

        // Callbacks start and stop movements meanwhile: new ones wait for the next frame.
        for (int i = 0; i < _movableList.Count; i++)
        {
            MovementData data = _movableList[i];
            data.IsInSnapshot = false;
            if (!data.IsRegistered)
                continue;
            data.Elapse += dt;
            if (HandleMotionPattern(dt, data, activeObjects))
                Complete(data);
        }
        _movableList.Clear();
    }

    private static int CompareById(MovementData a, MovementData b)
    {
        int order = a.SourceId.CompareTo(b.SourceId);
        return order != 0 ? order : a.Order.CompareTo(b.Order);
    }

    // The thing is free again before the callback, which may send it on.
    private void Complete(MovementData data)
    {
        IMovable source = data.MovementParams.Source;
        source.IsStatic = true;
        data.IsRegistered = false;
        _movableDic.Remove(source);
        data.MovementParams.EndCallback?.Invoke(true, source);
        _movableCache.Add(data);
    }
}
