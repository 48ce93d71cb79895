using System.Numerics;
using CSCommon.Motion;
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.Effect;

public class EffectProxy(GameFacade facade) : Proxy(facade, nameof(EffectProxy))
{
    public void AddEffect(IMovable? owner, int[]? effectIds, fix3 point)
    {
    }

    public void AddEffect(IMovable? owner, int[]? effectIds)
    {
    }

    /// <param name="icon">A status icon above each unit, if there is one.</param>
    public void AddEffect(List<RoleData> roles, int[]? effectIds, string? icon)
    {
    }

    public void RemoveEffect(List<RoleData> roles, int[]? effectIds, string? icon)
    {
    }

    public void RemoveEffect(IMovable? owner, int[]? effectIds)
    {
    }

    public void AddEffect(IMovable? owner, int effectId)
    {
    }

    public void AddEffect(IMovable? owner, int effectId, Vector3 point, float radius)
    {
    }

    public void RemoveEffect(IMovable? owner, int effectId)
    {
    }

    /// <summary>Shows where a hit will fall.</summary>
    /// <param name="speed">1 by the seconds until then.</param>
    public void AddWarnEffect(IMovable? owner, int effectId, Vector3 point, float radius, float speed, float width, float angle)
    {
    }

    public void AddDieEffect(RoleData role)
    {
    }

    public void Vibrate(long milliseconds, float amplitude)
    {
    }

    public override void Clear()
    {
    }
}
