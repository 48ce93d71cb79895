using CSCommon.Utilities;

namespace Ombrel.Simulation.Tests.Motion;

internal sealed class TestThing : IMovable, IBounds
{
    public uint Id { get; set; } = 1;
    public bool IsStatic { get; set; } = true;
    public fix3 Position { get; set; }
    public fix Rotation { get; set; }
    public fix Speed { get; set; }
    public fix Radius { get; set; }
    public bool IgnoreMapLimit { get; set; }
    public object? Parent { get; set; }
    public RectFix Bounds { get; set; }

    public int CompareTo(object? other) => Id.CompareTo(((IMovable)other!).Id);
}
