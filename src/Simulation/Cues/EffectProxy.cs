/*
 * Turns requests for effects, warnings and unit icons into events for the views, and gives access
 * to the effect table. The methods fill parameter objects that are shared through MEventType and
 * dispatch them, so a listener has to read them during the call, before the next request
 * overwrites them. The list forms go through the single-owner forms unit by unit and add an icon
 * event where an icon is given. Nothing is returned to the battle.
 */
using System.Numerics;

namespace CSCommon.Effect;

/// <summary>
/// Where the battle asks for effects. Whoever shows them hears it at once; a battle without views just goes on. The id 0
/// is no effect.
/// </summary>
public class EffectProxy(GameFacade facade) : Proxy(facade)
{
    /// <summary>
    /// Made on the first use of Manager, so the table isn't read before somebody asks for it.
    /// </summary>
    private EffectManager? _manager;

    /// <summary>The effect table.</summary>
    public EffectManager Manager => _manager ??= new EffectManager();

    public void AddEffect(IMovable? owner, int effectId) => AddEffect(owner, effectId, Vector3.Zero, 0f);

    /// <param name="radius">Scales the effect; 0 leaves it as it is.</param>
    public void AddEffect(IMovable? owner, int effectId, Vector3 point, float radius)
    {
        if (owner == null || effectId == 0)
            return;
        MEventType.EffectParamClass param = MEventType.EffectParam;
        // The object still holds the values of the request before, so it is cleared before it is
        // filled.
        param.Clear();
        param.Owner = owner;
        param.EffectId = effectId;
        param.Point = point;
        param.Radius = radius;
        DispatchEvent(MEventType.AddEffect, param);
    }

    public void AddEffect(IMovable? owner, int[]? effectIds) => AddEffect(owner, effectIds, fix3.zero);

    /// <summary>
    /// Only a missing array stops this form; a null owner is passed on to the listener. The
    /// fixed-point position becomes a float vector here, for the view alone.
    /// </summary>
    public void AddEffect(IMovable? owner, int[]? effectIds, fix3 point)
    {
        if (effectIds == null)
            return;
        MEventType.EffectParamClass param = MEventType.EffectParam;
        param.Owner = owner;
        param.EffectArray = effectIds;
        param.EffectId = 0;
        param.Point = point.ToFloatVec();
        DispatchEvent(MEventType.AddEffect, param);
    }

    /// <param name="icon">A status icon above each unit, if there is one.</param>
    public void AddEffect(List<RoleData> roles, int[]? effectIds, string? icon)
    {
        bool hasIcon = !string.IsNullOrEmpty(icon);
        if (effectIds == null && !hasIcon)
            return;
        for (int i = 0; i < roles.Count; i++)
        {
            // Does nothing when effectIds is null, so a call with only an icon still gets its icon
            // on each unit.
            AddEffect(roles[i], effectIds);
            if (hasIcon)
                TellIcon(MEventType.AddBuffIcon, roles[i], icon);
        }
    }

    public void RemoveEffect(IMovable? owner, int effectId)
    {
        if (owner == null || effectId == 0)
            return;
        MEventType.EffectParamClass param = MEventType.EffectParam;
        param.Clear();
        param.Owner = owner;
        param.EffectId = effectId;
        DispatchEvent(MEventType.RemoveEffect, param);
    }

    /// <summary>
    /// Sends the whole array in one event, where the form above sends a single id.
    /// </summary>
    public void RemoveEffect(IMovable? owner, int[]? effectIds)
    {
        if (owner == null || effectIds == null)
            return;
        MEventType.EffectParamClass param = MEventType.EffectParam;
        param.Clear();
        param.Owner = owner;
        param.EffectArray = effectIds;
        DispatchEvent(MEventType.RemoveEffect, param);
    }

    /// <summary>
    /// Counterpart of the list form of AddEffect: the same effectIds and icon take back what that
    /// call showed.
    /// </summary>
    public void RemoveEffect(List<RoleData> roles, int[]? effectIds, string? icon)
    {
        bool hasIcon = !string.IsNullOrEmpty(icon);
        if (effectIds == null && !hasIcon)
            return;
        for (int i = 0; i < roles.Count; i++)
        {
            RemoveEffect(roles[i], effectIds);
            if (hasIcon)
                TellIcon(MEventType.RemoveBuffIcon, roles[i], icon);
        }
    }

    /// <summary>Shows where a hit will fall: a circle, with a width a rectangle, with an angle a sector.</summary>
    /// <param name="speed">1 by the seconds until then.</param>
    public void AddWarnEffect(IMovable? owner, int effectId, Vector3 point, float radius, float speed, float width, float angle)
    {
        if (owner == null || effectId == 0)
            return;
        MEventType.WarnEffectParamClass param = MEventType.WarnEffectParam;
        // Warnings have a parameter object of their own, apart from EffectParam, but it is reused
        // in the same way.
        param.Clear();
        param.Owner = owner;
        param.EffectId = effectId;
        param.Point = point;
        param.Radius = radius;
        param.Speed = speed;
        param.Width = width;
        param.Angle = angle;
        DispatchEvent(MEventType.AddWarnEffect, param);
    }

    /// <summary>
    /// The role's own effect goes first; 0 falls back to the configured one for leaders or
    /// followers. If that is 0 as well, AddEffect shows nothing.
    /// </summary>
    public void AddDieEffect(RoleData role)
    {
        int effect = role.DieEffect;
        if (effect == 0)
            effect = role.IsLeader ? Config.EffectLeaderDie : Config.EffectFollowerDie;
        AddEffect(role, effect);
    }

    /// <param name="amplitude">From 0 to 1.</param>
    public void Vibrate(long milliseconds, float amplitude)
    {
        // Needs the player's setting, and stays still while the view is skipped or not rendered.
        if (Config.Vibrate && !LogicFrame.SkipView && !LogicFrame.DontRender)
            Presentation.Vibrate(milliseconds, amplitude);
    }

    /// <summary>
    /// Empty because the one thing kept here is the effect table, which stays valid for the next
    /// battle.
    /// </summary>
    public override void Clear()
    {
    }

    /// <summary>
    /// The type decides between adding and removing. Both fields are written each time, so nothing
    /// of the last call remains.
    /// </summary>
    private void TellIcon(int type, RoleData role, string? icon)
    {
        MEventType.BuffIconParam.Role = role;
        MEventType.BuffIconParam.Icon = icon;
        DispatchEvent(type, MEventType.BuffIconParam);
    }
}
