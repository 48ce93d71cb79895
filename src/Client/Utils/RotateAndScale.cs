using System.Numerics;

/// <summary>The ring under a troop's leader: it turns, grows to the troop's size and shows where the troop faces.</summary>
public sealed class RotateAndScale : Component
{
    private const float SmallestGap = 0.01f;
    private const float Height = -0.1f;

    /// <summary>The pointer stands just inside the ring, which is seen from above at a slant.</summary>
    private const float PointerShare = 0.88f, PointerDepthShare = 0.75f;

    /// <summary>What the ring's picture covers at scale 1, in world units.</summary>
    [Stored] private float _assetRadius = 2.56f;

    /// <summary>Degrees a second.</summary>
    [Stored] private float _rotateSpeed = 10f;

    /// <summary>The share of the missing size that is made up in a second.</summary>
    [Stored] private float _scaleSpeed = 1f;

    [Stored] private SpriteRenderer? _background;
    [Stored] private SpriteRenderer? _pointer;

    private float _targetScale = 1f;

    public void SetSize(float radius) => _targetScale = radius / _assetRadius;

    public void SetColor(Color color)
    {
        if (_background != null)
            _background.Color = color;
    }

    public void SetActive(bool active) => Transform.Parent?.SceneObject.SetActive(active);

    public void SetParent(Transform? parent) => Transform.Parent?.SetParent(parent, keepWorldPlacement: false);

    /// <param name="angle">In degrees on the ground.</param>
    public void SetRotation(float angle)
    {
        if (!_pointer.Alive())
            return;
        _pointer.Transform.LocalEulerAngles = new(-90f, 90f - angle, 0f);
        float radius = _pointer.Transform.LocalScale.X * _assetRadius * PointerShare;
        (float sin, float cos) = MathF.SinCos(float.DegreesToRadians(angle));
        _pointer.Transform.LocalPosition = new(cos * radius, 0f, sin * radius * PointerDepthShare);
    }

    public void SetPosition(Vector3 point) => Transform.LocalPosition = new(point.X, Height, point.Z);

    protected override void OnFrame()
    {
        if (_rotateSpeed != 0f)
            Transform.EulerAngles += new Vector3(0f, _rotateSpeed * Clock.DeltaTime, 0f);
        float scale = Transform.LocalScale.X;
        if (_scaleSpeed == 0f || MathF.Abs(_targetScale - scale) <= SmallestGap)
            return;
        scale += (_targetScale - scale) * Math.Clamp(_scaleSpeed * Clock.DeltaTime, 0f, 1f);
        Transform.LocalScale = new(scale);
    }
}
