/// <summary>Turns its object about the upright axis.</summary>
public sealed class AutoRotate : Component
{
    /// <summary>Degrees a second.</summary>
    [Stored] private float _speed = 10f;

    protected override void OnFrame() =>
        Transform.EulerAngles = Transform.EulerAngles with { Y = Transform.EulerAngles.Y + _speed * Clock.DeltaTime };
}
