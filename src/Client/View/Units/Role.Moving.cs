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

    private readonly MotionParams _moveParams = new();
    private readonly Action<IMovable> _moveDone;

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
        _stateMachine.Move(RoleStateMachine.RunAction, RoleStateMachine.RunSpeed);
        SyncRotation();
    }

    /// <summary>Follows its unit while a player steers it.</summary>
    public void SmoothSyncPosition(MotionMediator motion)
    {
        _moveParams.Clear();
        _moveParams.Source = this;
        _moveParams.Duration = float.MaxValue;
        _moveParams.Pattern = Pattern.Direction;
        motion.Move(_moveParams);
        _stateMachine.Move(RoleStateMachine.RunAction, RoleStateMachine.RunSpeed);
    }

    /// <summary>Stands; a living unit walks the last bit.</summary>
    /// <param name="noPlayAnima">What it does goes on, unless it runs.</param>
    public void StopMove(MotionMediator motion, bool noPlayAnima)
    {
        noPlayAnima &= !IsWalking;
        if (IsStatic)
        {
            SyncRotation();
            Stand(noPlayAnima);
            return;
        }
        IsStatic = true;
        Vector3 real = RealPosition;
        if (!Data.IsDead && GroundDistanceSquared(real, Position) > SnapDistance)
        {
            _moveParams.Clear();
            _moveParams.Source = this;
            _moveParams.Pattern = Pattern.Destination;
            _moveParams.Destination = real;
            _moveParams.EndCallback = _moveDone;
            motion.Move(_moveParams);
            SyncRotation();
            return;
        }
        motion.Stop(this);
        Position = real;
        Stand(noPlayAnima);
        SyncRotation();
    }

    private void MoveEnd(IMovable param)
    {
        // On the march the next order follows, unless something holds the unit. In a fight none may come, nor for a beast.
        if (Data is { Group: { IsStatic: false, IsAttacking: false }, IsStun: false, IsImmobility: false, IsBeast: false })
            return;
        if (Data.Group is { IsAttacking: false })
            SyncRotation();
        if (_stateMachine.IsWalking)
            Stand(false);
    }

    internal static float GroundDistanceSquared(Vector3 a, Vector3 b)
    {
        float x = a.X - b.X, z = a.Z - b.Z;
        return x * x + z * z;
    }
}
