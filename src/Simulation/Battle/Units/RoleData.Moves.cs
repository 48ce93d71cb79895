namespace CSCommon.Role.Data;

public abstract partial class RoleData
{
    private MotionProxy.MotionParams _motionParams = new();
    private MoveEnding? _spareEnding;

    public MotionProxy.MotionParams Move(MotionProxy motion, fix3 destination, Action<bool, IMovable>? moveEnd)
    {
        var way = new fix3(destination.x - _position.x, fix.Zero, destination.z - _position.z);
        _motionParams.Clear();
        _motionParams.Source = this;
        _motionParams.Destination = destination;
        _motionParams.Distance = way.length;
        _motionParams.Direction = way.Normalize(_motionParams.Distance);
        _motionParams.Pattern = Pattern.Destination;
        _motionParams.Ease = Ease.None;
        _motionParams.EndCallback = EndingOf(moveEnd).Callback;
        Rotation = fix.Atan2(way.z, way.x);
        motion.Move(_motionParams);
        State = StateMachine.Transition(State, StateEnum.Move);
        return _motionParams;
    }

    /// <summary>Moves on in a direction until somebody stops it.</summary>
    public MotionProxy.MotionParams Move(MotionProxy motion, fix angle, fix3 direction)
    {
        _motionParams.Clear();
        _motionParams.Source = this;
        _motionParams.Angle = angle;
        _motionParams.Direction = direction;
        _motionParams.Pattern = Pattern.Direction;
        _motionParams.Ease = Ease.None;
        _motionParams.Duration = fix.MaxValue;
        Rotation = angle;
        motion.Move(_motionParams);
        State = StateMachine.Transition(State, StateEnum.Move);
        return _motionParams;
    }

    public void MoveEnd(bool success, IMovable role)
    {
        if (!success || Group is { IsStatic: false })
            return;
        State = StateMachine.Transition(State, StateEnum.Stand);
        if (Group is { IsAttacking: false })
            Rotation = Group.Rotation;
    }

    public void StopMove(MotionProxy motion, bool noPlayAnima)
    {
        motion.Stop(this);
        if (!noPlayAnima)
            State = StateMachine.Transition(State, StateEnum.Stand);
    }

    private MoveEnding EndingOf(Action<bool, IMovable>? moveEnd)
    {
        MoveEnding ending = _spareEnding ?? new MoveEnding(this);
        _spareEnding = null;
        ending.MoveEnd = moveEnd;
        return ending;
    }

    /// <summary>
    /// The end of one move. A new move calls the old one's callback before it starts, so each move needs its own;
    /// the unit keeps the used one for the move after next.
    /// </summary>
    private sealed class MoveEnding
    {
        private readonly RoleData _role;

        public MoveEnding(RoleData role)
        {
            _role = role;
            Callback = End;
        }

        public Action<bool, IMovable> Callback { get; }

        public Action<bool, IMovable>? MoveEnd { get; set; }

        private void End(bool success, IMovable moved)
        {
            Action<bool, IMovable>? moveEnd = MoveEnd;
            MoveEnd = null;
            _role._spareEnding = this;
            moveEnd?.Invoke(success, moved);
            _role.MoveEnd(success, moved);
        }
    }
}
