using System.Numerics;
using CSCommon.Map;
using CSCommon.Motion;
using Motion;
using MotionParams = ClientOnly.Movement.MotionMediator.MotionParams;

namespace ClientOnly.Movement;

/// <summary>One running movement for each picture.</summary>
public sealed partial class MotionHandler(MotionProxy motionProxy, MapProxy mapProxy)
{
    private readonly Dictionary<IMovable, MovementData> _moving = [];
    private readonly Stack<MovementData> _free = [];
    private readonly List<MovementData> _step = [];

    private sealed class MovementData
    {
        public readonly MotionParams MovementParams = new();
        public readonly Parabola Parabola = new();
        public float Elapse;
        public bool IsStart;
        public Vector3 StartPosition;
        public float Radians;

        /// <summary>Where the unit was when it last got on, and for how many seconds it has run on the spot since.</summary>
        public Vector3 LastPosition;
        public float HeldUp;
    }

    public void Move(MotionParams motionParams)
    {
        IMovable source = motionParams.Source;
        if (!_moving.TryGetValue(source, out MovementData? movement))
            _moving.Add(source, movement = _free.TryPop(out MovementData? free) ? free : new());
        movement.MovementParams.Copy(motionParams);
        if (motionParams.Pattern == Pattern.Parabola)
            movement.Parabola.Reset(source.Position, motionParams.Destination, motionParams.Wave.X, motionParams.Wave.Y);
        movement.Elapse = 0f;
        movement.IsStart = false;
        if (motionParams.Delay == 0f)
            Start(movement);
        source.IsStatic = false;
    }

    public MotionParams? IsMoving(IMovable source) =>
        _moving.TryGetValue(source, out MovementData? movement) ? movement.MovementParams : null;

    public bool Stop(IMovable source)
    {
        if (!_moving.Remove(source, out MovementData? movement))
            return false;
        Free(movement);
        return true;
    }

    public void Clear()
    {
        _moving.Clear();
        _free.Clear();
        _step.Clear();
    }

    public void Update(float deltaTime)
    {
        // An end may start and stop any movement, also those that are still to come in this step.
        foreach (MovementData movement in _moving.Values)
            _step.Add(movement);
        for (int i = 0; i < _step.Count; i++)
        {
            MovementData movement = _step[i];
            IMovable source = movement.MovementParams.Source;
            if (source == null || !_moving.TryGetValue(source, out MovementData? running) || running != movement)
                continue;
            movement.Elapse += deltaTime;
            if (!HandleMotionPattern(movement, deltaTime))
                continue;
            Action<IMovable>? ended = movement.MovementParams.EndCallback;
            source.IsStatic = true;
            _moving.Remove(source);
            ended?.Invoke(source);
            Free(movement);
        }
        _step.Clear();
    }

    private void Free(MovementData movement)
    {
        movement.MovementParams.Clear();
        _free.Push(movement);
    }

    private static void Start(MovementData movement)
    {
        if (movement.IsStart)
            return;
        movement.IsStart = true;
        movement.StartPosition = movement.MovementParams.Source.Position;
        movement.Radians = 0f;
        (movement.LastPosition, movement.HeldUp) = (movement.StartPosition, 0f);
    }
}
