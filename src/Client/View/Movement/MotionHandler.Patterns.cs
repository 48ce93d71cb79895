using System.Numerics;
using Motion;
using Ease = Motion.Ease;
using MotionParams = ClientOnly.Movement.MotionMediator.MotionParams;

namespace ClientOnly.Movement;

// How a picture gets from one place to the next. Each pattern answers whether the movement is over.
public sealed partial class MotionHandler
{
    private const float Tiny = 1e-5f;
    private const float Same = 1e-10f;

    /// <summary>How many seconds of its way a picture may run ahead of the battle.</summary>
    private const float AllowedSeconds = 1f;

    /// <summary>How many seconds a steered hero may be ahead of his place in the troop, until the frame comes that moves it.</summary>
    private const float HeadStart = 0.4f;

    /// <summary>Squared distance that counts as getting on; what a rock pushes a unit about doesn't.</summary>
    private const float Progress = 0.01f;

    /// <summary>Between two frames of the battle everybody runs through.</summary>
    private static float Patience => 2f * Frame.LogicFrame.FrameInterval;

    private bool HandleMotionPattern(MovementData movement, float deltaTime)
    {
        MotionParams data = movement.MovementParams;
        if (movement.Elapse < data.Delay)
            return false;
        Start(movement);
        float elapsed = movement.Elapse - data.Delay;
        return data.Pattern switch
        {
            Pattern.Direction => Direction(data, deltaTime),
            Pattern.Straight => Straight(movement, elapsed),
            Pattern.Curve => Curve(data, deltaTime, elapsed),
            Pattern.Chase => Chase(data, deltaTime, elapsed),
            Pattern.Satellite => Satellite(movement, deltaTime),
            Pattern.Destination => Destination(movement, deltaTime),
            Pattern.Parabola => Parabola(movement, elapsed),
            _ => true,
        };
    }

    /// <summary>Follows the place that the battle gives, at most so far. Its own height is for drawing only.</summary>
    private static void FollowReal(IMovable source, float most)
    {
        Vector3 position = source.Position with { Y = 0f };
        Vector3 way = source.RealPosition - position;
        float squared = way.LengthSquared();
        source.Position = squared == 0f || (most >= 0f && squared <= most * most)
            ? source.RealPosition
            : position + way / float.Sqrt(squared) * most;
    }

    private bool Direction(MotionParams data, float deltaTime)
    {
        IMovable source = data.Source;
        float speed = source.Speed;
        if (data is not { UseLocalPosition: true, RoleData: { } unit })
        {
            FollowReal(source, speed * deltaTime);
            return false;
        }

        Vector3 position = source.Position;
        Vector3 predicted = Predict(data, unit, deltaTime);
        var place = new fix3(predicted.X, predicted.Y, predicted.Z);
        place = motionProxy.CollisionHandler.CollideWithStaticColliderClient(place, unit);
        motionProxy.CollisionHandler.CollideWithRoleClient(ref place, unit);
        Vector3 resolved = place.ToFloatVec();
        // Places that went through fixed point and weren't pushed differ by a rounding only.
        if ((resolved - predicted).LengthSquared() >= Same)
        {
            FollowReal(source, speed * deltaTime);
            return false;
        }

        Vector3 real = source.RealPosition;
        Vector2 lead = new(resolved.X - real.X, resolved.Z - real.Z);
        float allowed = speed * AllowedSeconds;
        if (lead.LengthSquared() <= allowed * allowed)
        {
            source.Position = resolved;
            return false;
        }
        float ratio = lead.Length() / (2f * speed);
        float pull = ratio < 0.01f ? 0.0005f : float.Min(ratio, 1f) * 0.05f;
        source.Position = Vector3.Lerp(position, real, float.Clamp(pull * deltaTime * 60f, 0f, 1f));
        return false;
    }

    /// <summary>
    /// Where the player's input will bring a hero. He keeps pace with his troop, hurries to his place when it has changed, and
    /// goes no farther than the battle lets the troop go.
    /// </summary>
    private Vector3 Predict(MotionParams data, RoleData hero, float deltaTime)
    {
        Vector3 position = data.Source.Position;
        float speed = data.Source.Speed;
        Vector3 goal = position + data.Direction * speed;
        if (data.Target is GroupView troop)
        {
            Vector3 place = hero.LocalPosition.ToFloatVec();
            if (Vector3.Dot((position - troop.Position - place) with { Y = 0f }, data.Direction) > 0f)
                speed = troop.Speed;
            fix3 end = StayOnMap(troop.Position + data.Direction * (troop.Speed * HeadStart), troop.Data.Radius);
            goal = (troop.Data.PositionConstraint?.Invoke(troop.Data, end) ?? end).ToFloatVec() + place;
        }
        Vector3 way = (StayOnMap(goal, hero.Radius).ToFloatVec() - position) with { Y = 0f };
        return position + way * float.Min(1f, speed * deltaTime / float.Max(way.Length(), Tiny));
    }

