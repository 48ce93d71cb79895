using System.Numerics;
using CSCommon.Map;
using CSCommon.Motion;
using Motion;
using Ombrel.Kernal;
using Ease = Motion.Ease;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.Movement;

/// <summary>Moves the pictures of units, groups and things every drawn frame, after the battle's own steps.</summary>
public sealed class MotionMediator : Mediator
{
    private readonly MotionHandler _motionHandler;
    private readonly Dictionary<IMovable, CachedMove> _cachedMoves = [];
    private readonly Action<IMovable> _savedMoveEnd;
    private RoleMediator _roleMediator = null!;
    private GroupsMediator _groupsMediator = null!;
    private bool _pause;

    public MotionMediator(GameFacade facade) : base(facade, [])
    {
        _motionHandler = new(RetrieveProxy<MotionProxy>(), RetrieveProxy<MapProxy>());
        _savedMoveEnd = OnSavedMoveEnd;
    }

    /// <summary>A movement to be drawn. The handler keeps copies, so callers use one record again and again.</summary>
    public sealed class MotionParams
    {
        public Pattern Pattern;
        public Ease Ease;
        public IMovable Source = null!;

        /// <summary>What is chased or orbited.</summary>
        public IMovable? Target;
        public Vector3 Direction;
        public float Duration;

        /// <summary>Called when the movement ends by itself.</summary>
        public Action<IMovable>? EndCallback;
        public float Distance;
        public float Delay;
        public Vector3 Destination;
        public float Acceleration;
        public Vector3 DeflectionDirection;
        public float DeflectionStrength;
        public float DeflectionAttenuation;

        /// <summary>Radians a second.</summary>
        public float AngularSpeed;

        /// <summary>An arc's highest point: the part of the way, and the height above the higher end.</summary>
        public Vector2 Wave;

        /// <summary>A chase ends at its target.</summary>
        public bool AutoStop = true;

        /// <summary>The picture goes ahead along <see cref="Direction"/> before the battle has moved the unit.</summary>
        public bool UseLocalPosition;
        public RoleData? RoleData;

        public void Clear()
        {
            Copy(Empty);
            Pattern = Pattern.Straight;
        }

        public void Copy(MotionParams other)
        {
            Pattern = other.Pattern;
            Ease = other.Ease;
            Source = other.Source;
            Target = other.Target;
            Direction = other.Direction;
            Duration = other.Duration;
            EndCallback = other.EndCallback;
            Distance = other.Distance;
            Delay = other.Delay;
            Destination = other.Destination;
            Acceleration = other.Acceleration;
            DeflectionDirection = other.DeflectionDirection;
            DeflectionStrength = other.DeflectionStrength;
            DeflectionAttenuation = other.DeflectionAttenuation;
            AngularSpeed = other.AngularSpeed;
            Wave = other.Wave;
            AutoStop = other.AutoStop;
            UseLocalPosition = other.UseLocalPosition;
            RoleData = other.RoleData;
        }

        /// <summary>The same movement for the picture of what the battle moves.</summary>
        public void Take(IMovable source, MotionProxy.MotionParams motion, IMovable? target)
        {
            Clear();
            Source = source;
            Target = target;
            Pattern = motion.Pattern;
            Ease = motion.Ease;
            Delay = motion.Delay;
            Duration = motion.Duration;
            Distance = motion.Distance;
            AngularSpeed = motion.AngularSpeed;
            Acceleration = motion.Acceleration;
            Destination = motion.Destination.ToFloatVec();
            Direction = motion.Direction.ToFloatVec();
            Wave = motion.Wave.ToFloatVec();
            AutoStop = motion.AutoStop;
        }

        private static readonly MotionParams Empty = new();
    }

    // What a short correction interrupted, and whom to tell of the correction's end.
    private sealed class CachedMove
    {
        public readonly MotionParams Interrupted = new();
        public bool HasInterrupted;
        public Action<IMovable>? EndCallback;
    }

    public override void Start()
    {
        _roleMediator = RetrieveMediator<RoleMediator>()!;
        _groupsMediator = RetrieveMediator<GroupsMediator>()!;
        AddEventListener(MEventType.EnterScene, OnEnterScene, 0);
        AddEventListener(MEventType.ExitScene, OnExitScene, 0);
    }

    private void OnEnterScene(MEventArgs args) => Scheduler.Instance.RepeatCall(0f, Update);

    private void OnExitScene(MEventArgs args)
    {
        _motionHandler.Clear();
        _cachedMoves.Clear();
        Scheduler.Instance.CancelCallback(Update);
    }

    /// <summary>Everything stands still, and its time too.</summary>
    public bool Pause { set => _pause = value; }

    private void Update(float deltaTime)
    {
        if (!_pause)
            _motionHandler.Update(deltaTime);
    }

    public void Move(MotionParams motionParams) => _motionHandler.Move(motionParams);

    /// <summary>Plays a short movement and then goes on with the one it interrupts.</summary>
    public void SaveCurrentAndMove(MotionParams motionParams)
    {
        IMovable source = motionParams.Source;
        if (!_cachedMoves.TryGetValue(source, out CachedMove? cached))
            _cachedMoves.Add(source, cached = new());
        // A second correction in a row must not take the first one for the movement to go on with.
        MotionParams? running = _motionHandler.IsMoving(source);
        if (running == null)
        {
            cached.HasInterrupted = false;
        }
        else if (running.EndCallback != _savedMoveEnd)
        {
            cached.Interrupted.Copy(running);
            cached.HasInterrupted = true;
        }
        cached.EndCallback = motionParams.EndCallback;
        motionParams.EndCallback = _savedMoveEnd;
        Move(motionParams);
    }

    private void OnSavedMoveEnd(IMovable source)
    {
        if (!_cachedMoves.TryGetValue(source, out CachedMove? cached))
            return;
        Action<IMovable>? ended = cached.EndCallback;
        cached.EndCallback = null;
        ended?.Invoke(source);
        if (!cached.HasInterrupted)
            return;
        cached.HasInterrupted = false;
        Move(cached.Interrupted);
    }

    /// <summary>Forgets what would go on; without a source, for everybody.</summary>
    public void ClearCache(IMovable? source)
    {
        if (source == null)
            _cachedMoves.Clear();
        else if (_cachedMoves.TryGetValue(source, out CachedMove? cached))
            cached.HasInterrupted = false;
    }

    public void Stop(IMovable source)
    {
        ClearCache(source);
        _motionHandler.Stop(source);
    }

    /// <summary>The picture of something that the battle moves.</summary>
    public IMovable? Convert(CSCommon.Motion.IMovable? movable) => movable switch
    {
        RoleData role => _roleMediator.GetRole(role.Id),
        GroupData group => _groupsMediator.GetGroup(group),
        _ => null,
    };
}
