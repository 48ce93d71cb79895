namespace Ombrel.Engine;

/// <summary>The numbers reach the scripts.</summary>
public enum MoveDirection { Left, Up, Right, Down, None }
