using System.Numerics;
using ClientOnly.Movement;

namespace ClientOnly.CommanderSealDungeon;

/// <summary>An invisible point that the camera follows, and to which the squad's effects and sounds belong.</summary>
public sealed class EmptyMovable(Transform parent) : EffectAnchor(nameof(EmptyMovable), parent), IMovable
{
    private Vector3 _position;

    public Vector3 Position
    {
        get => _position;
        set
        {
            _position = value;
            if (Transform is { } transform)
                transform.Position = value;
        }
    }

    public Vector3 RealPosition { get; set; }
    public bool IsStatic { get; set; }
    public float Speed { get; set; }

    public void SmoothSyncRotation()
    {
    }
}
