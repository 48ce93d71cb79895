using System.Numerics;

namespace ClientOnly.SandTable.View;

/// <summary>What an actor is seen doing; always one thing.</summary>
public sealed class ActorAnimation(ActorView actorView)
{
    private const float AttackDistance = 1.5f;
    private const float AttackTime = 0.3f;
    private const float ScaleSize = 0.8f;
    private const int WaypointCount = 5;
    private const float WanderSpeed = 0.15f;
    private const float WanderDistance = 0.1f;
    private const float ActorToActorDistance = 0.5f;
    private const float ActorToActorTime = 1f;
    private const float DieJumpHeight = 1.5f;
    private const float DieJumpTime = 0.3f;
    private const float DieDropDistance = 4f;
    private const float DieDropTime = 1f;
    private const float DieRotation = 1080f;

    private TweenHandle? _tween;

    public WayLineView? WayLine { get; private set; }

    public void Move(WayLineView? wayLine, Vector3 start, Vector3 end, float time)
    {
        WayLine = wayLine;
        actorView.Position = start;
        Face(end.X > start.X);
        wayLine?.Set(start, end, actorView.Data.Color.ToColor());
        _tween = Go(end, time).SetEase(Ease.Linear)
            .OnUpdate(() => WayLine?.Update(actorView.Position))
            .OnComplete(() =>
            {
                actorView.SwitchAvatar(0);
                _tween = null;
                ReleaseWayLine();
            });
    }

    /// <summary>From anywhere around the city, again and again.</summary>
    public void AttackCity(BuildingView city)
    {
        Stop(true);
        Vector3 center = city.Position;
        Vector3 position = OnRing(center, Between(BuildingView.CityRadius, city.GetAttackRadius(false, true)) + AttackDistance, 0f, float.Tau);
        actorView.Position = position;
        Face(center.X >= position.X);
        Vector3 way = (center - position) with { Y = 0f };
        Vector3 direction = way.Length() < 1e-5f ? Vector3.Zero : Vector3.Normalize(way);
        float duration = Between(AttackTime * ScaleSize, AttackTime);
        Repeat(Tweens.Sequence()
            .Append(Go(position + direction * AttackDistance, duration).SetEase(Ease.InCirc))
            .Join(Grow(ScaleSize, duration).SetEase(Ease.InCirc)));
    }

    /// <summary>Attackers wait for their turn on the left of the city, defenders on its right.</summary>
    public void WaitingForFighting(BuildingView city)
    {
        Stop(true);
        bool isAttacker = actorView.Data.IsAttacker;
        float first = isAttacker ? float.Pi / 2f : -float.Pi / 2f;
        Vector3 place = OnRing(
            city.Position, Between(BuildingView.CityRadius, city.GetAttackRadius(true, isAttacker)), first, first + float.Pi);
        var points = new Vector3[WaypointCount];
        for (int i = 0; i < WaypointCount; i++)
            points[i] = OnRing(place, Between(WanderDistance / 2f, WanderDistance), 0f, float.Tau) with { Y = 0f };
        actorView.Position = points[0];
        TweenSequence wander = Tweens.Sequence();
        for (int i = 1; i <= WaypointCount; i++)
        {
            Vector3 last = points[i - 1], next = points[i % WaypointCount];
            wander.AppendCallback(() => Face(next.X >= last.X))
                .Append(Go(next, Vector3.Distance(last, next) / WanderSpeed).SetEase(Ease.Linear));
        }
        Repeat(wander);
    }

    /// <summary>Two actors face each other across the city.</summary>
    public void ActorVsActor(BuildingView city)
    {
        Stop(true);
        bool hasAvatar = actorView.Data.HasAvatar;
        float side = actorView.Data.IsAttacker ? -1f : 1f;
        float radius = hasAvatar ? ActorView.AvatarRadius : ActorView.ActorRadius;
        Vector3 center = city.Position;
        if (hasAvatar)
            center.Z += 1f - radius;
        actorView.Position = center with { X = center.X + side * (2f * radius + ActorToActorDistance) };
        Face(side < 0f);
        float lunge = side * (0.8f * radius - (hasAvatar ? 0.6f : 0f));
        Repeat(Tweens.Sequence()
            .Append(Go(center with { X = center.X + lunge }, ActorToActorTime).SetEase(Ease.OutBounce))
            .Join(Grow(ScaleSize, ActorToActorTime).SetEase(Ease.OutBounce)));
    }

    public void Die(Action done)
    {
        Stop(true);
        Vector3 place = actorView.Position;
        _tween = Tweens.Sequence()
            .Append(Go(place with { Z = place.Z + DieJumpHeight }, DieJumpTime).SetEase(Ease.OutQuad))
            .Append(Go(place with { Z = place.Z - DieJumpHeight - DieDropDistance }, DieDropTime).SetEase(Ease.Linear))
            .Join(Grow(0f, DieDropTime).SetEase(Ease.InQuad))
            .Join(Tweens.Value(() => actorView.Rotation, value => actorView.Rotation = value, DieRotation, DieDropTime).SetEase(Ease.InQuad))
            .AppendCallback(() =>
            {
                Rest();
                _tween = null;
                done();
            });
    }

    /// <summary>What was to follow the animation doesn't.</summary>
    public void Stop(bool disableWayLine)
    {
        if (_tween == null)
            return;
        Rest();
        actorView.SwitchAvatar(0);
        _tween.Kill();
        _tween = null;
        if (disableWayLine)
            ReleaseWayLine();
    }

    public void Destroy()
    {
        Stop(true);
        if (WayLine == null)
            return;
        Log.Error("ActorAnimation:Destroy");
        ReleaseWayLine();
    }

    private void Rest()
    {
        actorView.Rotation = 0f;
        actorView.Scale = 1f;
    }

    private void ReleaseWayLine()
    {
        WayLine?.Disable();
        WayLine = null;
    }

    private void Face(bool right) => actorView.SwitchAvatar(right ? 1 : -1);

    private void Repeat(TweenSequence sequence) => _tween = sequence.SetLoops(int.MaxValue, LoopKind.Yoyo);

    private TweenHandle Go(Vector3 end, float time) => Tweens.Value(() => actorView.Position, value => actorView.Position = value, end, time);

    private TweenHandle Grow(float end, float time) => Tweens.Value(() => actorView.Scale, value => actorView.Scale = value, end, time);

    private static float Between(float least, float most) => float.Lerp(least, most, Random.Shared.NextSingle());

    private static Vector3 OnRing(Vector3 center, float radius, float first, float last)
    {
        (float sin, float cos) = float.SinCos(Between(first, last));
        return center + new Vector3(radius * cos, 0f, radius * sin);
    }
}
