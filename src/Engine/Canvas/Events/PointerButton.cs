/*
 * Names mouse buttons; PointerEvents casts 1 and 2 to Right and Middle, so the order matters.
 */
namespace Ombrel.Engine;

public enum PointerButton { Left, Right, Middle }
