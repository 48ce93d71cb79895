using System.Numerics;
using ClientOnly.Movement;
using CSCommon.Motion;
using Motion;
using IMovable = ClientOnly.Movement.IMovable;
using MotionParams = ClientOnly.Movement.MotionMediator.MotionParams;

namespace ClientOnly.RoleModule;

// The picture's way from one step of the battle to the next.
public sealed partial class Role
{
    /// <summary>Squared distance up to which a picture jumps to its unit instead of walking there.</summary>
    internal const float SnapDistance = 0.1f;

    /// <summary>World units a second that still count as getting on.</summary>
    private const float SlowestRun = 0.4f;

    private readonly MotionParams _moveParams = new();
    private readonly Action<IMovable> _moveDone;
    private float _rest;

    public bool IsStatic { get; set; }

    /// <summary>The height of a picture is its place among the others: who stands farther down the screen is in front.</summary>
    public Vector3 Position
    {
        get => Transform.LocalPosition;
        set => Transform.LocalPosition = value with { Y = Utils.GetDepth(_depth, value.Z - Data.Model.HalfHeight) };
    }

    public Vector3 RealPosition => Data.Position.ToFloatVec();
    public float Speed => Data.Speed;

    public float Rotation
    {
        get => _model.Rotation;
        set => _model.Rotation = value;
    }

    /// <summary>Takes effect with the next change of place.</summary>
    public void SetDepth(float depth) => _depth = depth;

    public void SmoothSyncRotation() => SyncRotation();

    private void SyncRotation() => Rotation = MathUtils.RadToDeg(Data.Rotation);

    public void Move(MotionMediator motion, MotionProxy.MotionParams param, IMovable? target)
    {
        _moveParams.Take(this, param, target);
        _moveParams.UseLocalPosition = param.UseLocalPosition;
        _moveParams.RoleData = param.RoleData;
        _moveParams.EndCallback = _moveDone;
        motion.Move(_moveParams);
        // An attack ends with it. Who stands runs as soon as he gets on.
        if (!IsStanding && !IsWalking)
            Run();
        SyncRotation();
    }

    private void Run()
    {
        _rest = 0f;
        _stateMachine.Move(RoleStateMachine.RunAction, RoleStateMachine.RunSpeed);
    }

    /// <summary>
    /// Who gets on runs, and who doesn't stands, whatever holds him: a wall, a spell or the end of his way. Only between two
    /// frames of the battle he runs through.
    /// </summary>
    public void RunOrStand(Vector3 before, float deltaTime)
    {
        float step = SlowestRun * deltaTime;
        _rest += deltaTime;
        if (GroundDistanceSquared(before, Position) > step * step)
        {
            _rest = 0f;
            if (IsStanding)
                Run();
        }
        else if (_rest > 2f * LogicFrame.FrameInterval && IsWalking)
        {
            Stand(false);
        }
    }

    /// <summary>Follows its unit while a player steers it.</summary>
    public void SmoothSyncPosition(MotionMediator motion)
    {
        _moveParams.Clear();
        _moveParams.Source = this;
        _moveParams.Duration = float.MaxValue;
        _moveParams.Pattern = Pattern.Direction;
        motion.Move(_moveParams);
        Run();
    }

    /// <summary>Stands; a living unit walks the last bit.</summary>
    /// <param name="noPlayAnima">What it does goes on, unless it runs.</param>
    public void StopMove(MotionMediator motion, bool noPlayAnima)
    {
        SyncRotation();
        if (!IsStatic || IsWalking)
        {
            motion.Stop(this);
            IsStatic = true;
            SyncPosition(motion);
        }
        if (IsStatic)
            Stand(noPlayAnima);
    }

    /// <summary>Goes where its unit was pushed. Who is on his way comes there anyway.</summary>
    public void SyncPosition(MotionMediator motion)
    {
        if (!IsStatic)
            return;
        if (Data.IsDead || GroundDistanceSquared(RealPosition, Position) <= SnapDistance)
        {
            Position = RealPosition;
            // Who runs stands with his next step, unless he is sent on.
            if (Data.IsDead || !IsWalking)
                return;
        }
        _moveParams.Clear();
        _moveParams.Source = this;
        _moveParams.Pattern = Pattern.Destination;
        _moveParams.EndCallback = _moveDone;
        motion.Move(_moveParams);
    }

    private void MoveEnd(IMovable param)
    {
        if (Data.Group is { IsAttacking: false })
            SyncRotation();
        if (IsWalking)
            Stand(false);
    }

    internal static float GroundDistanceSquared(Vector3 a, Vector3 b)
    {
        float x = a.X - b.X, z = a.Z - b.Z;
        return x * x + z * z;
    }
}
