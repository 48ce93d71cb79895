using System.Numerics;

namespace ClientOnly.Movement;

/// <summary>A picture that moves smoothly between the steps of the battle. Rotations are in degrees.</summary>
public interface IMovable
{
    /// <summary>Where it is drawn.</summary>
    Vector3 Position { get; set; }

    /// <summary>Where the battle has it.</summary>
    Vector3 RealPosition { get; }

    float Rotation { get; set; }
    bool IsStatic { get; set; }

    /// <summary>Units a second.</summary>
    float Speed { get; }

    /// <summary>Faces as the battle has it.</summary>
    void SmoothSyncRotation();
}
