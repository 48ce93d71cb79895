using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A finger on the screen in this frame; positions in pixels from the lower left.</summary>
public readonly record struct Touch(int FingerId, TouchPhase Phase, Vector2 Position, Vector2 DeltaPosition);
