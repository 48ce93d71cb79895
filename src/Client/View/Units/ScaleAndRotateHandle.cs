using System.Numerics;

namespace ClientOnly.RoleModule;

/// <summary>Turns and shrinks units while a buff does that to them.</summary>
public sealed class ScaleAndRotateHandle(RoleMediator roleMediator)
{
    private readonly Dictionary<uint, TransformData> _roleTransforms = [];
    private readonly ObjectPool<TransformData> _transformDataPool = new();

    public sealed class TransformData
    {
        public RoleData? Role;

        /// <summary>Degrees a second.</summary>
        public fix RotationSpeed;

        /// <summary>The part of its size that the unit loses in a second.</summary>
        public fix ScaleSpeed;
        public float OriginalScale;
        public float OriginalRotation;
    }

    public void OnChangeBuffTransform(MEventType.BuffTransformParamClass param)
    {
        if (param.Role == null)
            return;
        if (param.IsAdd)
            AddTransform(param.Role, param.RotationSpeed, param.ScaleSpeed);
        else
            RemoveTransform(param.Role.Id);
    }

    public void AddTransform(RoleData roleData, fix rotationSpeed, fix scaleSpeed)
    {
        if (_roleTransforms.ContainsKey(roleData.Id) || roleMediator.GetRole(roleData.Id) is not { } role)
            return;
        TransformData data = _transformDataPool.Add();
        data.Role = roleData;
        data.RotationSpeed = rotationSpeed;
        data.ScaleSpeed = scaleSpeed;
        data.OriginalScale = role.Scale;
        data.OriginalRotation = role.Rotation;
        _roleTransforms.Add(roleData.Id, data);
    }

    public void Update(float deltaTime)
    {
        foreach ((uint id, TransformData data) in _roleTransforms)
        {
            if (roleMediator.GetRole(id) is not { } role)
                continue;
            if (data.RotationSpeed != fix.Zero)
            {
                Vector3 angles = role.Transform.LocalEulerAngles;
                role.Transform.LocalEulerAngles = angles with { Y = angles.Y + (float)data.RotationSpeed * deltaTime };
            }
            if (data.ScaleSpeed != fix.Zero)
                role.Scale *= 1f - (float)data.ScaleSpeed * deltaTime;
        }
    }

    /// <summary>The unit stands straight again, but stays as small as it is.</summary>
    public void RemoveTransform(uint id)
    {
        if (!_roleTransforms.Remove(id, out TransformData? data))
            return;
        if (roleMediator.GetRole(id) is { } role)
            role.Transform.LocalEulerAngles = Vector3.Zero;
        _transformDataPool.Remove(data);
    }

    public void Clear()
    {
        foreach ((uint id, TransformData data) in _roleTransforms)
        {
            if (roleMediator.GetRole(id) is not { } role)
                continue;
            role.Scale = data.OriginalScale;
            role.Transform.LocalEulerAngles = Vector3.Zero;
        }
        _roleTransforms.Clear();
        _transformDataPool.Reset();
    }
}
