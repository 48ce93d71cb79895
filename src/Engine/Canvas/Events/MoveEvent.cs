/*
 * Carries one direction both as a name and as a vector.
 */
using System.Numerics;

namespace Ombrel.Engine;

public readonly record struct MoveEvent(MoveDirection Direction, Vector2 Vector);
