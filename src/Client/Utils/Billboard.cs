using System.Numerics;

/// <summary>Turns its object about the upright axis towards the camera.</summary>
public sealed class Billboard : Component
{
    protected override void OnFrame()
    {
        if (Camera.Main is { } camera)
            Transform.LookAlong((camera.Transform.Position - Transform.Position) with { Y = 0f }, Vector3.UnitY);
    }
}