    private fix3 StayOnMap(Vector3 place, fix radius) => mapProxy.Manager.Current.Clamp(new(place.X, fix.Zero, place.Z), radius);

    private static bool Straight(MovementData movement, float elapsed)
    {
        MotionParams data = movement.MovementParams;
        float t = data.Duration <= 0f ? 1f : float.Min(elapsed / data.Duration, 1f);
        float way = data.Ease switch
        {
            Ease.In => t * t * t,
            Ease.Out => 1f - (1f - t) * (1f - t) * (1f - t),
            _ => t,
        };
        data.Source.Position = movement.StartPosition + data.Direction * (way * data.Distance);
        return t >= 1f;
    }

    private static bool Curve(MotionParams data, float deltaTime, float elapsed)
    {
        Vector3 push = Vector3.Zero;
        if (data.DeflectionStrength != 0f)
        {
            data.DeflectionStrength =
                float.Max(data.DeflectionStrength - data.DeflectionStrength * data.DeflectionAttenuation * deltaTime, 0f);
            push = data.DeflectionDirection * data.DeflectionStrength;
        }
        IMovable source = data.Source;
        Vector3 position = source.Position;
        Vector3 way = data.Destination - position;
        float speed = source.Speed + elapsed * elapsed * elapsed * data.Acceleration;
        Vector3 step = (push + Normalize(way) * speed) * deltaTime;
        Vector3 heading = Normalize(step);
        if (heading.LengthSquared() >= Same)
        {
            float degrees = float.RadiansToDegrees(float.Atan2(heading.X, heading.Z));
            source.Rotation = degrees < 0f ? degrees + 360f : degrees;
        }
        bool isThere = step.LengthSquared() >= way.LengthSquared();
        source.Position = isThere ? data.Destination : position + step;
        return isThere;
    }

    private static bool Chase(MotionParams data, float deltaTime, float elapsed)
    {
        if (data.Target == null)
        {
            Log.Error("追踪目标不应该为空");
            return true;
        }
        IMovable source = data.Source;
        Vector3 target = data.Target.Position;
        Vector3 way = (target - source.Position) with { Y = 0f };
        float speed = source.Speed + elapsed * elapsed * data.Acceleration;
        Vector3 step = Normalize(way) * (speed * deltaTime);
        if (step.LengthSquared() < way.LengthSquared())
        {
            source.Position += step;
            return false;
        }
        source.Position = target;
        return data.AutoStop;
    }

    private static bool Satellite(MovementData movement, float deltaTime)
    {
        MotionParams data = movement.MovementParams;
        if (data.Target == null)
            return true;
        movement.Radians += data.AngularSpeed * deltaTime;
        (float sin, float cos) = float.SinCos(movement.Radians);
        data.Source.Position = data.Target.Position + new Vector3(cos, 0f, sin) * data.Distance;
        return false;
    }

    private static bool Destination(MovementData movement, float deltaTime)
    {
        MotionParams data = movement.MovementParams;
        IMovable source = data.Source;
        float most = source.Speed * deltaTime;
        if (source is Role role)
        {
            // A unit's picture follows the unit until that stands.
            FollowReal(role, most);
            StandWhenHeldUp(movement, role, deltaTime);
            if (!role.Data.IsStatic || Role.GroundDistanceSquared(role.Position, role.RealPosition) > 0.01f)
                return false;
            role.Position = role.RealPosition;
            return true;
        }

        Vector3 way = (data.Destination - source.Position) with { Y = 0f };
        if (way.LengthSquared() <= most * most)
        {
            source.Position = data.Destination;
            return true;
        }
        if (source is GroupView)
            FollowReal(source, most);
        else
            source.Position += Normalize(way) * most;
        return false;
    }

    /// <summary>While his troop rests, nobody runs against the rock that keeps him from his place: he stands until he gets on.</summary>
    private static void StandWhenHeldUp(MovementData movement, Role role, float deltaTime)
    {
        if (Role.GroundDistanceSquared(role.Position, movement.LastPosition) > Progress)
        {
            if (movement.HeldUp > Patience && role.IsStanding)
                role.Walk(RoleStateMachine.RunAction, RoleStateMachine.RunSpeed);
            (movement.LastPosition, movement.HeldUp) = (role.Position, 0f);
        }
        else if (role is { IsWalking: true, Data.Group.IsStatic: true })
        {
            movement.HeldUp += deltaTime;
            if (movement.HeldUp > Patience)
                role.Stand(false);
        }
    }

    private static bool Parabola(MovementData movement, float elapsed)
    {
        MotionParams data = movement.MovementParams;
        float t = data.Duration <= 0f ? 1f : float.Min(elapsed / data.Duration, 1f);
        data.Source.Position = movement.Parabola.GetPoint(t);
        return t >= 1f;
    }

    private static Vector3 Normalize(Vector3 vector)
    {
        float length = vector.Length();
        return length > Tiny ? vector / length : Vector3.Zero;
    }
}
