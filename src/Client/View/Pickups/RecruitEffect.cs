using System.Numerics;

namespace ClientOnly.Recruit;

/// <summary>An effect that flies to where a unit will stand.</summary>
public sealed class RecruitEffect : PickupView
{
    private readonly TemplateBody _body;

    public RecruitEffect(EffectData data, Transform parent)
        : base(data.Id.ToString(System.Globalization.CultureInfo.InvariantCulture), parent, Config.EffectLayer)
    {
        Data = data;
        _body = new TemplateBody(data.AssetPath, View, body => body.Transform.LocalPosition = Vector3.Zero);
    }

    public EffectData Data { get; }

    /// <summary>The unit that the flight belongs to.</summary>
    public RoleData? Owner { get; private set; }

    public void Init(MEventType.RecruitParamClass param)
    {
        Owner = param.Role;
        Position = param.StartPoint;
        Vector3 way = param.Destination - param.StartPoint;
        // Effects point to the right, and angles turn clockwise as seen from above.
        Rotation = -float.RadiansToDegrees(MathF.Atan2(way.Z, way.X));
        Speed = param.Speed;
    }

    protected override void Release() => _body.Release();
}
